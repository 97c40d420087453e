#include "engine/render/Material.h"
#include "engine/render/Stage.h"

// Each sprite is four units large, in a place of its own; looked at in the middle of its quarters.
TEST(Sprites, AreDrawnAsAuthored) {
    struct Case {
        const char* what;
        const char* sprite;
        bool flipX, flipY;
        const char* colors[4];
    };  // upper left, upper right, lower left, lower right
    const Case cases[] = {
        {"plain", "Quarters", false, false, {"red", "green", "blue", "white"}},
        {"flipped in x", "Quarters", true, false, {"green", "red", "white", "blue"}},
        {"flipped in y", "Quarters", false, true, {"blue", "white", "red", "green"}},
        {"cut off in the atlas", "Trimmed", false, false, {"black", "green", "black", "white"}},
        {"cut off and flipped", "Trimmed", true, false, {"green", "black", "white", "black"}},
    };
    Stage stage;
    const Vec2 places[] = {{-5, 5}, {0, 5}, {5, 5}, {-5, 0}, {0, 0}};
    for (size_t i = 0; i < std::size(cases); ++i) {
        SpriteRenderer* const sprite = stage.Add(cases[i].sprite, places[i], {4, 4});
        sprite->SetFlipX(cases[i].flipX);
        sprite->SetFlipY(cases[i].flipY);
        EXPECT_EQ(sprite->Bounds(), (Rect{places[i] - Vec2(2, 2), places[i] + Vec2(2, 2)}));
    }
    stage.Shoot();
    for (size_t i = 0; i < std::size(cases); ++i)
        for (int quarter = 0; quarter < 4; ++quarter)
            EXPECT_EQ(stage.At(places[i] + Vec2(quarter % 2 ? 1 : -1, quarter < 2 ? 1 : -1)), cases[i].colors[quarter])
                << cases[i].what << ", quarter " << quarter;
}

// The sprite is one unit with a red border of a quarter.
TEST(Sprites, KeepTheirBordersWhenSlicedAndRepeatWhenTiled) {
    Stage stage;
    const auto add = [&](const char* name, Vec2 at, DrawMode mode, Vec2 size) {
        SpriteRenderer* const sprite = stage.Add(name, at);
        sprite->SetDrawMode(mode);
        sprite->SetSize(size);
        return sprite;
    };
    EXPECT_EQ(add("Framed", {0, 5}, DrawMode::Sliced, {8, 3})->Bounds(), (Rect{{-4, 3.5f}, {4, 6.5f}}));
    add("Quarters", {0, 0}, DrawMode::Tiled, {2.5f, 1});  // two and a half times, from the left
    add("Quarters", {0, -4}, DrawMode::Sliced, {4, 1});   // without borders it is stretched
    add("Framed", {5, 0}, DrawMode::Sliced, {0.2f, 1});   // narrower than its borders: they share the place
    stage.Shoot();
    const std::pair<Vec2, const char*> expected[] = {
        {{-3.85f, 5}, "red"},  {{-3, 5}, "white"},       {{3, 5}, "white"},    {{3.85f, 5}, "red"},
        {{0, 6.35f}, "red"},   {{4.15f, 5}, "black"},    {{-1, 0.25f}, "red"}, {{-0.5f, 0.25f}, "green"},
        {{0, 0.25f}, "red"},   {{0.5f, 0.25f}, "green"}, {{1, 0.25f}, "red"},  {{1.35f, 0.25f}, "black"},
        {{-1, -3.75f}, "red"}, {{1, -3.75f}, "green"},   {{5, 0}, "red"},      {{5.25f, 0}, "black"}};
    for (const auto& [place, color] : expected) EXPECT_EQ(stage.At(place), color) << place.x << ", " << place.y;
}

// It covers a single pixel, whose middle is white. Three quarters of the picture are red.
TEST(Sprites, DrawnVerySmallShowMoreThanTheirMiddle) {
    Stage stage;
    stage.Add("Framed", {0.05f, 0.05f}, {0.1f, 0.1f});
    stage.Shoot();
    EXPECT_EQ(stage.At({0.05f, 0.05f}), "red");
}

// Its last column of pixels lies on the edge, and the red frame follows on the page.
TEST(Sprites, DrawnSmallDoNotShowTheirNeighbour) {
    Stage stage;
    stage.Add("Quarters", {0.16f, 0.2f}, {0.4f, 0.4f});
    stage.Shoot();
    EXPECT_EQ(stage.At({0.35f, 0.35f}), "green");
    EXPECT_EQ(stage.At({0.35f, 0.05f}), "white");
}

