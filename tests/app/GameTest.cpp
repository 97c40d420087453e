#include "app/ReadLog.h"
#include "app/flow/FlowTaskService.h"
#include "app/input/InputManager.h"
#include "app/scene/FocusService.h"
#include "app/scene/SceneManager.h"
#include "board/loading/LevelDataService.h"
#include "data/stores/GeneralDao.h"
#include "engine/core/World.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"
#include "game/GameServices.h"
#include "game/StudioGame.h"
#include "home/CharacterAnimationControllerMainScene.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/flow/BaseMainSceneFlowTask.h"
#include "home/pages/Pages.h"
#include "home/prompts/ForcedUpdateUtils.h"

namespace {

using SceneEnum = SceneManager::SceneEnum;

/// The whole game.
class RunningGame : public testing::Test {
protected:
    SceneManager& Scenes() { return SceneManager::Instance(); }
    bool IsOpen(SceneEnum scene) {
        return SceneManager::Find() && Scenes().ActiveSceneEnum == scene && !Scenes().SceneChangeInProgress();
    }
    bool WaitFor(SceneEnum scene) {
        return engine.StepUntil([&] { return IsOpen(scene); });
    }

    StudioGame game{-1};  // home, though the player is new
    TestEngine engine{{.game = &game}};
};

/// Counts that would reveal a leak.
struct Traces {
    int objects = World::Get().ObjectCount(), components = World::Get().ComponentCount();
    int tweens = ActiveTweenCount(), routines = ActiveRoutineCount(), handlers = detail::HandlerBase::Count;
    bool operator==(const Traces&) const = default;
    friend void PrintTo(const Traces& t, std::ostream* out) {
        *out << t.objects << " objects, " << t.components << " components, " << t.tweens << " tweens, " << t.routines
             << " routines, " << t.handlers << " handlers";
    }
};

}  // namespace

TEST_F(RunningGame, StartsInOrderBehindTheLoadingScreen) {
    engine.Step();
    ASSERT_TRUE(engine.StepUntil([&] { return Scenes().SceneChangeInProgress(); }));  // after the consent notice
    const double start = Time::Real();
    Scenes().OpenMainScene();  // the first scene change can't be interrupted
    EXPECT_EQ(ReadLog("can not be interrupted!").size(), 1u);
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    EXPECT_NEAR(Time::Real() - start, SceneManager::MinFakeWaitTime + 0.3, 0.1);
    EXPECT_TRUE(Scenes().ActiveScene->IsInitialized());

    std::vector<std::string> expected{"Screen resolution: 1080x1920", "Previous game version: 0.0.0",
                                      "Current game version: ", "Streaming assets path: "};
    for (const GameServices::Step& step : GameServices::Steps()) expected.push_back(step.name);
    expected.insert(expected.end(), {"--- MainSceneScope created! ---", "Consuming flow task lane MainScene.",
                                     "MainScene scene load completed"});
    size_t found = 0;
    for (const std::string& line : ReadLog())
        if (found < expected.size() && line.find(expected[found]) != std::string::npos) ++found;
    EXPECT_EQ(found, expected.size()) << "missing: " << expected[std::min(found, expected.size() - 1)];
    EXPECT_EQ(ReadLog("Error |"), std::vector<std::string>());
    EXPECT_EQ(engine.Log(), std::vector<std::string>());
}

TEST(FirstStart, OpensLevelOne) {
    StudioGame game;
    TestEngine engine({.game = &game});
    ASSERT_TRUE(engine.StepUntil(
        [] { return SceneManager::Find() && SceneManager::Instance().ActiveSceneEnum == SceneEnum::GamePlayScene; }));
    EXPECT_EQ(LevelDataService::Instance().LevelNo, 1);
    EXPECT_EQ(ReadLog("Error |"), std::vector<std::string>());
}

TEST_F(RunningGame, GoesOnWhenAServiceFails) {
    engine.Step();
    static int done = 0;
    done = 0;
    constexpr GameServices::Step steps[] = {
        {"One", [] { ++done; }}, {"Two", [] { throw std::runtime_error("no luck"); }}, {"Three", [] { ++done; }}};
    GameServices::SetUp(steps);
    EXPECT_EQ(done, 2);
    EXPECT_EQ(ReadLog("no luck"), std::vector<std::string>{"Error | Service: Two failed: no luck"});
}

