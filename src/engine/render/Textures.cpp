/*
 * Keeps atlas pages and pixels written by the CPU in OpenGL array textures, whose numbers are
 * indexes into one list. A page that a frame needs gets a layer in Load, and its pixels are sent
 * when Bind finds the texture changed. A preloaded page is listed by Hold or HoldForLater, read in
 * the background from ReadAsked on, and uploaded bit by bit by SendSlices, unless SendSeen has to
 * finish it at once. After its last hold it waits in Leaving until UnloadLeavingPages frees its
 * layer, and Tidy deletes textures that have only free layers left.
 */
#include "engine/render/Textures.h"

#include <epoxy/gl.h>

#include <deque>

#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/render/Material.h"
#include "engine/render/PageReading.h"
#include "engine/render/SpriteLoader.h"

namespace {

constexpr int MostLayers = 64;
/// A preloaded page outlives its last hold until it has not been drawn for a minute, or until others need its room.
constexpr double UnseenSeconds = 60;
// 32 MiB, as much as two pages of 2048 by 2048 pixels with 4 bytes each.
constexpr size_t MostUnseenBytes = 32 << 20;
/// While there are more pages than this, those for later are not read, and nothing outlives its last hold.
constexpr size_t MostBytesForUnseen = 128 << 20;
/// A frame begins no further slice after this time. One takes well below a millisecond.
constexpr double SliceMilliseconds = 2;
constexpr int SliceBytes = 1 << 20;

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
// These lists do not keep a page alive, so each use has to lock the entry and cope with null.
std::vector<std::weak_ptr<SpritePage>> Leaving;  // preloaded pages without a hold, in the order in which it ended
std::vector<std::weak_ptr<SpritePage>> Asked;    // to be read from this frame on
std::vector<std::weak_ptr<SpritePage>> Coming;   // being read or sent, in the order in which they will be sent
std::deque<std::weak_ptr<SpritePage>> Queued;    // to be read when none is coming
std::vector<Texture>& All() {
    // Numbers are indexes, so entries are reused but not removed. NewTexture may move the list in
    // memory, so a reference to a Texture must not be kept across it.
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
    // Unit 15 stays active afterwards, so whoever binds for drawing has to choose the unit again,
    // as Bind does.
    glActiveTexture(GL_TEXTURE15);
    glBindTexture(GL_TEXTURE_2D_ARRAY, name);
}

GLuint MakeArray(GLenum format, int width, int height, int layers, GLint filter) {
    GLuint name = 0;
    glGenTextures(1, &name);
    BindToChange(name);
    // This storage can't be resized: more rows or layers need a new texture.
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
    // The owners lose their numbers too. Otherwise their destructors would later release an entry
    // that may belong to another by then.
    for (Texture& texture : All()) {
        if (texture.name) glDeleteTextures(1, &texture.name);
        for (SpritePage* page : texture.pages)
            if (page) {
                page->_texture = 0;
                page->_isSent = false;
                page->_sentRows = 0;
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
    TextureMemory::FreeKept();
    HasGraphics = false;
}

void Textures::Bind(uint16_t texture, int unit) {
    // Comes first, since sending switches to another texture unit.
    if (All()[texture].isChanged) Send(texture);
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D_ARRAY, All()[texture].name);
}

// ---- atlas pages ----

/// A frame needs the page.
void Textures::Load(SpritePage& page) {
    // Only takes a layer and marks the texture. As the upload waits for Bind, pages added until
    // then are counted before the texture is made with its final number of layers.
    if (page._texture == 0) FindPlace(page);
    page._isSent = !HasGraphics;
    All()[page._texture].isChanged = HasGraphics;
}

void Textures::FindPlace(SpritePage& page) {
    auto& all = All();
    // A texture for many pages takes long to make, so preloaded ones get textures of their own.
    const bool isAlone = !page.isShared || page._reading || page._isBeingRead;
    // A page that is read ahead may fill a free layer but does not add one. Others may also add a
    // layer as long as the texture is not settled.
    const auto hasRoom = [isAlone, &page](const Texture& texture) {
        return texture.isShared && texture.height == page.textureHeight &&
               ((!isAlone && !texture.isSettled && texture.pages.size() < MostLayers) ||
                std::find(texture.pages.begin(), texture.pages.end(), nullptr) != texture.pages.end());
    };
    size_t number = page.isShared ? size_t(std::find_if(all.begin(), all.end(), hasRoom) - all.begin()) : all.size();
    if (number == all.size()) {
        number = NewTexture();
        all[number].isShared = page.isShared;
        all[number].isSettled = isAlone;
        all[number].width = page.textureWidth;
        all[number].height = page.textureHeight;
    }
    auto& pages = all[number].pages;
    const size_t layer = size_t(std::find(pages.begin(), pages.end(), nullptr) - pages.begin());
    // Reached only for textures without storage: hasRoom lets a settled one pass only if it has a
    // free layer.
    if (layer == pages.size()) pages.push_back(nullptr);
    pages[layer] = &page;
    page._texture = uint16_t(number);
    page._layer = uint8_t(layer);
}

void Textures::MakeTexture(uint16_t number) {
    Texture& texture = All()[number];
    texture.isSettled = true;
    const auto make = [&texture] {
        texture.name = MakeArray(GL_RGBA8, texture.width, texture.height, int(texture.pages.size()), GL_LINEAR);
    };
    SpritePage* const page = texture.pages.front();
    if (!page || !page->_reading) return make();
    // SendSeen can get here while the background is still reading, so the reading is finished
    // before it gives up memory.
    page->_reading->Finish();
    page->_reading->LeaveMemoryForTexture();
    TextureMemory::Use(page->TextureBytes(), make);
}

/// Uploads, in one go, all pages that were added in this frame.
void Textures::Send(uint16_t number) {
    Texture& texture = All()[number];
    texture.isChanged = false;
    if (!texture.name) MakeTexture(number);
    for (SpritePage* page : texture.pages)
        if (page && !page->_isSent && page->_isSeen) Upload(*page);
}

void Textures::Upload(SpritePage& page) {
    // A page that was not preloaded is read on the spot, and the frame waits for it. One that was
    // sent in part goes on from there: after 128 of 2048 rows, 1920 are left.
    if (!page._reading) page._reading = std::make_shared<PageReading>(SpriteLoader::Atlas(), page.number);
    page._reading->Finish();
    UploadRows(page, page.height - page._sentRows);
}

void Textures::UploadRows(SpritePage& page, int count) {
    const SpriteAtlas::Pixels& pixels = page._reading->Pixels();
    const bool good = pixels.data && pixels.width == page.width && pixels.height == page.height;
    std::vector<uint8_t> nothing;
    const size_t rowBytes = size_t(page.width) * 4;
    if (!good) {
        EngineLog::ErrorOnce("can't read page " + std::to_string(page.number) + " of the sprite atlas");
        // Transparent rows stand in for a page that can't be read. It then counts as sent like any
        // other, so it is not tried again in each frame.
        nothing.resize(rowBytes * size_t(count));
    }
    BindToChange(All()[page._texture].name);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, page._sentRows, page._layer, page.width, count, 1, GL_RGBA,
                    GL_UNSIGNED_BYTE, good ? pixels.data.get() + rowBytes * size_t(page._sentRows) : nothing.data());
    page._sentRows += count;
    if (page._sentRows < page.height) return;
    page._isSent = true;
    page._isQueued = page._isBeingRead = false;
    page._reading->LeaveMemoryOfPixels();
    page._reading = nullptr;
}

void Textures::Release(SpritePage& page) {
    // The layer stays in the texture, free for FindPlace to fill again. The texture itself goes in
    // Tidy, once all its layers are free.
    All()[page._texture].pages[page._layer] = nullptr;
    page._texture = 0;
    page._isSent = page._isSeen = false;
    page._sentRows = 0;
}

// ---- preloading ----

void Textures::Hold(const std::shared_ptr<SpritePage>& page) {
    ++page->_holds;
    if (!HasGraphics || page->_isSent || page->_reading || page->_isBeingRead) return;
    // Set before the reading begins, which is in ReadAsked. It keeps another Hold from asking
    // again, and EndHold calls the request off by clearing it.
    page->_isPreloaded = page->_isBeingRead = true;
    page->_isQueued = false;
    Asked.push_back(page);
}

/// Begins after the frame has unloaded what is no longer needed, so that its memory can be used again.
void Textures::ReadAsked() {
    std::vector<std::shared_ptr<SpritePage>> pages;
    for (const auto& asked : std::exchange(Asked, {}))
        if (const auto page = asked.lock(); page && page->_isBeingRead && !page->_reading) pages.push_back(page);
    if (pages.empty()) return;
    const auto largest = std::ranges::max_element(pages, {}, &SpritePage::TextureBytes);
    // Sizes 4, 16, 8 become 16, 4, 8: the largest moves to the front and the others keep their
    // order.
    std::rotate(pages.begin(), largest, largest + 1);  // the textures of the others wait for its memory
    for (const auto& page : pages) {
        page->_reading = std::make_shared<PageReading>(SpriteLoader::Atlas(), page->number, page->TextureBytes(),
                                                       page == pages.front());
        RunInBackground([reading = page->_reading] { reading->Finish(); },
                        [reading = page->_reading, page](bool) {
                            // By now the page may have dropped this reading and begun another,
                            // which must not be declared done by the end of the old one.
                            if (page->_reading == reading) page->_isBeingRead = false;
                        });
    }
    // Has to be stable, so that among pages of equal size the one moved to the front above stays
    // the first.
    std::ranges::stable_sort(pages, std::greater(), &SpritePage::TextureBytes);
    Coming.insert(Coming.end(), pages.begin(), pages.end());
}

void Textures::HoldForLater(const std::shared_ptr<SpritePage>& page) {
    if (!HasGraphics || page->_isSent || page->_reading || page->_isBeingRead) return Hold(page);
    ++page->_holds;
    // The hold counts at once, but the reading is left to SendSlices. While the flag is set,
    // further holds don't queue the page again.
    if (!std::exchange(page->_isQueued, true)) Queued.push_back(page);
}

void Textures::SendSlices() {
    const Stopwatch watch;
    const bool areMoreRead = std::ranges::any_of(Coming, [](const std::weak_ptr<SpritePage>& coming) {
        const auto page = coming.lock();
        return page && page->_reading && page->_isBeingRead;
    });
    std::erase_if(Coming, [&](const std::weak_ptr<SpritePage>& coming) {
        const std::shared_ptr<SpritePage> page = coming.lock();
        // Each pass takes one step: it makes the texture or sends some rows. The last rows clear
        // _reading, which ends the loop and takes the page off the list.
        while (page && page->_reading) {
            // A page still being read does not hold up those behind it, but once the time is used
            // up, all that have a reading wait for the next call.
            if (page->_isBeingRead || watch.Milliseconds() > SliceMilliseconds) return false;
            const bool hasTexture = page->_texture != 0 && All()[page->_texture].name != 0;
            // One of those will leave memory for its texture.
            if (areMoreRead && !hasTexture && !page->_reading->HasMemoryForTexture()) return false;
            SendSlice(*page);
        }
        return true;
    });
    if (!Coming.empty()) return;
    TextureMemory::FreeKept();
    // Hold adds to Asked if the page has to be read, which ends the loop. So the queue is read one
    // page at a time.
    while (Asked.empty() && !Queued.empty() && PageBytes() < MostBytesForUnseen) {
        const std::shared_ptr<SpritePage> page = Queued.front().lock();
        Queued.pop_front();
        if (!page || !page->_isQueued) continue;
        Hold(page);
        --page->_holds;  // whoever queued it holds it
    }
}

void Textures::SendSeen() {
    ReadAsked();
    const auto isNeeded = [](const std::weak_ptr<SpritePage>& coming) {
        const auto page = coming.lock();
        return page && page->_reading && page->_isSeen && page->_texture != 0;
    };
    if (std::ranges::none_of(Coming, isNeeded)) return;
    // Finished pages stay in Coming for now; SendSlices removes them, since they have no reading
    // any more.
    for (const auto& coming : Coming) {
        const auto page = coming.lock();
        // A page that has been sent in part is finished too, since the next texture needs the memory of its pixels.
        if (!isNeeded(coming) && !(page && page->_reading && page->_sentRows > 0)) continue;
        if (!All()[page->_texture].name) MakeTexture(page->_texture);
        Upload(*page);
    }
}

void Textures::SendSlice(SpritePage& page) {
    if (page._texture == 0) FindPlace(page);
    if (!All()[page._texture].name) return MakeTexture(page._texture);
    // At least one row, or a very wide page would never end. A page of 2048 by 2048 has 8192 bytes
    // to a row and takes 16 slices of 128 rows.
    UploadRows(page, std::min(page.height - page._sentRows, std::max(SliceBytes / (page.width * 4), 1)));
}

void Textures::EndHold(const std::shared_ptr<SpritePage>& page) {
    if (--page->_holds > 0) return;
    // ReadAsked and SendSlices check these flags and skip the page if they still find it in their
    // lists.
    page->_isQueued = page->_isBeingRead = false;
    page->_reading = nullptr;
    page->_lastSeen = Time::Real();
    if (!page->_isPreloaded) return;
    // Removed first, so that the page is listed once and as the latest to leave.
    std::erase_if(Leaving, [&](const std::weak_ptr<SpritePage>& leaving) { return leaving.lock() == page; });
    Leaving.push_back(page);
}

/// Returns how much of the memory that all pages may take is left to those that nothing needs.
size_t Textures::RoomForUnseen() {
    size_t all = PageBytes(), unseen = 0;
    // Pages on their way without a texture are not part of PageBytes yet, but will soon take room.
    for (const auto* const pages : {&Asked, &Coming})
        for (const auto& coming : *pages)
            if (const auto page = coming.lock(); page && page->_texture == 0) all += page->TextureBytes();
    for (const auto& leaving : Leaving)
        if (const auto page = leaving.lock(); page && page->_texture != 0 && page->_holds == 0 && !page->_isSeen)
            unseen += page->TextureBytes();
    // With 144 MiB in all, 32 of them unseen, 112 are needed and 16 are left for unseen pages.
    // From 128 needed on, nothing is left.
    const size_t needed = all - std::min(all, unseen);
    return std::min(MostUnseenBytes, MostBytesForUnseen - std::min(needed, MostBytesForUnseen));
}

void Textures::UnloadLeavingPages() {
    if (Leaving.empty()) return;
    const double now = Time::Real();
    const size_t room = RoomForUnseen();
    size_t unseenBytes = 0;
    const auto isGone = [&](const std::weak_ptr<SpritePage>& leaving) {
        const std::shared_ptr<SpritePage> page = leaving.lock();
        if (!page || page->_holds > 0) return true;
        if (page->_texture != 0) {
            // The page was drawn since the mark was last cleared, so its minute starts anew and it
            // takes nothing from the room.
            if (std::exchange(page->_isSeen, false)) {
                page->_lastSeen = now;
                return false;
            }
            // The sum grows from the latest page to the oldest. With a room of 32 MiB and pages of
            // 16, the third reaches 48 and is released even before its minute is over.
            unseenBytes += page->TextureBytes();
            if (now - page->_lastSeen < UnseenSeconds && unseenBytes <= room) return false;
            Release(*page);
        }
        page->_isPreloaded = false;
        return true;
    };
    // The last to leave is the last to go.
    Leaving.erase(Leaving.begin(), std::remove_if(Leaving.rbegin(), Leaving.rend(), isGone).base());
}

void Textures::Tidy() {
    // Done first, so that a texture which loses its last page here is deleted in the same call.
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
    // Begins a watch that ReleaseUnseen ends: pages whose mark is not set again in between may be
    // released there.
    for (const Texture& texture : All())
        for (SpritePage* page : texture.pages)
            if (page) page->_isSeen = false;
}

void Textures::ReleaseUnseen() {
    // Preloaded pages are left to UnloadLeavingPages, which gives them time. Release only sets a
    // layer to null, so the lists can be walked meanwhile.
    for (Texture& texture : All())
        for (SpritePage* const page : texture.pages)
            if (page && !page->_isSeen && page->_holds == 0 && !page->_isPreloaded) Release(*page);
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
    // The width is fixed, so the old rows keep their place, and the new ones are zero.
    // Textures::Of notices the new height and sends all rows again.
    _pixels.resize(size_t(_width) * size_t(height));
}

void PixelTexture::UploadRows(int first, int count) {
    first = std::max(first, 0);
    const int end = std::min(first + count, _height);
    if (first >= end) return;
    // An empty range is replaced, not widened: after an upload it is 0 to 0, and rows 50 to 60
    // would otherwise grow to 0 to 60.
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
        // Lets Forget reset the object, which therefore must not move in memory while it has a
        // number.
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
        // Rows of one byte per pixel are packed without padding, while OpenGL expects multiples of
        // 4 by default. The setting can stay, as rows of RGBA pixels are such multiples anyway.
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
