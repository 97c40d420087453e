#pragma once

#include <array>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

/// How a sprite is drawn, from the "sprites.json" files beside and above it. Lengths are in pixels of its file.
///
///     { "*":           { "pivot": [0, 10] },
///       "Button*":     { "nineSlice": [50, 46, 50, 46] },
///       "RocketHalfA": { "file": "RocketAcross", "parts": ["half-a"] } }
///
/// A name ending in * fits all that begin so, folders below included; later lines win over earlier ones.
struct SpriteRule {
    /// In the file's own coordinates. Without one: the file's 0, 0, or the middle of a canvas that begins there.
    std::optional<std::array<float, 2>> pivot;
    std::array<float, 4> nineSlice = {};  // left, top, right, bottom
    bool tiled = false;                   // repeats; opposite edges fit together
    bool ownTexture = false;
    bool cropped = false;            // its viewBox cuts the drawing on purpose
    bool ignore = false;             // no sprite
    float unit = 100;                // file pixels in one unit
    float scale = 1.5f;              // drawn pixels for one file pixel; PNG files are taken as they are
    std::string atlas;               // sprites of one name share textures; their folder if empty
    std::vector<std::string> parts;  // shows only the elements of these ids

    /// Repeating pieces and backdrops usually go on beyond their box.
    bool MayBeCropped() const { return cropped || tiled || ownTexture; }
    bool KeepsBorders() const { return tiled || ownTexture || nineSlice != std::array<float, 4>{}; }
};

struct SpriteSource {
    std::string name;            // "Sprites/Items/CubeBlue"
    std::filesystem::path file;  // below the assets folder
    SpriteRule rule;
};

/// All sprites to be made of `files` (svg and png, below the assets folder), sorted by name.
std::vector<SpriteSource> FindSprites(const std::filesystem::path& assets,
                                      const std::vector<std::filesystem::path>& files,
                                      const std::vector<std::filesystem::path>& ruleFiles);
