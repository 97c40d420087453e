#pragma once

#include <cstdint>

#include "engine/assets/SpriteAtlasFormat.h"
#include "engine/render/Sprite.h"

class PixelTexture;

/// A page of the sprite atlas. Its pixels are read and sent to the graphics card when something on it is drawn first,
/// and leave it with the last sprite that lies on it.
class SpritePage {
public:
    SpritePage(int number, int width, int height, bool single)
        : number(number),
          width(width),
          height(height),
          isShared(!single && std::max(width, height) <= SharedSize),
          textureWidth(isShared ? SharedSize : width),
          textureHeight(isShared ? SharedSize : height) {}
    ~SpritePage();
    SpritePage(const SpritePage&) = delete;

    const int number, width, height;
    const bool isShared;                    // its texture has a layer for each of many pages
    const int textureWidth, textureHeight;  // it fills the upper left corner

private:
    friend class Textures;
    static constexpr int SharedSize = SpriteAtlasFormat::PageSize;
    uint16_t _texture = 0;
    uint8_t _layer = 0;
    bool _isSeen = false;
    bool _isSent = false;  // to the graphics card
};

/// Everything with pixels on the graphics card. All textures are array textures: pages with many sprites that come in
/// the same frame share one, as its layers, so that sprites of several pages can go out in one draw call. Later ones
/// take the layers of pages that left, or a texture of their own. Without graphics the same numbers are given out.
class Textures {
public:
    struct Place {
        uint16_t texture;
        uint8_t layer;
    };

    static constexpr uint16_t White = 1;  // a single white pixel

    static void Start();
    static void Stop();
    /// Before a frame: gives the memory of textures back whose pages have all left.
    static void Tidy();
    /// Pages of which nothing is drawn between the two calls leave the graphics card.
    static void WatchPages();
    static void ReleaseUnseen();
    /// All pages leave it. What is drawn next sends its own again.
    static void ReleasePages();

    static Place Of(const Sprite& sprite) {
        SpritePage* const page = sprite._texture.get();
        if (!page) return {White, 0};
        if (page->_texture == 0) Load(*page);
        page->_isSeen = true;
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
    static void Send(uint16_t texture);
    static void Upload(SpritePage& page);
    static void Release(SpritePage& page);
    static void Release(PixelTexture& texture);
};
