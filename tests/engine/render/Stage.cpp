/*
 * Gives tests a small scene whose pixels they can ask for. The constructor writes a sprite atlas
 * into a temporary folder, starts the engine on that folder and sets up a camera. `Add` and
 * `AddMask` fill the scene, and `Shoot` steps the engine, saves a screenshot and reads it back
 * into `_picture`. The colour queries only look into those bytes, so they need a `Shoot` first and
 * show nothing that changed after it.
 */
#include "engine/render/Stage.h"

#include <png.h>

#include "engine/assets/PageCodec.h"
#include "engine/assets/SpriteAtlasFormat.h"
#include "engine/platform/Files.h"

namespace {

// On a little-endian machine the lowest byte comes first, so in memory these are red, green, blue,
// alpha.
constexpr uint32_t R = 0xff0000ff, G = 0xff00ff00, B = 0xffff0000, W = 0xffffffff;

constexpr int Side = 16;  // of a sprite, in pixels

/// Sprites of 4 x 4 fields side by side on one page, and one alone on another. The tiles lie on pages of full height,
/// whose textures take 4 MB each.
void WriteAtlas(const std::string& folder) {
    using namespace SpriteAtlasFormat;
    const uint32_t quarters[] = {R, R, G, G, R, R, G, G, B, B, W, W, B, B, W, W},
                   framed[] = {R, R, R, R, R, W, W, R, R, W, W, R, R, R, R, R};
    // The first page holds Quarters and Framed side by side, the second is white, and the third
    // serves as the content of every tile page.
    std::vector<uint32_t> pages[] = {std::vector<uint32_t>(Side * Side * 2), std::vector<uint32_t>(Side * Side, W),
                                     std::vector<uint32_t>(Side * PageSize, W)};
    for (int i = 0; i < Side * Side; ++i) {
        // Each field is 4 x 4 pixels, and the division comes first to drop the remainder. Pixel
        // (5, 9) is in field 9 / 4 * 4 + 5 / 4 = 9, which is blue in `quarters` and white in
        // `framed`.
        const int x = i % Side, y = i / Side, field = y / 4 * 4 + x / 4;
        pages[0][size_t(y * Side * 2 + x)] = quarters[field];
        pages[0][size_t(y * Side * 2 + x + Side)] = framed[field];
    }
    struct Named {
        std::string name;
        Entry entry;
    };
    // 16 pixels at 16 pixels per unit make one unit.
    const Entry whole{.width = Side,
                      .height = Side,
                      .pixelsPerUnit = Side,
                      .size = {1, 1},
                      .pivot = {0.5f, 0.5f},
                      .visible = {0, 0, 1, 1}};
    std::vector<Named> sprites = {
        {"Sprites/Framed", whole}, {"Sprites/Quarters", whole}, {"Sprites/Square", whole}, {"Sprites/Trimmed", whole}};
    sprites[0].entry.x = Side;
    std::fill_n(sprites[0].entry.slices, 4, 0.25f);
    sprites[2].entry.page = 1;
    // Only the right half of Quarters is taken from the page. The size stays one unit and the
    // visible part starts at 0.5, so the left half is empty and nothing is stretched.
    sprites[3].entry.x = Side / 2;
    sprites[3].entry.width = Side / 2;
    sprites[3].entry.visible[0] = 0.5f;
    for (uint32_t tile = 0; tile < Stage::Tiles; ++tile) {
        // Inserted before the last entry, so Trimmed stays at the end and the new tile is always
        // the second to last.
        sprites.insert(sprites.end() - 1, {"Sprites/Tile" + std::to_string(tile), whole});
        (sprites.end() - 2)->entry.page = 2 + tile;
    }

    // By name, Tile10 comes before Tile2, so the order of insertion would not do.
    std::ranges::sort(sprites, {}, &Named::name);

    constexpr uint32_t pageCount = 2 + Stage::Tiles;
    std::string index, names;
    // Page `i` is named by the single character at position `i`, which is why its `nameStart`
    // below is simply `i`. The sprite names have to follow these characters.
    for (uint32_t i = 0; i < pageCount; ++i) names += char('A' + i);
    const auto write = [&](const auto& value) { index.append(reinterpret_cast<const char*>(&value), sizeof value); };
    for (Named& sprite : sprites) {
        sprite.entry.nameStart = uint32_t(names.size());
        sprite.entry.nameLength = uint16_t(sprite.name.size());
        names += sprite.name;
    }
    // Written only after all names are collected, since it holds their total length. The index is
    // then header, pages, entries and names, in that order.
    write(Header{.pages = pageCount, .entries = uint32_t(sprites.size()), .nameBytes = uint32_t(names.size())});
    std::string packed;
    for (uint32_t i = 0; i < pageCount; ++i) {
        // From the fourth page on, `packed` keeps the bytes of the third, so the large white page
        // is encoded only once.
        if (i < std::size(pages))
            packed = PageCodec::Encode({reinterpret_cast<const uint8_t*>(pages[i].data()), pages[i].size() * 4});
        Files::Write(folder + "/Sprites/" + names[i] + ".page", packed);
        write(Page{.nameStart = i,
                   .nameLength = 1,
                   .width = uint16_t(i == 0 ? 2 * Side : Side),
                   .height = uint16_t(i < 2 ? Side : PageSize)});
    }
    for (const Named& sprite : sprites) write(sprite.entry);
    Files::Write(folder + "/Sprites/index", index + names);
}

}  // namespace

