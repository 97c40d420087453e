/*
 * Draws sprites with named shaders on a `Stage` and judges the pixels that come out. The first
 * test draws a single sprite for each case, compares the brightness at chosen places with two
 * limits and destroys the sprite before the next case. The second puts a sprite for each case side
 * by side into a single frame and compares colours, then looks at the number of draw calls. In
 * both, a case carries its settings as a function that runs on the sprite's own material after the
 * shader is chosen.
 */
#include "engine/render/Material.h"
#include "engine/render/Stage.h"

namespace {

using Change = std::function<void(Material&)>;
Change Floats(std::vector<std::pair<const char*, float>> values) {
    // The list is captured by copy, so the function can run long after the argument is gone. The
    // names are bare pointers and have to outlive it, which string literals do.
    return [values](Material& material) {
        for (const auto& [name, value] : values) material.SetFloat(name, value);
    };
}

/// `bright` and `dark` lie in a white picture of ten units around the middle of the screen, seen over black.
struct Case {
    const char* shader;
    Change set;
    // Either list may be empty, and then that side of the case checks nothing.
    std::vector<Vec2> bright, dark;
};

/// Bright in the map's left half.
Change HalfMap(const char* property, Change more = [](Material&) {}) {
    return [property, more](Material& material) {
        // The map is one row of two values, 255 on the left and 0 on the right. `more` runs after
        // it is set and can add further properties.
        auto map = std::make_shared<PixelTexture>(2, 1, 255);
        map->Set(1, 0, 0);
        material.SetTexture(property, map);
        more(material);
    };
}

}  // namespace

TEST(Shaders, DoWhatTheirPropertiesSay) {
    const auto centred = [](std::vector<std::pair<const char*, float>> more) {
        // These five come last and `Floats` sets values in order, so they would overwrite a value
        // of the same name given by a case.
        more.insert(more.end(), {{"_scaleX", 10}, {"_scaleY", 10}, {"_x", 0.5f}, {"_y", 0.5f}, {"_alpha", 1}});
        return Floats(more);
    };
    // Places are in units from the middle, so a picture of ten units ends at 5. RoundReveal with
    // radius 2 and transition 1 is bright at 1.8 and dark at 3.2, past 2 + 1. RadialFill from -120
    // to 120 with ratio 0.5 fills -120 to 0 degrees, counted from the top: (-3, 0) at -90 is
    // bright, (3, 0) at 90 is dark.
    const Case cases[] = {
        {"Shine", Floats({{"_Distortion", 0.3f}, {"_LightIntensity", 1}}), {{3, 0}}, {{-3, 0}}},
        {"Shine",
         Floats({{"_Distortion", 0.3f}, {"_LightIntensity", 1}, {"_Rotation", 0.25f}}),
         {{0, 3}},
         {{0, -3}, {3, 0}}},
        {"ScratchCover", HalfMap("_ScratchMap"), {{-3, 0}}, {{3, 0}}},
        {"Dissolve",
         HalfMap("_DissolveTex", [](Material& m) { m.SetColor("_Color", Color(1, 1, 1, 0.5f)); }),
         {{3, 0}},
         {{-3, 0}}},
        {"Dissolve",
         HalfMap("_DissolveTex", [](Material& m) { m.SetColor("_Color", Color(1, 1, 1, 0)); }),
         {},
         {{-3, 0}, {3, 0}}},
        {"Ray", Floats({{"_WidthMultiplier", 1}}), {{0, 4}, {0, -4}}, {{4.9f, 0}, {-4.9f, 0}}},
        {"Ray", Floats({{"_WidthMultiplier", 0}}), {}, {{0, 0}}},
        {"ScreenGradient", centred({{"_slide", 1}}), {{0, 0}, {4, 4}}, {}},
        {"ScreenGradient", centred({{"_slide", -2}}), {{4.9f, 0}}, {{0, 0}, {1.5f, 0}}},
        {"ScreenRing",
         centred({{"_ratio", 0.4f}, {"_thickness", 0.1f}}),
         {{3.9f, 0}, {0, -3.9f}},
         {{0, 0}, {2.5f, 0}, {4.8f, 0}}},
        {"RoundReveal",
         centred({{"_ratio", 1}, {"_radius", 2}, {"_transitionLength", 1}}),
         {{0, 0}, {1.8f, 0}},
         {{3.2f, 0}, {4, 4}}},
        {"RoundReveal", centred({{"_ratio", 1}, {"_radius", 0}, {"_transitionLength", 1}}), {}, {{0, 0}}},
        {"RadialFill",
         Floats({{"_startOffset", -120}, {"_endOffset", 120}, {"_ratio", 0.5f}}),
         {{-3, 0}, {-1, 4}},
         {{3, 0}, {0, -3}}},
        {"RadialFill",
         Floats({{"_startOffset", -180}, {"_endOffset", 180}, {"_ratio", 1}}),
         {{-3, 0}, {3, 0}, {0.1f, -3}, {-0.1f, -3}},
         {}},
        {"Velmar/JapaneseSun",
         [](Material& m) {
             // With all three colours alike, only the shape of the rays decides what is bright.
             for (const char* color : {"_InnerColor", "_MiddleColor", "_OuterColor"}) m.SetColor(color, Color());
             m.SetVector("_Dimensions", Color(-0.5f, -0.5f, 1, 1));
             m.SetInteger("_Splits", 4);  // rays up, down, left and right when turned by an eighth
             m.SetFloat("_RayThickness", 0.5f);
             m.SetFloat("_Rotation", 45);
             // The pixel at (4.9, 0.8) has its middle at (4.95, 0.75), a little over 5 units out
             // but still inside the square, so only the round clipping darkens it.
             m.SetInteger("_CircularClipping", 1);
         },
         {{3, 0}, {0, 3}, {-3, 0}, {0, -3}},
         {{2, 2}, {-2, -2}, {4.9f, 0.8f}}},
    };
    Stage stage;
    for (const auto& [shader, set, bright, dark] : cases) {
        SCOPED_TRACE(testing::Message() << shader << ", case " << &shader - &cases[0].shader);
        // On white a shine would not show.
        SpriteRenderer* const sprite =
            stage.Add("Square", {}, {10, 10}, std::string_view(shader) == "Shine" ? Color(0.4f, 0.4f, 0.4f) : Color());
        sprite->OwnMaterial().SetShader(shader);
        set(sprite->OwnMaterial());
        stage.Shoot();
        // Grey of 0.4 counts as dark, so Shine has to lift its sprite above 0.43 to pass. The gap
        // between the two limits keeps a value near the border from passing as either.
        for (Vec2 place : bright) EXPECT_GT(stage.BrightnessAt(place), 0.43f) << place.x << ", " << place.y;
        for (Vec2 place : dark) EXPECT_LT(stage.BrightnessAt(place), 0.41f) << place.x << ", " << place.y;
        // The next case draws in the same place, where a sprite left behind would mix into its
        // picture.
        DestroyNow(sprite->Object());
    }
    EXPECT_TRUE(stage.engine->Log().empty()) << stage.engine->Log()[0];
}

