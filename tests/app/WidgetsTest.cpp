#include "app/OpenScene.h"
#include "app/time/TimeService.h"
#include "app/ui/widgets/CountdownLabel.h"
#include "app/ui/widgets/NumberLabel.h"
#include "app/ui/widgets/ProgressBar.h"
#include "app/ui/widgets/StateLayout.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

namespace {

class Widgets : public OpenScene {
protected:
    Widgets() {
        ScopeManager::ApplicationScope()->CreateSceneObject("Time")->AddComponent<TimeService>()->Initialize();
    }

    template <class T> static T& Make(const std::string& name) {
        return *Instantiate(LoadTemplate<SceneObject>("UI/Shared/" + name))->GetComponentBelow<T>();
    }
    static std::string TextOf(const Component& label) { return label.GetComponent<Text>()->GetText(); }
};

}  // namespace

TEST_F(Widgets, ACountdownFinishesOnceAndEndsWithItsObject) {
    auto& label = Make<CountdownLabel>("Countdown");
    int64_t left = 3700;
    int finished = 0, asked = 0;
    label.Run(
        [&] {
            ++asked;
            return left;
        },
        [&] { ++finished; });
    EXPECT_EQ(TextOf(label), "1h 1m");
    label.Style = CountdownStyle::Clock;
    for (const auto& [seconds, text] :
         {std::pair{3600, "01:00:00"}, {3599, "59:59"}, {0, "Finished"}, {-1, "Finished"}}) {
        left = seconds;
        engine.StepSeconds(1.1f);
        EXPECT_EQ(TextOf(label), text);
    }
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(label.Clock->IsActive());  // a word stands alone
    EXPECT_EQ(label.Object()->LocalPosition().x, 0);
    label.ShowTime(60);
    EXPECT_TRUE(label.Clock->IsActive());
    EXPECT_GT(label.Object()->LocalPosition().x, 0);

    Destroy(label.Object());
    asked = 0;
    engine.StepUneven(1);  // a second passes before the object's memory is freed
    EXPECT_EQ(asked, 0);
}

TEST_F(Widgets, SettingANumberStopsItsCounting) {
    auto& label = Make<NumberLabel>("Number");
    label.Pattern = "x{0}";
    label.Set(100);
    label.CountTo(200, 1);
    engine.StepSeconds(0.3f);
    EXPECT_TRUE(label.Value() > 100 && label.Value() < 200);
    label.Set(7);
    engine.StepSeconds(1);
    EXPECT_EQ(TextOf(label), "x7");
}

TEST_F(Widgets, AProgressBarStaysInItsTrough) {
    auto& bar = Make<ProgressBar>("ProgressBar");
    const Rect trough = bar.Trough->Bounds();
    for (const int target : {10, 0}) {
        bar.Set(0, target);
        EXPECT_FALSE(bar.Fill->IsEnabled());
    }
    bar.Set(1, 1000);
    EXPECT_TRUE(bar.Fill->IsEnabled());
    EXPECT_GE(bar.Fill->Size().x, bar.Fill->Size().y);
    const float left = bar.Fill->Bounds().min.x;
    EXPECT_GT(left, trough.min.x);

    bar.AnimateTo(500, 0.5f);
    engine.StepSeconds(0.6f);
    EXPECT_EQ(bar.Label->GetText(), "500/1000");
    EXPECT_NEAR(bar.Fill->Bounds().max.x, trough.Center().x, 0.001f);
    bar.Set(1500, 1000);
    EXPECT_NEAR(bar.Fill->Bounds().min.x, left, 0.001f);
    EXPECT_NEAR(bar.Fill->Bounds().max.x, -left, 0.001f);
}

TEST_F(Widgets, ATemplateAdaptsToTheScreenShape) {
    for (const auto& [ratio, y] :
         {std::pair{AspectRatio::Ratio3x4, -0.8f}, {AspectRatio::Ratio9x16, -1.05f}, {AspectRatio::Ratio9x21, 0.0f}}) {
        CameraService::Instance().Ratio = ratio;
        const SceneObject* const body = Instantiate(LoadTemplate<SceneObject>("UI/LevelEnd/LevelQuitBody"));
        EXPECT_EQ(body->LocalPosition().y, y);
    }
}

TEST_F(Widgets, BackdropsReachTheEdgesOfTheTallestScreen) {
    constexpr float edge = CameraService::ColumnSizeToShow * 18 / 7 / 2;
    CameraService::Instance().ScreenHeight = 2 * edge;
    CameraService::Instance().Ratio = AspectRatio::Ratio9x21;
    for (const auto& [path, upper, lower] :
         {std::tuple{"RescueLevel/RescueLevelWaterContainer", "Sky", "Earth"},
          {"RescueLevel/RescueLevelLavaContainer", "Backdrop", "Backdrop"},
          {"UI/DuckRace/DuckRaceInfoDialog/DuckRaceInfoDialog", "Body/Shore", "Body/Deck"}}) {
        const SceneObject* const scene = Instantiate(LoadTemplate<SceneObject>(path));
        EXPECT_GE(scene->Find(upper)->GetComponent<SpriteRenderer>()->Bounds().max.y, edge - 0.001f) << path;
        EXPECT_LE(scene->Find(lower)->GetComponent<SpriteRenderer>()->Bounds().min.y, 0.001f - edge) << path;
    }
}

TEST_F(Widgets, AStateCountsFromTheTemplatesPlace) {
    const SceneObject* const body = Instantiate(LoadTemplate<SceneObject>("UI/LevelEnd/LevelRetryBody"));
    const SceneObject* const line = body->Find("LivesLine/Left");
    const auto place = [&] { return std::pair{line->LocalPosition().x, line->GetComponent<Text>()->FontSize()}; };
    const auto limited = place();
    StateLayout::Show(*body, "UnlimitedHours");
    const auto hours = place();
    EXPECT_LT(hours, limited);
    StateLayout::Show(*body, "UnlimitedMinutes");
    StateLayout::Show(*body, "UnlimitedHours");
    EXPECT_EQ(place(), hours);
    StateLayout::Show(*body, "Unknown");
    EXPECT_EQ(place(), hours);
    StateLayout::Show(*body, "Limited");
    EXPECT_EQ(place(), limited);
}

TEST_F(Widgets, HandlersEndWithTheirComponent) {
    Event<int> event;
    int sum = 0;
    Component& owner = Make<NumberLabel>("Number");
    owner.Listen(event, [&](int amount) { sum += amount; });
    const std::function<void(int)> reply = owner.WhileAlive([&](int amount) { sum += amount; });
    event.Raise(1);
    reply(10);
    Destroy(owner.Object());
    event.Raise(100);
    engine.Step();
    reply(1000);
    EXPECT_EQ(sum, 11);
    EXPECT_FALSE(event.HasHandlers());
}