Stage::Stage() {
    _folder = (std::filesystem::temp_directory_path() / "stage-XXXXXX").string();
    // `mkdtemp` replaces the X characters inside the string itself, so `_folder` holds the real
    // name afterwards.
    EXPECT_TRUE(mkdtemp(_folder.data()));
    WriteAtlas(_folder);
    engine = std::make_unique<TestEngine>(
        TestEngine::Options{.graphics = true, .width = Pixels, .height = Pixels, .dataFolder = _folder});
    auto* const camera = CreateObject("Camera")->AddComponent<Camera>();
    // Half the height in units: 16 units on 160 pixels make ten pixels per unit.
    camera->SetOrthographicSize(8);
    camera->SetBackground(Color(0, 0, 0));
}

SpriteRenderer* Stage::Add(const std::string& sprite, Vec2 at, Vec2 scale, Color color) {
    auto* const renderer = CreateObject(sprite)->AddComponent<SpriteRenderer>();
    renderer->SetSprite(Load<Sprite>("Sprites/" + sprite));
    renderer->SetColor(color);
    renderer->Object()->SetLocalPosition(at);
    renderer->Object()->SetLocalScale(scale);
    return renderer;
}

SpriteMask* Stage::AddMask(Vec2 at, Vec2 scale) {
    auto* const mask = CreateObject("Mask")->AddComponent<SpriteMask>();
    mask->SetSprite(Load<Sprite>("Sprites/Square"));
    mask->Object()->SetLocalPosition(at);
    mask->Object()->SetLocalScale(scale);
    return mask;
}

void Stage::Shoot() {
    engine->Step();
    const std::string path = _folder + "/shot.png";
    ASSERT_TRUE(engine->Screenshot(path));
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    ASSERT_TRUE(png_image_begin_read_from_file(&image, path.c_str()));
    ASSERT_EQ(int(image.width), Pixels);
    ASSERT_EQ(int(image.height), Pixels);
    // Set between the two reading calls: it asks for three bytes per pixel without alpha, and the
    // size below depends on it.
    image.format = PNG_FORMAT_RGB;
    _picture.resize(PNG_IMAGE_SIZE(image));
    ASSERT_TRUE(png_image_finish_read(&image, nullptr, _picture.data(), 0, nullptr));
}

const uint8_t* Stage::PixelAt(Vec2 place) const {
    // The picture's rows run downwards while y grows upwards: (0, 2) is column 80, row 60. The
    // place must lie inside the 16 units, as nothing here checks it.
    const int x = int((place.x + 8) * 10), y = int((8 - place.y) * 10);
    return &_picture[size_t(y * Pixels + x) * 3];
}

std::string Stage::At(Vec2 place) const {
    const uint8_t* const pixel = PixelAt(place);
    const auto isNear = [&](int r, int g, int b) {
        return std::abs(pixel[0] - r) < 4 && std::abs(pixel[1] - g) < 4 && std::abs(pixel[2] - b) < 4;
    };
    if (isNear(0, 0, 0)) return "black";
    if (isNear(255, 0, 0)) return "red";
    if (isNear(0, 255, 0)) return "green";
    if (isNear(0, 0, 255)) return "blue";
    if (isNear(255, 255, 255)) return "white";
    if (isNear(255, 255, 0)) return "yellow";
    // Seven characters and the closing zero.
    char text[8];
    std::snprintf(text, sizeof text, "#%02X%02X%02X", pixel[0], pixel[1], pixel[2]);
    return text;
}

float Stage::BrightnessAt(Vec2 place) const {
    const uint8_t* const pixel = PixelAt(place);
    // Three channels of at most 255 add up to 765.
    return float(pixel[0] + pixel[1] + pixel[2]) / 765;
}
