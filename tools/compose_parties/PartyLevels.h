#pragma once

#include <filesystem>
#include <memory>

#include "compose_levels/Layout.h"

namespace Data::Level {
class LevelData;
}

/// What the puzzle and coin composers share.
namespace PartyLevels {

/// `kind` is "Puzzle" or "Coin".
std::filesystem::path FileOf(const std::string& kind, int levelNo);
/// Reads a level's text as the game would load it. Throws on a mistake.
std::shared_ptr<Data::Level::LevelData> Read(const std::string& text, int levelType);
/// The layouts take turns; `folder` lies beside this file.
Layout LayoutAt(const char* folder, int position);
/// Writes the rows, top first, as a level's board. Each letter becomes `cellOf(letter)`.
std::string Picture(const std::vector<std::string>& rows, std::string (*cellOf)(char));

}  // namespace PartyLevels
