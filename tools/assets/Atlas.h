#pragma once

#include <filesystem>
#include <functional>
#include <vector>

#include "SpriteRules.h"

/// Draws all sprites, lays them on pages and writes pages and index below `data`. What has been drawn before comes from
/// `cache`. A sprite that cannot be drawn is a problem and left out.
void BuildAtlas(const std::filesystem::path& assets, const std::filesystem::path& cache,
                const std::filesystem::path& data, const std::vector<SpriteSource>& sprites,
                const std::function<uint64_t(const std::filesystem::path&)>& hashOf);
