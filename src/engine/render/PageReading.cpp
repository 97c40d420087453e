#include "engine/render/PageReading.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

/// Room for the driver's alignment.
static constexpr size_t BytesOf(size_t textureBytes) { return textureBytes + 4096; }

#ifdef __GLIBC__
/// Sprite pages of 4 MB stay on the heap, so that each is unpacked into the same memory: mapping new memory costs more
/// than unpacking. Larger blocks go back to the system at once, unless a texture is about to use them.
static constexpr int UsualLimit = 5 << 20, LargestTexture = 32 << 20;

void TextureMemory::SetLimits(bool keepsLargeBlocks) {
    mallopt(M_MMAP_THRESHOLD, keepsLargeBlocks ? LargestTexture : UsualLimit);
    mallopt(M_TRIM_THRESHOLD, keepsLargeBlocks ? 4 * LargestTexture : UsualLimit);
}
#else
void TextureMemory::SetLimits(bool) {}
#endif

void TextureMemory::Start() { SetLimits(false); }

TextureMemory::Block TextureMemory::Allocate(size_t textureBytes) {
    SetLimits(true);
    Block block(new (std::nothrow) uint8_t[BytesOf(textureBytes)]);  // a damaged atlas may ask for too much
    SetLimits(false);
    return block;
}

void TextureMemory::Map(Block& block, size_t from, size_t textureBytes) {
    constexpr size_t SystemPage = 4096;
    for (size_t i = from; block && i < BytesOf(textureBytes); i += SystemPage)
        static_cast<volatile uint8_t*>(block.get())[i] = 0;
}

/// By the size of the texture that fits. One follows the other, so few are enough.
static std::multimap<size_t, TextureMemory::Block> Kept;
static constexpr size_t MostKept = 2;

void TextureMemory::Keep(Block block, size_t textureBytes) {
    if (!block || textureBytes == 0) return;
    Kept.emplace(textureBytes, std::move(block));
    if (Kept.size() > MostKept) Kept.erase(Kept.begin());
}

bool TextureMemory::IsKept(size_t textureBytes) { return Kept.lower_bound(textureBytes) != Kept.end(); }

void TextureMemory::FreeKept() { Kept.clear(); }

bool TextureMemory::FreeFor(size_t textureBytes) {
    const auto fitting = Kept.lower_bound(textureBytes);
    if (fitting == Kept.end()) return false;
    SetLimits(true);
    Kept.erase(fitting);
    return true;
}

void PageReading::Finish() {
    std::call_once(_isRead, [this] {
        _pixels = _atlas.ReadPage(_page, std::move(_memory));
        if (_textureBytes == 0) return;
        TextureMemory::Map(_pixels.data, size_t(_pixels.width) * size_t(_pixels.height) * 4, _textureBytes);
        TextureMemory::Map(_ownTexture, 0, _textureBytes);
    });
}
