#pragma once

#include <filesystem>

/// Brings the data folder up to date with the assets folder: sprites are drawn and laid on pages, level texts are
/// encoded, all else is copied. Only what changed is made again, several builds may run at once, and readers of the
/// data folder never see half a file. False after problems: they are on stderr, with file and line, and the last good
/// data stays.
bool BuildAssets(const std::filesystem::path& assets, const std::filesystem::path& data);
