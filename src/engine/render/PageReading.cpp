#include "engine/render/PageReading.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

#ifdef __GLIBC__
/// Sprite pages of 4 MB stay on the heap, so that each is unpacked into the same memory: mapping new memory costs more
/// than unpacking. Larger blocks go back to the system at once.
static constexpr int UsualLimit = 5 << 20, LargestTexture = 32 << 20;
static constexpr size_t ForAlignment = 4096;

void TextureMemory::Start() {
    mallopt(M_MMAP_THRESHOLD, UsualLimit);
    mallopt(M_TRIM_THRESHOLD, UsualLimit);
}

TextureMemory::TextureMemory(size_t bytes) : _bytes(bytes + ForAlignment) {
    if (bytes == 0) return;
    mallopt(M_MMAP_THRESHOLD, LargestTexture);
    _memory.reset(std::malloc(_bytes));
    mallopt(M_MMAP_THRESHOLD, UsualLimit);
}

void TextureMemory::KeepFreedMemory(bool keep) { mallopt(M_TRIM_THRESHOLD, keep ? 4 * LargestTexture : UsualLimit); }
#else
void TextureMemory::Start() {}
TextureMemory::TextureMemory(size_t) : _bytes(0) {}
void TextureMemory::KeepFreedMemory(bool) {}
#endif

void TextureMemory::Map() {
    constexpr size_t SystemPage = 4096;
    for (size_t i = 0; _memory && i < _bytes; i += SystemPage) static_cast<volatile char*>(_memory.get())[i] = 0;
}

void PageReading::Finish() {
    std::call_once(_isRead, [this] {
        _pixels = _atlas.ReadPage(_page);
        _memory.Map();
    });
}
