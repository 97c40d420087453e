#pragma once

#include <cstdint>

#include "engine/render/Sprite.h"

class PixelTexture;

/// A page of the sprite atlas. Its pixels are read and sent to the graphics card when something on it is drawn first, and
/// leave it with the last sprite that lies on it.
class SpritePage {
public:
    SpritePage(int number, int width, int height, bool single)
        : number(number), width(width), height(height), textureWidth(single ? width : SharedSize), textureHeight(single ? height : SharedSize) {}
    ~SpritePage();
    SpritePage(const SpritePage&) = delete;

    bool IsShared() const { return textureWidth == SharedSize && textureHeight == SharedSize; }

    const int number, width, height;
    const int textureWidth, textureHeight;  // it fills the upper left corner

    static constexpr int SharedSize = 2048;  // the atlas makes none larger

private:
    friend class Textures;
    uint16_t _texture = 0;
    uint8_t _layer = 0;
};

/// Everything with pixels on the graphics card. All textures are array textures: pages with many sprites share one, as its
/// layers, so that sprites of several pages can go out in one draw call. Without graphics the same numbers are given out.
class Textures {
public:
    struct Place { uint16_t texture; uint8_t layer; };

    static constexpr uint16_t White = 1;  // a single white pixel

    static void Start();
    static void Stop();
    /// Before a frame: gives memory of freed pages back.
    static void Tidy();

    static Place Of(const Sprite& sprite) {
        SpritePage* const page = sprite._texture.get();
        if (!page) return {White, 0};
        if (page->_texture == 0) Load(*page);
        return {page->_texture, page->_layer};
    }
    /// Sends what was written since.
    static uint16_t Of(PixelTexture& texture);
    static void Bind(uint16_t texture, int unit);

private:
    friend class SpritePage;
    friend class PixelTexture;
    static void Forget();
    static void Load(SpritePage& page);
    static void Upload(const SpritePage& page);
    static void Release(SpritePage& page);
    static void Release(PixelTexture& texture);
    static void Resize(uint16_t texture, int layers);
};
