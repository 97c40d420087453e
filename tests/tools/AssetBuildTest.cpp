/*
 * Runs the asset build on small folders written by each test and inspects the resulting data,
 * mostly through SpriteAtlas. The fixture makes a temporary folder with "assets" as input and
 * "data" as output; tests write files, build, and then read sprites, pixels or copied files. Some
 * tests change files and build again in the same folder, so they also cover what a build keeps
 * from the one before. Problems are read from stderr, and a build that reports any must return
 * false.
 */
#include "assets/AssetBuild.h"

#include <cairo.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/assets/SpriteAtlas.h"
#include "engine/assets/SpriteAtlasFormat.h"
#include "engine/platform/Files.h"

namespace {

/// A folder of assets and the data made of it, both gone at the end.
class AssetBuild : public testing::Test {
protected:
    AssetBuild() {
        _folder = (std::filesystem::temp_directory_path() / "assets-XXXXXX").string();
        // mkdtemp replaces the X's in place, so the string must already hold the final path
        // length.
        EXPECT_TRUE(mkdtemp(_folder.data()));
        std::filesystem::create_directories(_folder + "/assets");
    }
    ~AssetBuild() override { std::filesystem::remove_all(_folder); }

    // Creates missing folders and replaces an existing file, so a test can call it again to change
    // an asset.
    void Write(const std::string& path, const std::string& text) {
        const std::filesystem::path file = _folder + "/assets/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }
    // The name has no extension and may contain folders, as in "Items/Dot".
    void WriteSvg(const std::string& name, const std::string& viewBox, const std::string& content) {
        Write("Sprites/" + name + ".svg",
              "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"" + viewBox + "\">" + content + "</svg>");
    }
    bool Build() { return BuildAssets(_folder + "/assets", _folder + "/data"); }
    // Expects the build to fail and returns what it printed, so callers can search for a message.
    std::string BuildWithProblems() {
        testing::internal::CaptureStderr();
        EXPECT_FALSE(Build());
        return testing::internal::GetCapturedStderr();
    }
    // Gives "missing" for a file that is not there, which lets tests check for absence by
    // comparison.
    std::string Data(const std::string& path) { return Files::Read(_folder + "/data/" + path).value_or("missing"); }

    using Rgba = std::array<int, 4>;
    /// Counted from the upper left corner of the sprite's visible part.
    static Rgba Pixel(const SpriteAtlas::Pixels& page, const SpriteAtlas::Entry& entry, int x, int y) {
        // Rows are page.width pixels of 4 bytes each. Coordinates such as -1, or the sprite's
        // width, reach into the padding around it on the page.
        const uint8_t* pixel = &page.data[size_t(((entry.y + y) * page.width + entry.x + x) * 4)];
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }
    // Opens the atlas anew for each call and thus sees the latest build. An unknown sprite gives
    // -1 in each channel, which no real pixel can equal.
    Rgba Pixel(const std::string& name, int x, int y) {
        SpriteAtlas atlas;
        atlas.Open(_folder + "/data");
        const SpriteAtlas::Entry* entry = atlas.Find(name);
        return entry ? Pixel(atlas.ReadPage(entry->page), *entry, x, y) : Rgba{-1, -1, -1, -1};
    }

    std::string _folder;
};

TEST_F(AssetBuild, SpritesKeepTheirAuthoredSizeWhenTheirBordersAreCutOff) {
    WriteSvg("Items/Dot", "-60 -60 120 120",
             R"(<rect x="-20" y="10" width="40" height="20" fill="#f00" fill-opacity=".5"/>)");
    WriteSvg("Items/Plate", "0 0 100 60", R"(<rect x="20" y="20" width="40" height="20" fill="#0f0"/>)");
    // Dot has no entry of its own and takes its pivot from "*".
    Write("Sprites/Items/sprites.json",
          R"({"*": {"pivot": [0, 10]}, "Plate": {"pivot": [50, 30], "nineSlice": [20, 10, 30, 0]}})");
    ASSERT_TRUE(Build());

    SpriteAtlas atlas;
    ASSERT_TRUE(atlas.Open(_folder + "/data"));
    const SpriteAtlas::Entry* dot = atlas.Find("Sprites/Items/Dot");
    ASSERT_NE(dot, nullptr);
    // 100 drawing units make one unit of size, so the box of 120 gives 1.2, although most of it is
    // empty and cut off.
    EXPECT_EQ(dot->size, Vec2(1.2f, 1.2f));
    EXPECT_EQ(dot->pixelsPerUnit, 150);
    // The pivot counts from the lower left corner of the box, while the drawing's y points down: x
    // is 0 + 60 = 60, y is 60 - 10 = 50, each divided by 100.
    EXPECT_NEAR(dot->pivot.x, 0.6, 1e-5);
    EXPECT_NEAR(dot->pivot.y, 0.5, 1e-5);
    // The rectangle is 0.4 by 0.2 units, which at 150 pixels per unit is 60 by 30, plus one pixel
    // on each side.
    EXPECT_EQ(std::pair(dot->width, dot->height), std::pair(62, 32));  // with a transparent pixel all around
    EXPECT_NEAR(dot->visible.min.x, 0.4 - 1 / 150.0, 1e-5);
    // The rectangle ends at y = 30, which is 30 above the lower edge at 60, hence 0.3, less the
    // one pixel of border.
    EXPECT_NEAR(dot->visible.min.y, 0.3 - 1 / 150.0, 1e-5);
    // Colours are multiplied by alpha: half transparent red is stored as 128, not 255.
    EXPECT_EQ(Pixel("Sprites/Items/Dot", 1, 1), (Rgba{128, 0, 0, 128}));
    EXPECT_EQ(Pixel("Sprites/Items/Dot", 0, 1), (Rgba{0, 0, 0, 0}));

    const SpriteAtlas::Entry* plate = atlas.Find("Sprites/Items/Plate");
    ASSERT_NE(plate, nullptr);
    // The full box of 100 by 60 is kept at 1.5 pixels per drawing unit, although the rectangle
    // fills only a part of it.
    EXPECT_EQ(std::pair(plate->width, plate->height), std::pair(150, 90));  // slices count from the authored border
    EXPECT_FLOAT_EQ(plate->slices.right, 0.3f);
    // A name must match in full; the beginning of one is not enough.
    EXPECT_EQ(atlas.Find("Sprites/Items/Do"), nullptr);
}

// A part keeps the place and the transforms it has in the whole drawing, and may use shapes
// defined outside of it.
TEST_F(AssetBuild, PartsAreCutOutOfAnotherFileWithoutMoving) {
    WriteSvg("Rocket", "0 0 100 100",
             R"svg(<defs><path id="a-shape" d="M0 0H40V100H0Z"/></defs><rect width="100" height="100" fill="#00f"/>
                <g id="all" transform="translate(10 0)"><g id="half-a"><use href="#a-shape" fill="#f00"/></g>
                <g id="half-b"><rect x="40" width="40" height="100" fill="#0f0"/></g></g>)svg");
    Write("Sprites/sprites.json",
          R"({"HalfA": {"file": "Rocket", "parts": ["half-a"]}, "Wing": {"file": "Rocket", "parts": ["wing"]}})");
    // The unknown part makes the build fail, but the other sprite of the same file is still built
    // and checked below.
    EXPECT_NE(BuildWithProblems().find("has no part \"wing\""), std::string::npos);

    SpriteAtlas atlas;
    ASSERT_TRUE(atlas.Open(_folder + "/data"));
    const SpriteAtlas::Entry* half = atlas.Find("Sprites/HalfA");
    ASSERT_NE(half, nullptr);
    EXPECT_EQ(half->size, Vec2(1, 1));
    // The part covers x from 10 to 50: 40 * 1.5 = 60 pixels plus the border of 2. Its height fills
    // the box, so 150 has no border. With the blue background included, the width would be 150.
    EXPECT_EQ(std::pair(half->width, half->height), std::pair(62, 150));
    EXPECT_EQ(Pixel("Sprites/HalfA", 30, 75), (Rgba{255, 0, 0, 255}));
}

TEST_F(AssetBuild, DrawingsAreNamedThatTheirBoxCutsOff) {
    // The mask reaches far beyond the box, which must not count as a drawing that is cut off.
    const std::string mask =
        R"svg(<mask id="m"><rect x="-99" y="-99" width="300" height="300" fill="#fff"/></mask><g mask="url(#m)">)svg";
    // The rectangle ends at y = 60, beyond the box of 40. The closing tag belongs to the group
    // opened in the mask string.
    WriteSvg("Arm", "0 0 40 40", mask + R"(<rect x="10" y="10" width="20" height="50"/></g>)");
    // Lies entirely outside the box, so nothing of it is visible.
    WriteSvg("Paw", "0 0 40 40", R"(<rect x="50" y="10" width="20" height="20"/>)");
    // Both stick out by 20, but "cropped" and "tiled" declare that as intended.
    for (const char* name : {"Bust", "Tile"}) WriteSvg(name, "0 0 40 40", R"(<rect width="60" height="40"/>)");
    // Half of the stroke, one unit, lies outside on each side, and this much is tolerated.
    WriteSvg("Plate", "0 0 40 40", R"(<rect width="40" height="40" stroke="#000" stroke-width="2"/>)");
    Write("Sprites/sprites.json", R"({"Bust": {"cropped": true}, "Tile": {"tiled": true}})");

    const std::string problems = BuildWithProblems();
    for (const char* name : {"Arm", "Paw", "Bust", "Tile", "Plate"}) {
        const bool isNamed = problems.find("Sprites/" + std::string(name) + " is cut off") != std::string::npos;
        EXPECT_EQ(isNamed, name == std::string("Arm") || name == std::string("Paw")) << name;
    }
}

TEST_F(AssetBuild, PngFilesAreTakenAsTheyAre) {
    std::filesystem::create_directories(_folder + "/assets/Sprites");
    // Two rows of four pixels, which cairo takes as words of alpha, red, green and blue, with the
    // colours already multiplied by alpha. Index 4 is therefore the first pixel of the second row,
    // and a row has 4 * 4 = 16 bytes.
    uint32_t pixels[4 * 2] = {};
    pixels[1] = 0xFF102030;
    pixels[4] = 0x80000080;
    cairo_surface_t* picture =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels), CAIRO_FORMAT_ARGB32, 4, 2, 16);
    ASSERT_EQ(cairo_surface_write_to_png(picture, (_folder + "/assets/Sprites/Map.png").c_str()), CAIRO_STATUS_SUCCESS);
    // The surface only borrows the pixel array, which must outlive it.
    cairo_surface_destroy(picture);
    Write("Sprites/sprites.json", R"({"Map": {"ownTexture": true, "unit": 2}})");
    ASSERT_TRUE(Build());

    SpriteAtlas atlas;
    ASSERT_TRUE(atlas.Open(_folder + "/data"));
    ASSERT_NE(atlas.Find("Sprites/Map"), nullptr);
    // With "unit" at 2, two pixels make one unit: 4 by 2 pixels become 2 by 1.
    EXPECT_EQ(atlas.Find("Sprites/Map")->size, Vec2(2, 1));
    EXPECT_EQ(Pixel("Sprites/Map", 1, 0), (Rgba{0x10, 0x20, 0x30, 255}));
    EXPECT_EQ(Pixel("Sprites/Map", 0, 1), (Rgba{0, 0, 0x80, 0x80}));
}

// Stretched and repeated sprites sample the pixel beyond their edge.
TEST_F(AssetBuild, EdgesExtendIntoThePaddingBetweenSprites) {
    // Left half red, right half green. At 1.5 pixels per drawing unit each sprite is 30 pixels
    // wide, so -1 and 30 are the first positions outside.
    const std::string halves =
        R"(<rect width="10" height="20" fill="#f00"/><rect x="10" width="10" height="20" fill="#0f0"/>)";
    WriteSvg("Plain", "0 0 20 20", halves);
    WriteSvg("Tiled", "0 0 20 20", halves);
    WriteSvg("Other", "0 0 20 20", R"(<rect width="20" height="20" fill="#00f"/>)");
    WriteSvg("Waves", "0 0 20 20", R"(<rect y="10" width="20" height="10" fill="#00f"/>)");
    Write("Sprites/sprites.json", R"({"Tiled": {"tiled": true}, "Waves": {"tiled": true}})");
    ASSERT_TRUE(Build());
    const Rgba red{255, 0, 0, 255}, green{0, 255, 0, 255};
    // A plain sprite repeats its nearest edge pixel: red on the left, green on the right.
    EXPECT_EQ(Pixel("Sprites/Plain", -1, 0), red);
    EXPECT_EQ(Pixel("Sprites/Plain", 30, -1), green);
    // A tiled sprite continues with its opposite edge, as if the next copy began there: green on
    // the left, red on the right.
    EXPECT_EQ(Pixel("Sprites/Tiled", -1, 30), green);
    EXPECT_EQ(Pixel("Sprites/Tiled", 30, 0), red);
    EXPECT_EQ(Pixel("Sprites/Waves", 0, -1), (Rgba{0, 0, 0, 0}));  // nothing above what ends in the air
}

TEST_F(AssetBuild, SpritesSpreadOverPagesWithoutOverlapping) {
    for (int i = 0; i < 40; ++i) {
        // The widths run from 150 to 348 drawing units and start over from i = 34, so the packer
        // has to deal with uneven sprites.
        const std::string size = std::to_string(150 + i * 6 % 200), name = std::to_string(i);
        // The decimal name is used as the two hex digits of blue, giving each sprite its own
        // colour: sprite 12 is #000012, a blue of 18.
        WriteSvg("Many/" + name, "0 0 " + size + " 300",
                 "<rect width=\"" + size + "\" height=\"300\" fill=\"#0000" + (i < 10 ? "0" : "") + name + "\"/>");
    }
    WriteSvg("Other/Sky", "0 0 2000 2000", R"(<rect width="2000" height="2000" fill="#fff"/>)");
    ASSERT_TRUE(Build());
    SpriteAtlas atlas;
    ASSERT_TRUE(atlas.Open(_folder + "/data"));
    ASSERT_EQ(atlas.Entries().size(), 41u);
    EXPECT_LE(atlas.Pages().size(), 10u);  // 40 sprites fill a little more than eight pages
    std::vector<SpriteAtlas::Pixels> pages;
    // Reads each page once up front, rather than once per sprite.
    for (size_t i = 0; i < atlas.Pages().size(); ++i) pages.push_back(atlas.ReadPage(int(i)));
    for (const SpriteAtlas::Entry& entry : atlas.Entries()) {
        SCOPED_TRACE(entry.name);
        const SpriteAtlas::Pixels& page = pages[size_t(entry.page)];
        // The large sprite must have a page to itself, and no other sprite may have one.
        EXPECT_EQ(atlas.Pages()[size_t(entry.page)].single, entry.name == "Sprites/Other/Sky");
        if (entry.name == "Sprites/Other/Sky") continue;
        EXPECT_LE(std::max(page.width, page.height), SpriteAtlasFormat::PageSize);
        // "Sprites/Many/" has 13 characters; the rest is the number, read as hex just as the
        // colour was.
        const int blue = int(std::strtol(std::string(entry.name.substr(13)).c_str(), nullptr, 16));
        // Two of the points lie diagonally outside the sprite, in its padding. If a neighbour were
        // placed over the sprite or its padding, its blue would show there.
        for (const auto& [x, y] :
             {std::pair(-1, -1), std::pair(entry.width, entry.height), std::pair(0, entry.height - 1)})
            EXPECT_EQ(Pixel(page, entry, x, y), (Rgba{0, 0, blue, 255}));
    }
}

TEST_F(AssetBuild, ChangesReachTheDataAndVanishedFilesLeaveIt) {
    Write("Prefabs/A.json", R"({"name": "A"})");
    Write("Prefabs/B.json", R"({"name": "B"})");
    Write("Levels/Game/Level001.level", "moves 3\ngoals red 5\ncolours r g\n| * * |");
    WriteSvg("A", "0 0 10 10", R"(<rect width="10" height="10" fill="#f00"/>)");
    ASSERT_TRUE(Build());
    const std::string level = Data("Levels/Game/Level001.tessar");

    std::filesystem::remove(_folder + "/assets/Prefabs/A.json");
    Write("Prefabs/B.json", R"({"name": "Changed"})");
    // As a varint 3 takes one byte, and 30000, being above 16383, takes three. The built level is
    // therefore expected to grow by two bytes.
    Write("Levels/Game/Level001.level", "moves 30000\ngoals red 5\ncolours r g\n| * * |");
    WriteSvg("A", "0 0 10 10", R"(<rect width="10" height="10" fill="#00f"/>)");
    ASSERT_TRUE(Build());
    // A file removed from the assets must not survive in the data of an earlier build.
    EXPECT_EQ(Data("Prefabs/A.json"), "missing");
    EXPECT_EQ(Data("Prefabs/B.json"), R"({"name": "Changed"})");
    EXPECT_EQ(Data("Levels/Game/Level001.tessar").size(), level.size() + 2);
    EXPECT_EQ(Pixel("Sprites/A", 0, 0), (Rgba{0, 0, 255, 255}));
}

TEST_F(AssetBuild, BrokenFilesAreReportedWithTheirLineUntilFixed) {
    const struct {
        const char* path;
        const char* good;
        const char* broken;
        const char* problem;
    } cases[] = {
        {"Levels/Game/Level001.level", "moves 3\ngoals red 5\ncolours r g\n| * * |", "moves 3\n| r 7 |",
         "Level001.level:2: error: column 1: no item"},
        {"Prefabs/A.json", "{}", "{\n\"name\": 1,\n}", "Prefabs/A.json:3: error: "},
        {"Sprites/A.svg", "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'/>",
         "<svg xmlns='http://www.w3.org/2000/svg'\n viewBox='0 0 9 9'>\n</sv>", "Sprites/A.svg:3: error: "},
        {"Sprites/sprites.json", "{}", "{\n\"A\": {\"nineslice\": 3} }",
         "Sprites/sprites.json:2: error: A: unknown key"},
    };
    // A first good build, so that each failure below happens on top of existing data.
    for (const auto& row : cases) Write(row.path, row.good);
    ASSERT_TRUE(Build());
    for (const auto& row : cases) {
        SCOPED_TRACE(row.path);
        const std::string before = Data(row.path);
        Write(row.path, row.broken);
        EXPECT_NE(BuildWithProblems().find(row.problem), std::string::npos);
        // The same file fails again although it has not changed since: a failed file must not be
        // taken as up to date.
        EXPECT_NE(BuildWithProblems().find(row.problem), std::string::npos);
        // For the prefab this is the copy from the last good build, which a failed one must leave
        // alone.
        EXPECT_EQ(Data(row.path), before);
        // Repairs the file before the next row, so that one problem is present at a time.
        Write(row.path, row.good);
        EXPECT_TRUE(Build());
    }
}

// An atlas that failed to open must still answer calls, with no sprite and no pixels.
TEST(SpriteAtlas, BrokenFilesGiveNoSprites) {
    SpriteAtlas atlas;
    EXPECT_FALSE(atlas.Open("/nowhere"));
    EXPECT_EQ(atlas.Find("Sprites/A"), nullptr);
    EXPECT_EQ(atlas.ReadPage(0).data, nullptr);
}

}  // namespace