TEST(Sprites, OfSeveralPagesAndTintsShareADrawCall) {
    Stage stage;
    const char* const names[] = {"Square", "Quarters", "Framed"};
    for (int i = 0; i < 30; ++i)
        stage.Add(names[i % 3], {float(i % 10) - 5, float(i / 10)}, {1, 1}, Color(1, 1, float(i % 5) / 5));
    stage.Add("Square", {100, 0});  // nobody sees it
    stage.Shoot();
    EXPECT_EQ(LastFrameCounts().quads, 30);
    EXPECT_EQ(LastFrameCounts().drawCalls, 1);
    // Alternating masked and plain sprites can't share a draw call.
    for (SpriteRenderer* sprite : {stage.Add("Square", {}), stage.Add("Square", {1, 0}), stage.Add("Square", {2, 0})})
        sprite->SetOrder(int(sprite->Object()->Position().x));
    stage.Add("Square", {1, 0})->SetMaskInteraction(MaskInteraction::Outside);
    stage.AddMask({5, 5}, {1, 1});
    stage.Shoot();
    EXPECT_GT(LastFrameCounts().drawCalls, 2);
}

// Pages of the atlas share a texture; later ones take the places of those that left, or a texture of their own.
TEST(Sprites, KeepTheirPictureWhileOthersAreUnloaded) {
    Stage stage;
    SpriteRenderer* const square = stage.Add("Square", {-2, 0});
    stage.Add("Quarters", {2, 0}, {2, 2});
    stage.Shoot();
    Destroy(square->Object());
    stage.Shoot();
    UnloadUnused();
    stage.Shoot();
    EXPECT_EQ(stage.At({1.5f, 0.5f}), "red");
    EXPECT_EQ(stage.At({2.5f, 0.5f}), "green");
    stage.Add("Square", {-2, 0});
    stage.Shoot();
    EXPECT_EQ(stage.At({-2, 0}), "white");
    EXPECT_EQ(stage.At({1.5f, 0.5f}), "red");
}

TEST(Sprites, ReloadAfterTheirTextureWasUnloaded) {
    Stage stage;
    SpriteRenderer* const quarters = stage.Add("Quarters", {2, 0}, {2, 2});
    stage.Add("Square", {-2, 0});
    stage.Shoot();
    quarters->SetEnabled(false);
    ForgetUnseenPictures();
    for (int i = 0; i < 40; ++i) stage.Shoot();
    EXPECT_EQ(stage.At({-2, 0}), "white");
    quarters->SetEnabled(true);
    stage.Shoot();
    EXPECT_EQ(stage.At({1.5f, 0.5f}), "red");
    EXPECT_EQ(stage.At({2.5f, 0.5f}), "green");
    EXPECT_EQ(stage.At({-2, 0}), "white");
}

// A copy of a renderer with a material of its own gets one too: tinting one must not tint the other.
TEST(Materials, AreNotSharedWithClonedRenderers) {
    Stage stage;
    SpriteRenderer* const original = stage.Add("Square", {-2, 0});
    original->OwnMaterial().SetColor("_Color", Color(1, 0, 0));
    SceneObject* const copy = Instantiate(original->Object());
    copy->SetLocalPosition(Vec2(2, 0));
    original->OwnMaterial().SetColor("_Color", Color(0, 0, 1));
    stage.Shoot();
    EXPECT_EQ(stage.At({-2, 0}), "blue");
    EXPECT_EQ(stage.At({2, 0}), "red");
}

// A renderer that throws must not stop the others or leave half of its vertices.
namespace {
class FaultyRenderer : public SpriteRenderer {
public:
    static void Describe(Description<FaultyRenderer>& d) { d.Base<SpriteRenderer>(); }

protected:
    void Draw(DrawList& list) override {
        SpriteRenderer::Draw(list);
        throw std::runtime_error("no picture");
    }
};
REGISTER_COMPONENT(FaultyRenderer);
}  // namespace

TEST(Renderers, ThatFailAreLeftOut) {
    Stage stage;
    auto* const faulty = CreateObject("Faulty")->AddComponent<FaultyRenderer>();
    faulty->SetSprite(Load<Sprite>("Sprites/Square"));
    stage.Add("Square", {2, 0}, {1, 1}, Color(0, 1, 0));
    stage.Shoot();
    EXPECT_EQ(stage.At({}), "black");
    EXPECT_EQ(stage.At({2, 0}), "green");
    ASSERT_FALSE(stage.engine->Log().empty());
    EXPECT_NE(stage.engine->Log()[0].find("no picture"), std::string::npos);
}
