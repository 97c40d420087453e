#pragma once

#include <memory>
#include <mutex>

#include "engine/assets/SpriteAtlas.h"

/// Mapped memory for textures. The software driver takes a texture's memory from this program's heap and clears it,
/// which is slow where the system must still map it: 10 ms for a page. So a texture gets the memory of the pixels that
/// were sent before it, which another thread has mapped by writing to it. It is freed right before the driver asks for
/// as much. Useless but harmless with other drivers and heaps.
class TextureMemory {
public:
    using Block = std::unique_ptr<uint8_t[]>;

    /// Sets up the heap, once.
    static void Start();
    /// The block is not mapped yet. Null if there is no memory.
    static Block Allocate(size_t textureBytes);
    /// Maps the block from that byte on. May be called on any thread.
    static void Map(Block& block, size_t from, size_t textureBytes);
    /// Keeps a mapped block for the textures that are made next.
    static void Keep(Block block, size_t textureBytes);
    static bool IsKept(size_t textureBytes);
    static void FreeKept();
    /// Calls `makeTexture` after freeing the kept block that fits best.
    template <class Function> static void Use(size_t textureBytes, Function makeTexture) {
        const bool isMapped = FreeFor(textureBytes);
        makeTexture();
        if (isMapped) SetLimits(false);
    }

private:
    static bool FreeFor(size_t textureBytes);
    static void SetLimits(bool keepsLargeBlocks);
};

/// A sprite page on its way from its file to the graphics card.
class PageReading {
public:
    /// For a page that is needed at once.
    PageReading(const SpriteAtlas& atlas, int page) : _atlas(atlas), _page(page) {}
    /// Of pages that are read together, the largest is sent first and brings memory for its own texture. The others use
    /// what the pixels before them leave.
    PageReading(const SpriteAtlas& atlas, int page, size_t textureBytes, bool isLargest)
        : _atlas(atlas),
          _page(page),
          _textureBytes(textureBytes),
          _memory(TextureMemory::Allocate(textureBytes)),
          _ownTexture(isLargest ? TextureMemory::Allocate(textureBytes) : nullptr) {}

    /// Reads the page, or waits until the thread that has begun to is done. May be called on any thread.
    void Finish();
    const SpriteAtlas::Pixels& Pixels() const { return _pixels; }

    // After `Finish`:
    bool HasMemoryForTexture() const { return _ownTexture || TextureMemory::IsKept(_textureBytes); }
    void LeaveMemoryForTexture() { TextureMemory::Keep(std::move(_ownTexture), _textureBytes); }
    void LeaveMemoryOfPixels() { TextureMemory::Keep(std::move(_pixels.data), _textureBytes); }

private:
    const SpriteAtlas& _atlas;
    const int _page;
    const size_t _textureBytes = 0;
    std::once_flag _isRead;
    TextureMemory::Block _memory, _ownTexture;
    SpriteAtlas::Pixels _pixels;
};
