#include "engine/render/Textures.h"

#include <epoxy/gl.h>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/render/Material.h"
#include "engine/render/SpriteLoader.h"

namespace {

constexpr int MostLayers = 64;
/// A preloaded page outlives its last hold until it has not been drawn for this long.
constexpr int UnseenFramesBeforeUnload = 60;
/// For this long after a preload begins, such pages go as soon as they are not drawn, and the new ones take their
/// layers.
constexpr int FramesOfMakingRoom = 3;

struct Texture {
    bool used = false;
    bool isShared = false;  // by several atlas pages
    GLuint name = 0;
    int width = 0, height = 0;
    std::vector<SpritePage*> pages;  // by layer, null where free; empty for all but atlas pages
    bool isSettled = false;          // its layer count is final, since growing would copy all layers
    bool isChanged = false;          // some of its pages are not on the graphics card yet
    PixelTexture* pixels = nullptr;
};

bool HasGraphics = false;
std::vector<std::weak_ptr<SpritePage>> Leaving;  // preloaded pages without a hold
int FramesToMakeRoom = 0;
std::vector<Texture>& All() {
    static auto* textures = new std::vector<Texture>(2);  // 0 is no texture, 1 the white pixel
    return *textures;
}

uint16_t NewTexture() {
    auto& all = All();
    for (size_t i = Textures::White + 1; i < all.size(); ++i)
        if (!all[i].used) {
            all[i] = {.used = true};
            return uint16_t(i);
        }
    all.push_back({.used = true});
    return uint16_t(all.size() - 1);
}

/// Uses a separate texture unit, so that the bindings for drawing are kept.
void BindToChange(GLuint name) {
    glActiveTexture(GL_TEXTURE15);
    glBindTexture(GL_TEXTURE_2D_ARRAY, name);
}

GLuint MakeArray(GLenum format, int width, int height, int layers, GLint filter) {
    GLuint name = 0;
    glGenTextures(1, &name);
    BindToChange(name);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, format, width, height, layers);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return name;
}

}  // namespace

SpritePage::~SpritePage() {
    if (_texture) Textures::Release(*this);
}

/// Pages that are still alive are assigned again when they are next drawn.
void Textures::Forget() {
    for (Texture& texture : All()) {
        if (texture.name) glDeleteTextures(1, &texture.name);
        for (SpritePage* page : texture.pages)
            if (page) {
                page->_texture = 0;
                page->_isSent = false;
            }
        if (texture.pixels) {
            texture.pixels->_texture = 0;
            texture.pixels->_uploadedHeight = 0;
        }
        texture = {};
    }
}

void Textures::Start() {
    Forget();
    HasGraphics = true;
    const uint8_t white[4] = {255, 255, 255, 255};
    All()[White].name = MakeArray(GL_RGBA8, 1, 1, 1, GL_NEAREST);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, 1, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, white);
}

void Textures::Stop() {
    Forget();
    HasGraphics = false;
}

void Textures::Bind(uint16_t texture, int unit) {
    if (All()[texture].isChanged) Send(texture);
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D_ARRAY, All()[texture].name);
}

// ---- atlas pages ----

void Textures::Load(SpritePage& page) {
    auto& all = All();
    const auto hasRoom = [](const Texture& texture) {
        return texture.isShared &&
               ((!texture.isSettled && texture.pages.size() < MostLayers) ||
                std::find(texture.pages.begin(), texture.pages.end(), nullptr) != texture.pages.end());
    };
    size_t number = page.isShared ? size_t(std::find_if(all.begin(), all.end(), hasRoom) - all.begin()) : all.size();
    if (number == all.size()) {
        number = NewTexture();
        all[number].isShared = page.isShared;
        all[number].width = page.textureWidth;
        all[number].height = page.textureHeight;
    }
    auto& pages = all[number].pages;
    const size_t layer = size_t(std::find(pages.begin(), pages.end(), nullptr) - pages.begin());
    if (layer == pages.size()) pages.push_back(nullptr);
    pages[layer] = &page;
    page._texture = uint16_t(number);
    page._layer = uint8_t(layer);
    all[number].isChanged = true;
}

/// Uploads, in one go, all pages that were added in this frame.
void Textures::Send(uint16_t number) {
    Texture& texture = All()[number];
    texture.isChanged = false;
    texture.isSettled = true;
    if (!texture.name)
        texture.name = MakeArray(GL_RGBA8, texture.width, texture.height, int(texture.pages.size()), GL_LINEAR);
    for (SpritePage* page : texture.pages)
        if (page && !page->_isSent) Upload(*page);
}

void Textures::Upload(SpritePage& page) {
    const SpriteAtlas::Pixels pixels =
        page._pixels.data ? std::move(page._pixels) : SpriteLoader::Atlas().ReadPage(page.number);
    const bool good = pixels.data && pixels.width == page.width && pixels.height == page.height;
    std::vector<uint8_t> nothing;
    if (!good) {
        EngineLog::ErrorOnce("can't read page " + std::to_string(page.number) + " of the sprite atlas");
        nothing.resize(size_t(page.width) * size_t(page.height) * 4);
    }
    BindToChange(All()[page._texture].name);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, page._layer, page.width, page.height, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                    good ? pixels.data.get() : nothing.data());
    page._isSent = true;
}

