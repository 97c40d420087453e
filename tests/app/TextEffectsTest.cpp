#include "app/ui/text/BitmapNumberDisplay.h"
#include "app/ui/text/FadingAndFloatingText.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "app/ui/text/TextCurve.h"
#include "app/ui/text/TextFitHelper.h"
#include "app/ui/text/TextSizeUtil.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"
#include "engine/text/Text.h"

class TextEffects : public testing::Test {
protected:
    Text* MakeText(const std::string& words) {
        auto* const text = CreateObject("Text")->AddComponent<Text>();
        text->SetText(words);
        return text;
    }
    static int VisibleLetters(Text& text) {
        return int(std::ranges::count_if(text.Characters(), [](const auto& c) { return c.colors[0].a > 0; }));
    }

    TestEngine engine;
};

TEST_F(TextEffects, TypeLetterByLetter) {
    Text* const text = MakeText("Roll!");
    auto* const typing = text->Object()->AddComponent<TeleTypeTextAnimation>();
    typing->ScaleCurve = Curve::Linear(0, 0, 0.2f, 1);
    engine.Step();
    EXPECT_EQ(VisibleLetters(*text), 0);
    const RoutineHandle routine = typing->StartRoutine(typing->Animate());
    for (int letters = 1; letters <= 5; ++letters) {
        EXPECT_EQ(VisibleLetters(*text), letters);
        engine.Step(2);
    }
    const float width = text->Characters()[4].vertices[2].x - text->Characters()[4].vertices[0].x;
    engine.StepSeconds(0.3f);
    EXPECT_FALSE(routine.IsRunning());
    EXPECT_GT(text->Characters()[4].vertices[2].x - text->Characters()[4].vertices[0].x, width);  // it has grown

    const RoutineHandle cut = typing->StartRoutine(typing->Animate());
    text->SetText("Cut");
    engine.Step(2);
    EXPECT_FALSE(cut.IsRunning());
    EXPECT_EQ(VisibleLetters(*text), 3);
}

TEST_F(TextEffects, BendALine) {
    Text* const text = MakeText("o-o-o-o-o");
    const auto straight = text->Characters();
    auto* const bend = text->Object()->AddComponent<TextCurve>();
    bend->VertexCurve = Curve::Linear(0, 0, 1, 1);
    bend->CurveScale = text->RenderedBounds().Width();  // 45 degrees
    for (int times = 0; times < 2; ++times) {           // bending again starts from the straight line
        bend->UpdateTextCurve();
        const auto& bent = text->Characters();
        EXPECT_NEAR(bent[4].vertices[0].y - straight[4].vertices[0].y, bend->CurveScale * 0.5f, 0.2f);
        const Vec2 foot = bent[4].vertices[3] - bent[4].vertices[0];
        EXPECT_NEAR(foot.x, foot.y, 0.01f);
        EXPECT_GT(foot.x, 0);
    }
}

TEST_F(TextEffects, TruncateNamesToFit) {
    Text* const text = MakeText("");
    text->SetText("Öst.");
    const float room = text->PreferredWidth() + 0.001f;
    struct Case {
        const char* name;
        float width;
        const char* shown;
    };
    for (const auto& [name, width, shown] : {Case{"Österreich", room, "Öst."},
                                             {"Österreich", 99, "Österreich"},
                                             {"Österreich", 0, "."},
                                             {"Ös", room, "Ös"}}) {
        text->SetSize({width, 1});
        TextFitHelper::FitTextToWidth(*text, name);
        EXPECT_EQ(text->GetText(), shown);
    }

    Text *const upper = MakeText("x"), *const lower = MakeText("x");
    lower->Object()->SetLocalY(-2);
    Text* const both[] = {upper, lower};
    EXPECT_NEAR(TextSizeUtil::GetTotalHeight(both), 2 + TextSizeUtil::GetHeight(*upper), 0.0001f);
}

TEST_F(TextEffects, FloatAndFade) {
    Text* const text = MakeText("Full!");
    text->Object()->SetActive(false);
    auto* const floating = text->Object()->AddComponent<FadingAndFloatingText>();
    floating->Text = text;
    floating->SetPosition({1, 2, 0});
    text->Object()->SetActive(true);
    engine.StepSeconds(2.2f);
    EXPECT_EQ(text->Object()->LocalPosition(), Vec3(1, 3, 0));
    EXPECT_FLOAT_EQ(text->Alpha(), 1);
    engine.StepSeconds(0.9f);
    EXPECT_FALSE(text->Object()->IsActive());
    floating->DoAnimation(2, 1, false);
    engine.StepSeconds(0.5f);
    floating->KillAnimation();
    EXPECT_FALSE(text->Object()->IsActive());
}

TEST_F(TextEffects, ShowNumbersWithSprites) {
    auto* const display = CreateObject("Number")->AddComponent<BitmapNumberDisplay>();
    display->Sprites.resize(10);
    for (int i = 0; i < 4; ++i)
        display->SpriteRenderers.emplace_back(CreateObject("Digit", display->Object())->AddComponent<SpriteRenderer>());
    struct Case {
        int number;
        std::array<int, 4> digits;
        float unitsX;
    };
    for (const auto& [number, digits, unitsX] : {Case{7, {7, -1, -1, -1}, -0.3f},
                                                 {123, {3, 2, 1, -1}, -0.1f},
                                                 {5, {5, -1, -1, -1}, -0.3f},
                                                 {1234, {4, 3, 2, 1}, 0},
                                                 {0, {0, -1, -1, -1}, -0.3f},
                                                 {12345, {5, 4, 3, 2}, 0},
                                                 {-3, {-1, -1, -1, -1}, 0}}) {
        SCOPED_TRACE(number);
        display->Show(number);
        EXPECT_EQ(display->digits, digits);
        for (size_t i = 0; i < 4; ++i) {
            const SpriteRenderer& digit = *display->SpriteRenderers[i];
            EXPECT_EQ(digit.IsEnabled(), digits[i] >= 0);
            if (digits[i] >= 0) EXPECT_NEAR(digit.Object()->LocalPosition().x, unitsX - 0.17f * float(i), 0.0001f);
        }
    }
}
