#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/PrelevelBoosterSelectedFlowTask.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "data/inventory/InventoryType.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "game/Buttons.h"
#include "game/WholeGame.h"
#include "home/prompts/GameQuitDialog.h"
#include "items/ItemBase.h"
#include "items/effects/ShakeAnimation.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/quit/LevelQuitDialog.h"
#include "level/ui/bottom/InGameBoosterButton.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "level/ui/bottom/SettingsMenuController.h"
#include "level/ui/top/CollectDisplay.h"
#include "level/ui/top/GoalDisplay.h"
#include "protocol/level/GoalData.pb.h"

namespace {

class Panels : public WholeGame {
protected:
    static GamePlaySceneUI& Interface() { return GamePlaySceneUI::Instance(); }
    static AbstractTopPanelController& Top() { return *Interface().TopPanelController; }
    static AbstractBottomPanelController& Bottom() { return *Interface().BottomPanelController; }
    void OpenSettings() {
        Tap(*Interface().SettingsMenu()->SettingsButton);
        engine->StepSeconds(0.6f);
    }

    /// Returns the layer and order of every renderer in the panels.
    static std::vector<std::pair<int, int>> Sortings() {
        std::vector<std::pair<int, int>> sortings;
        for (SceneObject* const panel : {Top().Object(), Bottom().Object()})
            for (const Sortable* const part : panel->GetComponentsBelow<Sortable>(Inactive::Include))
                sortings.emplace_back(part->LayerId(), part->Order());
        return sortings;
    }
    static bool IsOnScreen(const Rect& bounds) {
        const CameraService& camera = CameraService::Instance();
        return std::max(-bounds.min.x, bounds.max.x) < camera.ScreenWidth / 2 &&
               std::max(-bounds.min.y, bounds.max.y) < camera.ScreenHeight / 2;
    }
};

}  // namespace

// ---- places ----

TEST_F(Panels, FitEveryScreen) {
    struct Case {
        int width, height;
        float top, bottom;
    };
    for (const auto& [width, height, top, bottom] :
         {Case{1080, 1920, 6.589f, -8.044f}, Case{1080, 2340, 8.403f, -10.092f}, Case{1536, 2048, 7.715f, -9.205f},
          Case{720, 1600, 8.667f, -10.356f}, Case{800, 1280, 6.589f, -8.044f}}) {
        SCOPED_TRACE(testing::Message() << width << " x " << height);
        screen = {width, height};
        OpenLevel(20);
        EXPECT_NEAR(Top().Object()->Position().y, top, 0.001f);
        EXPECT_NEAR(Bottom().Object()->Position().y, bottom, 0.001f);
        EXPECT_NEAR(Top().FillPoint(), top - 1.355f, 0.001f);
        ASSERT_TRUE(PlayMove());  // the panel of the pre-level boosters makes room
        engine->StepSeconds(1);
        for (SceneObject* const panel : {Top().Object(), Bottom().Object()})
            for (const Text* const text : panel->GetComponentsBelow<Text>())
                EXPECT_TRUE(IsOnScreen(text->Bounds())) << text->GetText();
    }
}

TEST_F(Panels, SlideInWhileNothingElseHappens) {
    OpenLevel(1);
    LevelDataService::Instance().SetSelectedLevel(3, LevelType::Main);
    const float top = Top().Object()->Position().y;
    SceneManager::Instance().OpenGameplayScene();
    engine->Step(2);
    ASSERT_TRUE(engine->StepUntil([] { return ScopeManager::IsLevelSessionExists(); }, 1));
    engine->StepSeconds(0.1f);
    const StateService& state = StateService::Instance();
    EXPECT_GT(Top().Object()->Position().y, top + 1);
    EXPECT_TRUE(state.InputLock.IsLocked() && state.FallLock.IsLocked());
    OpenSettings();
    EXPECT_FALSE(Interface().SettingsMenu()->IsOpen());
    engine->StepSeconds(0.2f);
    ExpectFreeLocks();
    EXPECT_NEAR(Top().Object()->Position().y, top, 0.001f);
    EXPECT_EQ(Level::Instance().LevelContainer->LocalPosition().x, 0);
    OpenSettings();
    EXPECT_TRUE(Interface().SettingsMenu()->IsOpen());
}