TEST_F(RunningGame, LeavesNothingBehindWhenScenesChange) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    const auto visitLevel = [&] {
        ASSERT_TRUE(LevelDataService::Instance().SetSelectedLevel(1, LevelType::Main));
        Scenes().OpenGameplayScene();
        EXPECT_TRUE(IsFrameFrozen() && ScopeManager::MainSceneScope());  // the old scene is drawn once more
        engine.Step();
        EXPECT_TRUE(IsFrameFrozen() && !ScopeManager::MainSceneScope());
        ASSERT_TRUE(WaitFor(SceneEnum::GamePlayScene));
        EXPECT_FALSE(IsFrameFrozen());
        EXPECT_TRUE(ScopeManager::IsLevelSessionExists());
        engine.StepSeconds(1);
        Scenes().OpenMainScene();
        ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
        engine.StepSeconds(3);  // home tasks have run
    };
    visitLevel();  // the first visit creates the long-lived services and pools
    const Traces before;
    visitLevel();
    EXPECT_EQ(Traces(), before);
    EXPECT_EQ(engine.Log(), std::vector<std::string>());
}

TEST_F(RunningGame, TakesTheLatestOfTwoSceneChanges) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    int created = 0;
    const auto counting = Scenes().OnSceneScopeCreated.Subscribe([&] { ++created; });
    Scenes().OpenMainScene();
    engine.Step();
    Scenes().OpenMainScene();
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    EXPECT_EQ(created, 1);
    EXPECT_EQ(ScopeManager::GetActiveScopeEnums().back() == ServiceScopeEnum::MainSceneScope,
              false);  // data scopes come after it
    EXPECT_EQ(ReadLog("canceling previous scene change").size(), 1u);
}

TEST_F(RunningGame, PausesResumesAndQuits) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    FocusService& focus = FocusService::Instance();
    std::string heard;
    const auto listening = focus.OnFocusChanged.Subscribe([&](bool isFocused) { heard += isFocused ? "in " : "out "; });
    for (bool isPaused : {false, true, true, false, false}) engine.Pause(isPaused);
    EXPECT_EQ(heard, "out in ");
    EXPECT_EQ(focus.FocusCounter, 2);

    const std::string log = Files::PersistentFolder() + "/logs/tessar.log";
    World::Get().Shutdown();
    const std::string text = Files::Read(log).value_or("");
    const size_t quit = text.find("Quit from game.");
    ASSERT_NE(quit, std::string::npos);
    EXPECT_NE(text.find("--- MainSceneScope destroyed! ---", quit), std::string::npos);
    EXPECT_TRUE(text.ends_with("--- ApplicationScope destroyed! ---\n"));
    EXPECT_TRUE(ScopeManager::GetActiveScopeEnums().empty());
}

// ---- the home lane ----

namespace {

class HomeTask final : public BaseMainSceneFlowTask {
public:
    HomeTask(MainSceneFlowTaskOrder order, int& runs) : BaseMainSceneFlowTask(order), _runs(runs) {}
    Routine Run() override {
        ++_runs;
        co_return;
    }

private:
    int& _runs;
};

}  // namespace

