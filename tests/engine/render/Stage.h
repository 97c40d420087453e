#pragma once

#include <filesystem>

#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

/// A small picture of 16 x 16 units, black behind, whose pixels a test can ask for. Its sprites, each one unit large:
///   Quarters: red, green / blue, white       Framed: white with a red border of a quarter, sliced
///   Trimmed: the same as Quarters, its left half cut off as empty       Square: white, on another atlas page
///   Tile0 to Tile8: like Square, each on a page of its own
class Stage {
public:
    static constexpr int Pixels = 160, Tiles = 34;

    std::unique_ptr<TestEngine> engine;

    Stage();
    ~Stage() {
        engine.reset();
        std::filesystem::remove_all(_folder);
    }

    SpriteRenderer* Add(const std::string& sprite, Vec2 at, Vec2 scale = {1, 1}, Color color = Color());
    SpriteMask* AddMask(Vec2 at, Vec2 scale);

    /// Draws a frame and keeps its picture for `At`.
    void Shoot();
    /// "black", "red", "green", "blue", "white", "yellow" (no blue), else "#RRGGBB".
    std::string At(Vec2 place) const;
    /// From 0 to 1.
    float BrightnessAt(Vec2 place) const;

private:
    const uint8_t* PixelAt(Vec2 place) const;
    std::string _folder;
    std::vector<uint8_t> _picture;
};