/// The last moves of a won level shake everything.
TEST_F(Panels, StayHiddenAfterAShake) {
    OpenLevel(1);
    const float top = Top().Object()->Position().y;
    Interface().ShakeAll(0.3f, 0.15f, 0.15f);
    engine->Step(3);
    Interface().PlayPanelHideAnimations();
    engine->StepSeconds(1);
    EXPECT_NEAR(Top().Object()->Position().y, top + 5, 0.001f);
}

// ---- goals ----

TEST_F(Panels, AGoalIsTickedWhenItsLastItemHasLanded) {
    OpenLevel(20);
    LevelGoalService* goals = &LevelGoalService::Instance();
    const int goalType = goals->Goals().front().GoalType;
    const GoalDisplay& display = *goals->Goals().front().GoalDisplay;
    const auto isTicked = [&] {
        return display.CheckSprite->Object()->IsActive() && !display.AmountText->Object()->IsActive();
    };
    while (goals->GetGoalCount(goalType) > 0)
        goals->DecreaseGoal(goalType, {.delayed = goals->GetGoalCount(goalType) <= 2});
    engine->StepSeconds(1);
    EXPECT_EQ(display.AmountText->GetText(), "2");
    goals->DecreaseDelayedCollectCount(goalType);
    engine->StepSeconds(1);
    EXPECT_EQ(display.AmountText->GetText(), "1");
    goals->DecreaseDelayedCollectCount(goalType);
    engine->Step(2);
    EXPECT_FALSE(isTicked());  // the icon still shakes
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(isTicked());

    // A new attempt resets the goal's display, whatever was still in flight.
    Level::Instance().Retry();
    goals = &LevelGoalService::Instance();
    EXPECT_EQ(goals->Goals().front().GoalDisplay.Get(), &display);
    EXPECT_FALSE(isTicked());
    goals->DecreaseGoal(goalType, {.delayed = true});
    Level::Instance().Retry();
    goals = &LevelGoalService::Instance();
    while (goals->GetGoalCount(goalType) > 0) goals->DecreaseGoal(goalType);
    engine->StepSeconds(1);
    EXPECT_TRUE(isTicked());
}

TEST_F(Panels, AnItemBeyondTheGoalDoesNotArriveInPlaceOfTheLastOne) {
    OpenLevel(701);
    const LockHold staysOpen = StateService::Instance().WinLock.Hold();
    LevelGoalService& goals = LevelGoalService::Instance();
    const LevelGoalService::LevelGoal& oysters = goals.Goals().front();
    while (oysters.Amount > 1) goals.DecreaseGoal(oysters.GoalType);
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (ItemBase* const item = cell->LogicalItem(); item && item->GoalType == oysters.GoalType)
            item->TryExecuteByGlove(ExecuteBy(ExecuteType::Glove, ExecuteClass::Automated));
    ASSERT_EQ(oysters.DelayedCollectCount, 1);
    engine->StepSeconds(3);
    EXPECT_EQ(oysters.DelayedCollectCount, 0);
}

TEST_F(Panels, GoalsStandInTheMiddleOfTheirSlate) {
    OpenLevel(7);
    const Rect slate = Top().GoalPanelContainer->Find("Slate")->GetComponent<SpriteRenderer>()->Bounds();
    Top().ClearGoalDisplays();
    for (const int type :
         {GoalType::CrateGoal, GoalType::YellowCubeGoal, GoalType::LanternGoal, GoalType::RedCubeGoal}) {
        SCOPED_TRACE(type);
        Data::Level::GoalData goal;
        goal.set_goaltype(type);
        goal.set_amount(20);
        Top().InitializeGoalDisplay(goal);
        Rect all = slate;
        std::swap(all.min, all.max);
        for (const GoalDisplay* const display : Top().GoalDisplayContainer->GetComponentsBelow<GoalDisplay>())
            for (const Rect& part : {display->GoalSpriteRenderer->Bounds(), display->AmountText->Bounds()})
                all = {{std::min(all.min.x, part.min.x), std::min(all.min.y, part.min.y)},
                       {std::max(all.max.x, part.max.x), std::max(all.max.y, part.max.y)}};
        EXPECT_NEAR(all.Center().x, slate.Center().x, 0.1f);
        EXPECT_LT(all.Width(), slate.Width() - 0.3f);
        EXPECT_LT(all.max.y, slate.max.y - 0.7f);  // below the header
        EXPECT_GT(all.min.y, slate.min.y + 0.15f);
    }
}

// ---- boosters ----

