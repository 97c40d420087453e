#pragma once

#include <cstdlib>
#include <memory>
#include <mutex>

#include "engine/assets/SpriteAtlas.h"

/// Memory for a texture. The software driver takes a texture's memory from this program's heap and clears it, which is
/// slow where the system must still map it: 10 ms for a page. So that is done on another thread, and the memory is
/// freed right before the driver asks for as much. Useless but harmless with other drivers and heaps.
class TextureMemory {
public:
    /// Sets up the heap, once.
    static void Start();

    explicit TextureMemory(size_t bytes);
    /// May be called on any thread.
    void Map();
    /// Frees the memory and calls `makeTexture`.
    template <class Function> void GiveTo(Function makeTexture) {
        KeepFreedMemory(true);
        _memory.reset();
        makeTexture();
        KeepFreedMemory(false);
    }

private:
    static void KeepFreedMemory(bool keep);

    struct Free {
        void operator()(void* memory) const { std::free(memory); }
    };
    size_t _bytes;
    std::unique_ptr<void, Free> _memory;
};

/// A sprite page on its way from its file to the graphics card.
class PageReading {
public:
    /// Without `textureBytes` the texture's memory is not prepared.
    PageReading(const SpriteAtlas& atlas, int page, size_t textureBytes = 0)
        : _atlas(atlas), _page(page), _memory(textureBytes) {}

    /// Reads the page, or waits until the thread that has begun to is done. May be called on any thread.
    void Finish();
    const SpriteAtlas::Pixels& Pixels() const { return _pixels; }
    /// Finishes reading first, since that uses the memory too.
    template <class Function> void GiveMemoryTo(Function makeTexture) {
        Finish();
        _memory.GiveTo(makeTexture);
    }

private:
    const SpriteAtlas& _atlas;
    int _page;
    std::once_flag _isRead;
    SpriteAtlas::Pixels _pixels;
    TextureMemory _memory;
};
