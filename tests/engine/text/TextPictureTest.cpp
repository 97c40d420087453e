/*
 * Draws text with graphics switched on and judges the picture and the frame's counts. Scene sets
 * up a black view, Write adds a text, and Shot steps the engine, saves a screenshot and reads it
 * back as the red channel of each pixel. The picture tests use black and white only, so red alone
 * tells how bright a pixel is. Glyphs are made over several frames, which is why steps come before
 * each shot or count.
 */
#include <png.h>

#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "engine/test/TestEngine.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/Text.h"

namespace {

constexpr int Width = 400, Height = 120;

/// One unit is 100 pixels; black behind.
struct Scene {
    Scene() {
        auto* const camera = CreateObject("Camera")->AddComponent<Camera>();
        // The size is half the visible height: 0.6 units up and down make 1.2 units for 120
        // pixels.
        camera->SetOrthographicSize(Height / 200.f);
        camera->SetBackground(Color(0, 0, 0));
    }

    Text* Write(const char* written, float fontSize = 9) {
        auto* const text = CreateObject("Text")->AddComponent<Text>();
        text->SetText(written);
        text->SetFontSize(fontSize);
        text->SetSharedMaterial(Load<Material>("Materials/CountText"));
        return text;
    }

    /// Returns the red channel of every pixel.
    std::vector<uint8_t> Shot() {
        engine.Step(3);  // unknown glyphs take a frame or two
        const std::string path = Files::PersistentFolder() + "/shot.png";
        EXPECT_TRUE(engine.Screenshot(path));
        png_image image{};
        // libpng refuses to read into an image whose version is not set, and the other fields must
        // be zero.
        image.version = PNG_IMAGE_VERSION;
        EXPECT_TRUE(png_image_begin_read_from_file(&image, path.c_str()));
        image.format = PNG_FORMAT_RGB;
        std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image)), red;
        EXPECT_TRUE(png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr));
        // Three bytes make a pixel, and the first is red.
        for (size_t i = 0; i < pixels.size(); i += 3) red.push_back(pixels[i]);
        return red;
    }

    TestEngine engine{{.graphics = true, .width = Width, .height = Height}};
};

// Both pictures must have the same size, since the length of the first also bounds the second.
int LargestDifference(const std::vector<uint8_t>& a, const std::vector<uint8_t>& b) {
    int largest = 0;
    for (size_t i = 0; i < a.size(); ++i) largest = std::max(largest, std::abs(a[i] - b[i]));
    return largest;
}

}  // namespace

TEST(TextPicture, OutlinesNeverCutIntoLetters) {
    Scene scene;
    Text* const text = scene.Write("WAVE 45");
    // Black on black, the outline can only show where it covers a part of a letter.
    text->SetOutlineColor(Color(0, 0, 0));
    text->SetOutlineWidth(0);
    const auto plain = scene.Shot();
    // Two empty pictures would be equal as well, so the letters must be there first.
    EXPECT_GT(std::ranges::count(plain, 255), 3000);
    text->SetOutlineWidth(0.1f);
    EXPECT_LE(LargestDifference(scene.Shot(), plain), 3);
}

TEST(TextPicture, TranslucentTextIsEvenWhereItsPartsOverlap) {
    Scene scene;
    Text* const text = scene.Write("WAVE 45");
    text->SetOutlineColor(Color(1, 1, 1));
    text->SetAlpha(0.5f);
    const auto shot = scene.Shot();
    // Half of white over black is 128. Where two parts were blended one after the other it would
    // be about 191, which the next check counts as above 140.
    EXPECT_GT(std::ranges::count(shot, 128), 6000);
    EXPECT_LT(std::ranges::count_if(shot, [](int red) { return red > 140; }), 400);  // thin seams along smoothed edges
}

TEST(TextPicture, AllMaterialsShareADrawCallAndTypedLettersAppear) {
    Scene scene;
    scene.Write("24", 3)->Object()->SetLocalPosition({-1.5f, 0});
    for (const char* name : {"Materials/BodyText", "Materials/ButtonText", "Materials/TitleText"})
        scene.Write("Level", 3)->SetSharedMaterial(Load<Material>(name));
    scene.engine.Step(3);
    EXPECT_EQ(LastFrameCounts().drawCalls, 1);
    const int quads = LastFrameCounts().quads;
    // Five letters with two quads each make the ten expected below.
    scene.Write("Жанна", 3);  // outlines and faces
    scene.engine.StepUntil([&] { return LastFrameCounts().quads == quads + 10; },
                           1);  // a slow machine makes few glyphs a frame
    // Checked again because the waiting may also end without reaching the count.
    EXPECT_EQ(LastFrameCounts().quads, quads + 10);
    EXPECT_EQ(LastFrameCounts().drawCalls, 1);
    EXPECT_TRUE(scene.engine.Log().empty()) << scene.engine.Log().front();
}