TEST_F(Panels, EachBoosterIsLockedThenFreeThenSold) {
    OpenLevel(20);
    using enum BoosterState;
    struct Case {
        int levelNo;
        BoosterState hammer, wreckingBall, dice;
    };
    for (const Case& c : {Case{8, Locked, Locked, Locked}, Case{9, FreeUse, Locked, Locked},
                          Case{10, Default, Locked, Locked}, Case{11, Default, FreeUse, Locked},
                          Case{14, Default, Default, FreeUse}, Case{15, Default, Default, Default}}) {
        SCOPED_TRACE(c.levelNo);
        for (const InventoryType type : {InventoryType::Hammer, InventoryType::AnvilAndGlove, InventoryType::Dice})
            Bottom().SetBoosterToFree(type, false);
        LevelDataService::Instance().LevelNo = c.levelNo;
        Bottom().InitializeBoosterButtonStates();
        EXPECT_EQ(Bottom().HammerButton->State(), c.hammer);
        EXPECT_EQ(Bottom().AnvilAndGloveButton->State(), c.wreckingBall);
        EXPECT_EQ(Bottom().DiceButton->State(), c.dice);
    }
}

TEST_F(Panels, ASelectedBoosterDimsAllButItsButton) {
    OpenLevel(20);
    ASSERT_TRUE(PlayMove());
    engine->StepSeconds(2);
    const auto before = Sortings();
    const InGameBoosterButton& button = *Bottom().DiceButton;
    Tap(button);
    engine->StepSeconds(0.5f);
    ASSERT_EQ(BoosterService::Instance().SelectedBoosterType(), InventoryType::Dice);
    for (const SceneObject* const panel : {Top().Object(), Bottom().Object()})
        for (const SpriteRenderer* const part : panel->GetComponentsBelow<SpriteRenderer>()) {
            if (part->Object()->IsBelow(button.Object()))
                EXPECT_EQ(part->LayerId(), SortingLayerUtils::UiLayerId);
            else
                EXPECT_TRUE(part->LayerId() == SortingLayerUtils::BackgroundLayerId && part->Order() > 1 &&
                            part->Order() < 50)
                    << part->Name();
        }
    Tap(*Bottom().HammerButton);  // behind the dimmed screen, so it only deselects the dice
    engine->StepSeconds(0.5f);
    EXPECT_FALSE(BoosterService::Instance().IsBoosterSelected());
    EXPECT_EQ(Sortings(), before);
}

TEST_F(Panels, ASelectedBoosterCanBePutBack) {
    OpenLevel(20);
    ASSERT_TRUE(PlayMove());
    engine->StepSeconds(2);
    const BoosterService& boosters = BoosterService::Instance();
    for (const InGameBoosterButton* const button :
         {Bottom().HammerButton.Get(), Bottom().AnvilAndGloveButton.Get(), Bottom().DiceButton.Get()})
        for (const bool isSelected : {true, false}) {
            Tap(*button);
            engine->StepSeconds(0.5f);
            EXPECT_EQ(boosters.IsBoosterSelected(), isSelected) << button->Name();
        }
    Tap(*Bottom().DiceButton);
    engine->StepSeconds(0.5f);
    engine->PressBack();
    EXPECT_TRUE(WaitForDialog<LevelQuitDialog>(1));
    EXPECT_FALSE(boosters.IsBoosterSelected());
    ExpectFreeLocks();
}

TEST_F(Panels, QuickTapsOnABoosterCountAsOne) {
    OpenLevel(20);
    ASSERT_TRUE(PlayMove());
    engine->StepSeconds(2);
    const BoosterService& boosters = BoosterService::Instance();
    const InGameBoosterButton& hammer = *Bottom().HammerButton;
    for (const auto& [taps, gap] : {std::pair(2, 0.15f), {2, 0.45f}, {3, 0.35f}})
        for (const bool isSelected : {true, false}) {
            SCOPED_TRACE(testing::Message() << taps << " taps, " << gap << " s apart");
            for (int i = 0; i < taps; ++i) {
                Tap(hammer);
                EXPECT_EQ(boosters.IsBoosterSelected(), isSelected) << "after tap " << i + 1;
                engine->StepSeconds(gap - TestEngine::TapSeconds);
            }
            engine->StepSeconds(0.5f);
        }

    {
        const LockHold busy = StateService::Instance().LogicLock.Hold();
        Tap(hammer);
        EXPECT_FALSE(boosters.IsBoosterSelected());
    }
    engine->StepSeconds(0.2f);
    Tap(hammer);
    EXPECT_TRUE(boosters.IsBoosterSelected()) << "a refused tap is not the first of a double tap";

    // The second tap may miss the button.
    engine->StepSeconds(0.3f);
    engine->Tap(MiddleOf(hammer) + Vec2(0, 0.9f));
    EXPECT_EQ(boosters.SelectedBoosterType(), InventoryType::Hammer);
    engine->StepSeconds(0.3f);
    TapBackdrop();
    EXPECT_FALSE(boosters.IsBoosterSelected());

    // Only putting it back has to wait.
    engine->StepSeconds(0.5f);
    Tap(hammer);
    PlayMove();
    EXPECT_FALSE(boosters.IsBoosterSelected());
    EXPECT_TRUE(StateService::Instance().InputLock.IsLocked());  // the hammer swings
}