void Textures::Release(SpritePage& page) {
    All()[page._texture].pages[page._layer] = nullptr;
    page._texture = 0;
    page._isSent = false;
}

void Textures::Hold(const std::shared_ptr<SpritePage>& page) {
    ++page->_holds;
    if (!HasGraphics || page->IsLoaded() || page->_isBeingRead || page->_pixels.data) return;
    page->_isPreloaded = page->_isBeingRead = true;
    FramesToMakeRoom = FramesOfMakingRoom;
    const auto pixels = std::make_shared<SpriteAtlas::Pixels>();
    RunInBackground(
        [pixels, &atlas = SpriteLoader::Atlas(), number = page->number] { *pixels = atlas.ReadPage(number); },
        [pixels, page](bool) {
            page->_isBeingRead = false;
            if (page->_holds > 0 && !page->_isSent) page->_pixels = std::move(*pixels);
        });
}

void Textures::EndHold(const std::shared_ptr<SpritePage>& page) {
    if (--page->_holds > 0) return;
    page->_pixels = {};
    page->_unseenFrames = 0;
    if (page->_isPreloaded) Leaving.push_back(page);
}

void Textures::UnloadLeavingPages() {
    const int patience = FramesToMakeRoom > 0 ? 1 : UnseenFramesBeforeUnload;
    if (FramesToMakeRoom > 0) --FramesToMakeRoom;
    std::erase_if(Leaving, [patience](const std::weak_ptr<SpritePage>& leaving) {
        const std::shared_ptr<SpritePage> page = leaving.lock();
        if (!page || page->_holds > 0) return true;
        page->_unseenFrames = std::exchange(page->_isSeen, false) ? 0 : page->_unseenFrames + 1;
        if (page->IsLoaded() && page->_unseenFrames < patience) return false;
        if (page->IsLoaded()) Release(*page);
        page->_isPreloaded = false;
        return true;
    });
}

void Textures::Tidy() {
    UnloadLeavingPages();
    for (Texture& texture : All()) {
        if (texture.pages.empty()) continue;
        texture.isSettled = true;
        if (std::any_of(texture.pages.begin(), texture.pages.end(),
                        [](const SpritePage* page) { return page != nullptr; }))
            continue;
        if (texture.name) glDeleteTextures(1, &texture.name);
        texture = {};
    }
}

size_t Textures::PageBytes() {
    size_t bytes = 0;
    for (const Texture& texture : All()) bytes += texture.pages.size() * size_t(texture.width * texture.height) * 4;
    return bytes;
}

void Textures::WatchPages() {
    for (const Texture& texture : All())
        for (SpritePage* page : texture.pages)
            if (page) page->_isSeen = false;
}

void Textures::ReleaseUnseen() {
    for (Texture& texture : All())
        for (SpritePage* const page : texture.pages)
            if (page && !page->_isSeen && page->_holds == 0) Release(*page);
}

void Textures::ReleasePages() {
    for (Texture& texture : All())
        for (SpritePage* const page : texture.pages)
            if (page) Release(*page);
    Tidy();
}

// ---- textures written by the CPU ----

PixelTexture::PixelTexture(int width, int height, uint8_t value, Filter filter)
    : _width(width),
      _height(height),
      _filter(filter),
      _changedTo(height),
      _pixels(size_t(width) * size_t(height), value) {}

PixelTexture::~PixelTexture() {
    if (_texture) Textures::Release(*this);
}

void PixelTexture::Grow(int height) {
    if (height <= _height) return;
    _height = height;
    _pixels.resize(size_t(_width) * size_t(height));
}

void PixelTexture::UploadRows(int first, int count) {
    first = std::max(first, 0);
    const int end = std::min(first + count, _height);
    if (first >= end) return;
    if (_changedFrom == _changedTo) {
        _changedFrom = first;
        _changedTo = end;
    } else {
        _changedFrom = std::min(_changedFrom, first);
        _changedTo = std::max(_changedTo, end);
    }
}

uint16_t Textures::Of(PixelTexture& pixels) {
    if (pixels._texture == 0) {
        pixels._texture = NewTexture();
        All()[pixels._texture].pixels = &pixels;
    }
    if (!HasGraphics) return pixels._texture;
    Texture& texture = All()[pixels._texture];
    if (pixels._uploadedHeight != pixels._height) {
        if (texture.name) glDeleteTextures(1, &texture.name);
        texture.name = MakeArray(GL_R8, pixels._width, pixels._height, 1,
                                 pixels._filter == PixelTexture::Filter::Smooth ? GL_LINEAR : GL_NEAREST);
        pixels._uploadedHeight = pixels._height;
        pixels._changedFrom = 0;
        pixels._changedTo = pixels._height;
    }
    if (pixels._changedFrom < pixels._changedTo) {
        BindToChange(texture.name);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, pixels._changedFrom, 0, pixels._width,
                        pixels._changedTo - pixels._changedFrom, 1, GL_RED, GL_UNSIGNED_BYTE,
                        pixels._pixels.data() + size_t(pixels._changedFrom) * size_t(pixels._width));
        pixels._changedFrom = pixels._changedTo = 0;
    }
    return pixels._texture;
}

void Textures::Release(PixelTexture& pixels) {
    Texture& texture = All()[pixels._texture];
    if (texture.name) glDeleteTextures(1, &texture.name);
    texture = {};
}
