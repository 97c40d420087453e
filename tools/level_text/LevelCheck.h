#pragma once

#include <string_view>
#include <vector>

#include "level_text/LevelText.h"
#include "level_text/Words.h"

/// Finds design mistakes in a level that the game would load without complaint: no first move, a goal that can't be
/// supplied, an item before its introduction, a cell that is never refilled. `name` is the file's name without its
/// extension, such as "Level012" or "RescueLevel003"; it tells the mode and how far the player has come.
std::vector<LevelTextError> FindDesignMistakes(const LevelText& text, std::string_view name);