TEST_F(Panels, ASecondThumbDoesNotSpendTheBoosterThatTheFirstHasChosen) {
    OpenLevel(20);
    ASSERT_TRUE(PlayMove());
    engine->StepSeconds(2);
    const Vec2 places[] = {MiddleOf(*Bottom().HammerButton), {0.5f, 0.5f}};
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        for (const int finger : {0, 1}) {
            engine->Touch(places[finger], phase, finger);
            engine->Step(3);
        }
    EXPECT_TRUE(BoosterService::Instance().IsBoosterSelected());
}

// ---- boosters before the first move ----

TEST_F(Panels, ChosenBoostersArriveHoweverFastThePlayerIs) {
    OpenLevel(20);
    const auto countPlaced = [] {
        return SpecialItemBoosterService::Instance().GetPlacedPrelevelBoosterTypes().size();
    };
    std::make_shared<PrelevelBoosterSelectedFlowTask>(std::vector{InventoryType::Rocket, InventoryType::Bomb})
        ->Register();
    Level::Instance().Retry();  // a retry has no slide-in that would block the first tap
    ASSERT_TRUE(engine->StepUntil(
        [&] {
            if (!StateService::Instance().IsAnyLockActive()) return true;
            PlayMove();
            return false;
        },
        5));
    EXPECT_EQ(countPlaced(), 2u);
    EXPECT_EQ(LevelMoveService::Instance().MovesDone, 0);

    const auto& panel = Interface().PrelevelBoosterPanelController;
    EXPECT_TRUE(panel->Object()->IsActive());
    EXPECT_FALSE(Bottom().BoosterContainer->IsActive());
    ASSERT_TRUE(PlayMove());
    engine->StepSeconds(1);
    EXPECT_FALSE(panel->Object()->IsActive());
    EXPECT_TRUE(Bottom().BoosterContainer->IsActive() && Bottom().PlaneProgressContainer->IsActive());
}

/// The panel that still rises sinks again.
TEST_F(Panels, ARetryWithoutChosenBoostersTakesAMoveAtOnce) {
    OpenLevel(20);
    Level::Instance().Retry();
    engine->Step();
    ASSERT_TRUE(PlayMove());
    EXPECT_EQ(LevelMoveService::Instance().MovesDone, 1);
    engine->StepSeconds(1);
    EXPECT_FALSE(Interface().PrelevelBoosterPanelController->Object()->IsActive());
    EXPECT_TRUE(Bottom().BoosterContainer->IsActive());
    ExpectFreeLocks();
}

/// Given up with the panel still open, which a tap beside it closes.
TEST_F(Panels, ATapAsTheBoostersRiseAnewLeavesTheBoardFree) {
    OpenLevel(20);
    for (const int frame : {1, 10, 30}) {
        SCOPED_TRACE(frame);
        Level::Instance().Retry();
        engine->Step(frame);
        engine->Tap({4.5f, 5});
        engine->StepSeconds(2);
        ExpectFreeLocks();
    }
}

TEST_F(Panels, ALevelWithoutPlanesNeverShowsTheirBar) {
    OpenLevel(20);
    PlaneMachineGeneratorService::Instance().Enabled = false;
    Bottom().AdjustPanels();
    ASSERT_TRUE(PlayMove());  // the bottom panel comes back
    engine->StepSeconds(1);
    EXPECT_FALSE(Bottom().PlaneProgressContainer->IsActive());
    EXPECT_EQ(Bottom().BoosterContainer->LocalPosition().x, 0);
}

// ---- settings ----

