#pragma once

#include <cstdint>

#include "engine/assets/SpriteAtlas.h"
#include "engine/assets/SpriteAtlasFormat.h"
#include "engine/render/Sprite.h"

class PageReading;
class PixelTexture;

/// A page of the sprite atlas. It is read and uploaded when one of its sprites is first drawn, and unloaded with its
/// last sprite. `PagePreload` reads it earlier, has it uploaded in slices, and unloads it sooner.
class SpritePage {
public:
    SpritePage(int number, int width, int height, bool single)
        : number(number),
          width(width),
          height(height),
          isShared(!single && std::max(width, height) <= SharedSize),
          textureWidth(isShared ? SharedSize : width),
          textureHeight(isShared ? SpriteAtlasFormat::TextureHeight(height) : height) {}
    ~SpritePage();
    SpritePage(const SpritePage&) = delete;

    const int number, width, height;
    const bool isShared;                    // its texture has a layer for each of many pages
    const int textureWidth, textureHeight;  // the page fills the texture's upper left corner

    /// Drivers keep textures in blocks of 64 x 64 pixels.
    size_t TextureBytes() const { return size_t((textureWidth + 63) / 64) * size_t((textureHeight + 63) / 64) << 14; }
    bool IsLoaded() const { return _isSent; }
    bool IsBeingRead() const { return _isBeingRead || _isQueued; }
    /// Being read, or uploaded in slices.
    bool IsComing() const { return _reading != nullptr || IsBeingRead(); }

private:
    friend class Textures;
    static constexpr int SharedSize = SpriteAtlasFormat::PageSize;
    uint16_t _texture = 0;
    uint8_t _layer = 0;
    bool _isSeen = false;
    bool _isSent = false;  // to the graphics card
    int _sentRows = 0;

    int _holds = 0;
    bool _isPreloaded = false;  // it wasn't loaded before its first hold
    bool _isQueued = false;     // to be read when no other page is
    bool _isBeingRead = false;
    std::shared_ptr<PageReading> _reading;  // until the upload is complete
    double _lastSeen = 0;                   // after its last hold
};

/// Owns all GPU textures. They are array textures: atlas pages that load in the same frame become layers of one
/// texture, so that their sprites can share a draw call. Later pages reuse free layers or get a new texture, and
/// preloaded ones have a texture each. Without graphics the same numbers are assigned.
class Textures {
public:
    struct Place {
        uint16_t texture;
        uint8_t layer;
    };

    static constexpr uint16_t White = 1;  // a single white pixel

    static void Start();
    static void Stop();
    /// Frees the textures whose pages have all been unloaded. Call before a frame.
    static void Tidy();
    /// Pages that aren't drawn between these two calls are unloaded.
    static void WatchPages();
    static void ReleaseUnseen();
    /// Unloads all pages; they are uploaded again when next drawn.
    static void ReleasePages();
    /// The memory of the textures that hold pages, free layers included.
    static size_t PageBytes();

    // For `PagePreload`. The first hold reads the page in the background unless it is loaded, from the next drawing on.
    static const std::shared_ptr<SpritePage>& PageOf(const Sprite& sprite) { return sprite._texture; }
    static void Hold(const std::shared_ptr<SpritePage>& page);
    /// The page is read once no other is on its way.
    static void HoldForLater(const std::shared_ptr<SpritePage>& page);
    static void EndHold(const std::shared_ptr<SpritePage>& page);
    /// Uploads a part of what has been read in the background. Call once a frame.
    static void SendSlices();
    /// Starts to read what has been asked for, and uploads the preloaded pages that the frame shows. Call before its
    /// first draw call.
    static void SendSeen();

    static Place Of(const Sprite& sprite) {
        SpritePage* const page = sprite._texture.get();
        if (!page) return {White, 0};
        if (!page->_isSent) Load(*page);
        page->_isSeen = true;
        return {page->_texture, page->_layer};
    }
    /// Uploads pending changes and returns the texture's number.
    static uint16_t Of(PixelTexture& texture);
    static void Bind(uint16_t texture, int unit);

private:
    friend class SpritePage;
    friend class PixelTexture;
    static void Forget();
    static void Load(SpritePage& page);
    static void FindPlace(SpritePage& page);
    static void Send(uint16_t texture);
    static void MakeTexture(uint16_t texture);
    static void Upload(SpritePage& page);
    static void UploadRows(SpritePage& page, int count);
    static void ReadAsked();
    static void SendSlice(SpritePage& page);
    static void Release(SpritePage& page);
    static size_t RoomForUnseen();
    static void UnloadLeavingPages();
    static void Release(PixelTexture& texture);
};
