#pragma once

#include <filesystem>
#include <vector>

#include "SpriteRules.h"

/// Takes the pictures out of a colour emoji font, into `cache`, and writes the game's emoji table below `data`. Returns
/// one sprite for each picture, named "Sprites/Emoji/" and the decimal number of its private-use character.
std::vector<SpriteSource> ExtractEmoji(const std::filesystem::path& font, const std::filesystem::path& cache,
                                       const std::filesystem::path& data);
