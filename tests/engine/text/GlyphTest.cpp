/*
 * Checks the way from a font file to drawable glyphs: distance fields made from letter shapes, the
 * sheet that stores finished glyphs, and the font that finds a face for a character. The field
 * tests read raw bytes, which run from 0 at Outside pixels beyond a letter's edge to 255 at Inside
 * pixels within it, so the edge lies near 255 * Outside / (Outside + Inside). The sheet and font
 * tests need no pixels of their own making; they compare what is read back or found with what a
 * file holds.
 */
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"
#include "engine/text/Font.h"
#include "engine/text/FontFace.h"
#include "engine/text/GlyphField.h"
#include "engine/text/GlyphSheet.h"

// The font builds "E" and others from bars that lie over each other: no edge of theirs may show inside.
TEST(GlyphField, LettersAreSolid) {
    FontFace* const face = FontFace::Open("opentype/cherrybomb/CherryBomb-Regular.otf");
    ASSERT_TRUE(face);
    // One pixel more than Inside, so a pixel with nothing but letter this far around it must have
    // reached 255. The loops below also start and stop this far from the border, which keeps every
    // neighbour's index within the field.
    constexpr int deep = int(GlyphField::Inside) + 1;
    constexpr float edge = 256 * GlyphField::Outside / (GlyphField::Outside + GlyphField::Inside);
    for (const char32_t letter : std::u32string_view(U"EAeß4Çđ")) {
        const GlyphField field = GlyphField::Make(face->Handle(), face->Find(letter), 0);
        int solid = 0;
        for (int y = deep; y < field.height - deep; ++y)
            for (int x = deep; x < field.width - deep; ++x) {
                bool isDeep = true;  // nothing but letter all around
                for (int dy = -deep; dy <= deep && isDeep; ++dy)
                    for (int dx = -deep; dx <= deep && isDeep; ++dx)
                        isDeep = float(field.pixels[size_t((y + dy) * field.width + x + dx)]) > edge;
                if (!isDeep) continue;
                ++solid;
                EXPECT_EQ(field.pixels[size_t(y * field.width + x)], 255) << "at " << x << ", " << y;
            }
        // Without this the test would pass for a letter too thin to have any deep pixel.
        EXPECT_GT(solid, 0);
    }
}

// The middle of a "0" or a "C" would shine through as a speck.
TEST(GlyphField, AThickOutlineFillsSmallHoles) {
    FontFace* const face = FontFace::Open("opentype/cherrybomb/CherryBomb-Regular.otf");
    ASSERT_TRUE(face);
    constexpr float outline = 0.085f * GlyphField::PixelsPerEm;
    // The byte that stands for a distance beyond the edge: a distance of Outside gives 0, and
    // larger bytes lie closer to the letter.
    const auto level = [](float outside) {
        return 255 * (GlyphField::Outside - outside) / (GlyphField::Outside + GlyphField::Inside);
    };
    for (const char32_t letter : std::u32string_view(U"0469eaoCGdR")) {
        GlyphField field = GlyphField::Make(face->Handle(), face->Find(letter), 0);
        std::vector<int> open{0};
        // Spreads to the four neighbours while the outline would not cover them. Painting with 255
        // also marks a pixel as visited, because it then lies above the level and ends the
        // spreading there.
        while (!open.empty()) {  // paints the background, from the corner on
            const int i = open.back();
            open.pop_back();
            if (i < 0 || i >= int(field.pixels.size()) || float(field.pixels[size_t(i)]) > level(outline)) continue;
            field.pixels[size_t(i)] = 255;
            open.insert(open.end(), {i - 1, i + 1, i - field.width, i + field.width});
        }
        // A pixel still at or below the level was not reached from the corner, so it is a hole
        // that the outline leaves open.
        EXPECT_GT(*std::ranges::min_element(field.pixels), level(outline)) << "letter " << int(letter);
    }
}

TEST(GlyphSheet, ACutOffFileIsRefused) {
    GlyphSheet sheet{.recipe = 7, .height = 2};
    sheet.faces.push_back(
        {.file = "a.otf", .weight = 0.5f, .stamp = 9, .glyphs = {{.index = 3, .left = -2, .x = 5, .width = 6}}});
    const std::string pixels(2 * GlyphSheet::Width, 'x');
    sheet.pixels = pixels;
    const std::string file = sheet.Write();
    GlyphSheet read;
    ASSERT_TRUE(read.Read(file));
    EXPECT_EQ(read.faces.at(0).glyphs.at(0).left, -2);
    EXPECT_EQ(read.pixels, pixels);
    // Tries each length below 100, then every 97th. The full length is left out because that file
    // is valid.
    for (size_t length = 0; length < file.size(); length += length < 100 ? 1 : 97)
        EXPECT_FALSE(read.Read(std::string_view(file).substr(0, length)));
}

TEST(Font, FindsEveryCharacterThoughItsFilesStayClosed) {
    TestEngine engine;
    const Asset<Font> font = Load<Font>("Fonts/Body");
    for (char32_t code = ' '; code < 0x20000; ++code) {
        const auto hasIt = [code](const Font::Face& face) {
            return !face.ranges.empty() && face.Get() && face.Get()->Find(code);
        };
        // The face itself tells whether it has the character. FaceFor only has to name some face
        // then; which one is not compared.
        if (std::any_of(font->Faces().begin(), font->Faces().end(), hasIt))
            EXPECT_TRUE(font->FaceFor(code)) << std::hex << unsigned(code);
    }
}

TEST(Font, IsReadFromTheFilesThatShipWithTheGame) {
    TestEngine engine;
    const std::string shipped = Files::PackagedFolder() + "/Fonts/", own = Files::PersistentFolder();
    // The copy comes first, since the source lies in the packaged folder that the next line
    // replaces.
    ASSERT_TRUE(Files::Copy(shipped + Load<Font>("Fonts/Body")->MainFace().File(), own + "/Fonts/NoSystemHasIt.otf"));
    Files::SetFolders(own, own);
    EXPECT_TRUE(FontFace::Open("NoSystemHasIt.otf"));
}