TEST_F(RunningGame, HoldsHomeTasksUntilTheEpisodePageIsFree) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    int runs = 0;
    MainSceneStateService& home = MainSceneStateService::Instance();
    Pages& pages = *MainSceneUI::Instance().Pages;

    home.LogicLock.Increase();
    std::make_shared<HomeTask>(MainSceneFlowTaskOrder::CoinCollect, runs)
        ->Register(FlowTaskLaneType::LevelSessionStart, {});  // always goes to the home lane
    engine.StepSeconds(2);
    pages.CurrentPageIndex = Pages::ShopPageIndex;
    home.LogicLock.Decrease();
    engine.StepSeconds(2);
    EXPECT_FALSE(home.PageLock.IsLocked());
    pages.CurrentPageIndex = Pages::EpisodePageIndex;
    engine.StepSeconds(0.5f);
    EXPECT_TRUE(home.PageLock.IsLocked());
    EXPECT_EQ(runs, 0);
    engine.StepSeconds(0.6f);
    EXPECT_EQ(runs, 1);
    EXPECT_FALSE(home.PageLock.IsLocked());

    // Registered on another page: its start waits for the way back.
    pages.CurrentPageIndex = Pages::ShopPageIndex;
    std::make_shared<HomeTask>(MainSceneFlowTaskOrder::ReviewPopup, runs)->Register();
    EXPECT_TRUE(FlowTaskService::Instance().Contains(FlowTaskLaneType::MainScene,
                                                     int(MainSceneFlowTaskOrder::OnLaneStartedCall), {.active = true}));
    pages.CurrentPageIndex = Pages::EpisodePageIndex;
    engine.StepSeconds(1.1f);
    EXPECT_EQ(runs, 2);
}

TEST_F(RunningGame, BlocksButtonsForAMomentAfterTheStart) {
    ASSERT_TRUE(
        engine.StepUntil([&] { return SceneManager::Find() && Scenes().ActiveSceneEnum == SceneEnum::MainScene; }));
    const InputManager& input = *Scenes().ActiveScene->GetInputManager();
    engine.Step();
    EXPECT_TRUE(input.CheckInputIsLocked());
    engine.StepSeconds(0.6f);
    EXPECT_FALSE(input.CheckInputIsLocked());
}

TEST_F(RunningGame, DemandsAnUpdateOnlyForAReadableVersion) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    struct Case {
        const char* version;
        bool isRequired;
    };
    for (const auto& [version, isRequired] :
         {Case{"99.0.0", true}, {"a.b.c", true}, {"1.2", true}, {"1.2.3.4", true}, {"0.0.1", false}}) {
        ForcedUpdateUtils::UpdateForcedUpdateVersion(version);  // an invalid version changes nothing
        EXPECT_EQ(ForcedUpdateUtils::IsForcedUpdateRequired(), isRequired) << version;
    }
    GeneralDao::Instance().SetForcedUpdateVersion("a.b.c");
    EXPECT_FALSE(ForcedUpdateUtils::IsForcedUpdateRequired());

    ForcedUpdateUtils::UpdateForcedUpdateVersion("99.0.0");
    Scenes().OpenMainScene();
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    EXPECT_FALSE(Scenes().ActiveScene->IsInitialized());
}

TEST_F(RunningGame, CoversTheScreenWhileThePlayerWaits) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    auto& waiting = WaitingCharacterAnimationService::Instance();
    const auto renderers = waiting.Object()->GetComponentsBelow<SpriteRenderer>(Inactive::Include);
    std::vector<int> authored;
    for (const SpriteRenderer* renderer : renderers) authored.push_back(renderer->Order());
    const int tweens = ActiveTweenCount();
    for (int offset : {100, 100, 40}) {
        waiting.Show(true, offset);
        EXPECT_EQ(ActiveTweenCount(), tweens + 1);
        for (size_t i = 0; i < renderers.size(); ++i) EXPECT_EQ(renderers[i]->Order(), authored[i] + offset);
    }
    waiting.Show(false, 0);
    EXPECT_EQ(ActiveTweenCount(), tweens);
    EXPECT_FALSE(waiting.IsPlaying());
}

TEST_F(RunningGame, WhoeverWaitsWithThePlayerSettlesFirst) {
    ASSERT_TRUE(WaitFor(SceneEnum::MainScene));
    auto& waiting = WaitingCharacterAnimationService::Instance();
    const Animator& animator = *waiting.AnimationController->GetComponent<Animator>();
    for (int times = 0; times < 2; ++times) {
        waiting.Show(true, 0);
        for (const auto& [seconds, state] : {std::pair{0.5f, "IdleStart"}, {1.0f, "IdleLoop"}, {5.0f, "IdleLoop"}}) {
            engine.StepSeconds(seconds);
            EXPECT_TRUE(animator.Current().Is(state)) << seconds;
        }
        waiting.Show(false, 0);
        engine.Step();
    }
}