// Their values travel in the vertices, so all of these are one draw call.
TEST(Shaders, TintGreyAndCoverSprites) {
    struct Case {
        const char* shader;
        Change set;
        const char* onRed;
        const char* onWhite;
    };
    // Pure red has a luminance of about 0.299, and 0.299 * 255 is 76, or 4C in hexadecimal.
    const Case cases[] = {
        {"Sprite", [](Material& m) { m.SetColor("_Color", Color(1, 1, 0)); }, "red", "yellow"},
        {"Grayscale", [](Material&) {}, "#4C4C4C", "white"},
        {"BlackOverlay", [](Material& m) { m.SetColor("_Color", Color(0, 0, 0, 1)); }, "black", "black"},
        {"ColorBlend",
         [](Material& m) {
             m.SetColor("_TintColor", Color(0, 1, 0));
             m.SetFloat("_Opacity", 1);
         },
         "#009800", "white"},
        {"ColorBlend",
         [](Material& m) {
             m.SetColor("_TintColor", Color(0, 1, 0));
             m.SetFloat("_Opacity", 0);
         },
         "red", "white"},
    };
    Stage stage;
    for (size_t i = 0; i < std::size(cases); ++i) {
        // The middles lie at -6, -3, 0, 3 and 6. With a width of 2, one unit stays free between
        // neighbours.
        SpriteRenderer* const sprite = stage.Add("Quarters", {float(i) * 3 - 6, 0}, {2, 2});
        sprite->OwnMaterial().SetShader(cases[i].shader);
        cases[i].set(sprite->OwnMaterial());
    }
    stage.Shoot();
    for (size_t i = 0; i < std::size(cases); ++i) {
        // Half a unit left of and above the middle is the red quarter, right of and below it the
        // white one. Named colours allow a small deviation, while a "#" value has to match
        // exactly.
        EXPECT_EQ(stage.At({float(i) * 3 - 6.5f, 0.5f}), cases[i].onRed) << cases[i].shader << " " << i;
        EXPECT_EQ(stage.At({float(i) * 3 - 5.5f, -0.5f}), cases[i].onWhite) << cases[i].shader << " " << i;
    }
    EXPECT_LE(LastFrameCounts().drawCalls, 2);
}
