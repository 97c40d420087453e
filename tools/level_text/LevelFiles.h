#pragma once

#include <filesystem>
#include <string>
#include <vector>

/// The level texts in the source tree, for the design tools.
namespace LevelFiles {

std::filesystem::path OfMainLevel(int levelNo);
std::filesystem::path OfRescueLevel(int levelNo);
/// The level numbers that "12" or "1-50" stands for; empty for anything else.
std::vector<int> ReadRange(const std::string& argument);
/// Throws when the file can't be read.
std::string Read(const std::filesystem::path& file);
void Write(const std::filesystem::path& file, const std::string& text);

}  // namespace LevelFiles