TEST_F(Panels, ADialogThatOpensByItselfReplacesTheSettingsMenu) {
    OpenLevel(7);
    const SettingsMenuController& settings = *Interface().SettingsMenu();
    ModalBackdropService::Instance();
    const auto* const backdrop =
        ScopeManager::ApplicationScope()->ScopeObject()->Find("ModalBackdrop")->GetComponent<SpriteRenderer>();
    for (const bool isClosing : {false, true}) {
        SCOPED_TRACE(isClosing);
        OpenSettings();
        ASSERT_TRUE(settings.IsOpen());
        if (isClosing) {
            Tap(*settings.SettingsButton);
            engine->StepSeconds(0.1f);
        }
        const float dim = backdrop->Alpha();
        OpenDialog<GameQuitDialog>();
        engine->Step();
        EXPECT_FALSE(settings.SettingsMenu->IsActive());
        EXPECT_GE(backdrop->Alpha(), dim) << "the screen must not flash";
        engine->StepSeconds(1);
        EXPECT_NEAR(backdrop->Alpha(), ModalDefaults::Alpha, 0.001f);
        Tap("CloseButton");
        engine->StepSeconds(1);
        EXPECT_FALSE(backdrop->Object()->IsActive());
    }
    EXPECT_TRUE(PlayMove());
}

TEST_F(Panels, ADoubleTapOpensOrClosesTheSettingsMenu) {
    OpenLevel(7);
    const SettingsMenuController& settings = *Interface().SettingsMenu();
    for (const bool isOpen : {true, false}) {
        Tap(*settings.SettingsButton);
        engine->StepSeconds(0.3f);
        OpenSettings();
        EXPECT_EQ(settings.IsOpen(), isOpen);
    }
}

TEST_F(Panels, TheSettingsMenuSwitchesAndQuits) {
    OpenLevel(3);
    SettingsMenuController& settings = *Interface().SettingsMenu();
    OpenSettings();
    Tap(*settings.MusicButton);
    engine->Step(2);
    EXPECT_FALSE(AudioService::Instance().MusicEnabled());
    EXPECT_TRUE(AudioService::Instance().SfxEnabled());
    engine->Tap({0, 0});  // beside it
    engine->StepSeconds(0.7f);
    EXPECT_FALSE(settings.IsOpen() || settings.SettingsMenu->IsActive());

    OpenSettings();
    EXPECT_TRUE(settings.MusicButtonDisabledSprite->Object()->IsActive());
    Tap(*settings.MusicButton);
    engine->Step(2);
    EXPECT_TRUE(AudioService::Instance().MusicEnabled());

    settings.Disable();
    EXPECT_FALSE(settings.SettingsMenu->IsActive());
    OpenSettings();
    EXPECT_FALSE(settings.IsOpen());
    settings.Enable();
    StateService::Instance().InputLock.Increase();  // as while a magnet collects its cubes
    OpenSettings();
    Tap(*settings.QuitButton);
    LevelQuitDialog* const dialog = WaitForDialog<LevelQuitDialog>(1);
    ASSERT_TRUE(dialog);
    StateService::Instance().InputLock.Decrease();
    EXPECT_FALSE(settings.IsOpen());
    engine->StepSeconds(0.5f);
    Tap(*dialog->CloseButton);
    engine->StepSeconds(0.5f);

    OpenSettings();
    ASSERT_TRUE(settings.IsOpen());
    engine->PressBack();
    ASSERT_TRUE(WaitForDialog<LevelQuitDialog>(1));
    EXPECT_FALSE(settings.IsOpen());  // closed later, it would take the dialog's backdrop with it

    TopDialog()->Close();
    engine->StepSeconds(0.5f);
    for (const auto& openDialog : std::initializer_list<std::function<void()>>{
             [&] { engine->PressBack(); }, [] { OpenDialog<BuyBoosterDialog>(InventoryType::Hammer, nullptr); }}) {
        OpenSettings();
        Tap(*settings.SettingsButton);
        openDialog();  // while the menu still slides away
        EXPECT_TRUE(TopDialog());
        EXPECT_FALSE(IsTouchedAt(MiddleOf(*settings.SettingsButton), *settings.SettingsButton))
            << "the button is above the dialog's backdrop";
        while (TopDialog()) TopDialog()->Close();
        engine->StepSeconds(0.5f);
    }

    OpenSettings();
    Tap(*settings.SfxButton);
    Restart();
    EXPECT_FALSE(AudioService::Instance().SfxEnabled());
}
