#include "app/ReadLog.h"
#include "app/dialog/ModalBackdropInteractable.h"
#include "app/input/InputManager.h"
#include "app/scene/SceneManager.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "data/inventory/InventoryService.h"
#include "data/user/UserService.h"
#include "engine/core/World.h"
#include "game/Buttons.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelExceptionService.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/ui/bottom/SettingsMenuController.h"
#include "level_text/LevelText.h"
#include "tutorials/LevelTutorialGame.h"
#include "tutorials/level/LevelTutorialConditions.h"
#include "tutorials/level/SpecialItemMatchTutorial.h"
#include "tutorials/level/SpecialItemTapTutorials.h"

using namespace LevelTutorials;
using PartyRuns::TapCell;

namespace {

struct Lesson {
    const char* name;
    int mainLevel;                   // with `isRescue`, the level that the rescue precedes
    std::optional<PartyType> party;  // instead of a main level
    int taps, moves;
    std::optional<GridPoint> refusedCell;  // a cell that no step accepts
    bool comesAgainIfLeft = true, comesAgainIfFinished = true;
    bool isRescue = false;
};
void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.name; }

const Lesson Lessons[] = {
    {"Match", 1, {}, 2, 1, {{0, 1}}},
    {"RocketAndBomb", 2, {}, 4, 4, {{0, 1}}},
    {"Magnet", 3, {}, 2, 2, {{8, 4}}},
    {"Balloon", 4, {}, 1, 0, {}, false, false},
    {"Plane", 5, {}, 2, 3, {{0, 0}}},
    {"Moves", 6, {}, 1, 0, {{0, 0}}},
    {"PrelevelBoosters", 8, {}, 2, 0, {}},
    {"Hammer", 9, {}, 2, 0, {{0, 0}}},
    {"WreckingBall", 11, {}, 2, 0, {{4, 3}}},
    {"Dice", 14, {}, 2, 0, {{1, 4}}},
    {"Rescue", Rescues::WaterAt, {}, 1, 0, {{8, 0}}, false, false, true},
    {"Puzzle", 0, PartyType::Puzzle, 2, 1, {{4, 2}}, true, false},
    {"Reflex", 0, PartyType::Reflex, 2, 2, {{0, 0}}},
    {"Labyrinth", 0, PartyType::Labyrinth, 7, 5, {}, true, false},
};

class LevelTutorialTest : public WithLevelTutorials<WholeGame> {
protected:
    static int MovesDone() { return LevelMoveService::Instance().MovesDone; }
    static bool HasKey(const char* key) { return UserPropertiesDao::Instance().HasKey(key); }

    /// Plays that text as the main level `levelNo`.
    void OpenBoard(int levelNo, const std::string& board) {
        tutorials = false;
        OpenHome(levelNo);
        auto level = std::make_shared<Data::Level::LevelData>(
            LevelText::Read("moves 20\ngoals red 99\ncolours y r b g\n" + board).level);
        level->set_levelno(levelNo);
        LevelDataService::Instance().SetSelectedLevelData(level);
        TutorialService::IsEnabled = true;
        SceneManager::Instance().OpenGameplayScene();
        ASSERT_TRUE(WaitForLevel());
        engine->StepSeconds(4);
    }

    /// No dim, hole, blocker or lifted part remains.
    static void ExpectNothingLeft() {
        EXPECT_FALSE(IsRunning());
        EXPECT_FALSE(TopDialog());
        for (const SceneObject* const root : World::Get().Roots()) {
            EXPECT_FALSE(root->GetComponentBelow<ModalBackdropInteractable>()) << "the backdrop shows";
            for (const Sortable* const part : root->GetComponentsBelow<Sortable>()) {
                EXPECT_NE(part->LayerId(), SortingLayerUtils::TutorialLayerId) << PathOf(part->Object());
                EXPECT_NE(part->Object()->Parent()->Name(), "BorderMask");
            }
        }
        if (IsInLevel()) {
            EXPECT_TRUE(GamePlaySceneUI::Instance().SettingsMenu()->IsEnabled());
            EXPECT_FALSE(BoosterService::Instance().IsBoosterSelected());
            EXPECT_FALSE(PlaneMachineGeneratorService::Instance().ShouldPlaneWaitForTutorial);
        }
        ExpectFreeLocks();
        ExpectNoErrors();
    }
};

class EveryLevelTutorial : public LevelTutorialTest, public testing::WithParamInterface<Lesson> {
protected:
    void Open() {
        const Lesson& lesson = GetParam();
        if (lesson.party) return OpenPartyTutorial(*lesson.party);
        lesson.isRescue ? OpenRescueTutorial(lesson.mainLevel) : OpenMainTutorial(lesson.mainLevel);
    }
    /// A stop is the moment of an invitation (even numbers) or the moment just after its tap (odd numbers).
    void OpenAt(int stop) {
        Open();
        for (int reached = 0;; reached += 2) {
            const auto place = WaitForInvitation(*engine);
            ASSERT_TRUE(place);
            if (reached == stop) return;
            engine->Tap(*place);
            if (reached + 1 == stop) return;
            engine->StepSeconds(0.4f);
        }
    }
    /// Retries with the tutorials off, so that whatever shows was left behind.
    void RetryAndExpectNothingLeft() {
        TutorialService::IsEnabled = false;
        Level::Instance().Retry();
        engine->StepSeconds(2.5f);
        ExpectNothingLeft();
        TutorialService::IsEnabled = true;
    }
    void ExpectOnRetry(bool comesAgain) {
        if (GetParam().mainLevel == GameTutorialService::PlaneTutorialLevelNo) return;  // it waits for moves
        Level::Instance().Retry();
        EXPECT_EQ(engine->StepUntil(IsRunning, 2), comesAgain);
    }
};

INSTANTIATE_TEST_SUITE_P(, EveryLevelTutorial, testing::ValuesIn(Lessons), testing::PrintToStringParamName());

}  // namespace

TEST_P(EveryLevelTutorial, TakesOnlyTheTapsThatItInvites) {
    const Lesson& lesson = GetParam();
    Open();
    const int taps = Follow(*engine, [&] {
        const int moves = MovesDone();
        const DialogBase* const dialog = TopDialog();
        engine->PressBack();
        engine->Pause(true);
        engine->Pause(false);
        if (lesson.refusedCell) {
            TapCell(*engine, *lesson.refusedCell);
            TapBackdrop();
        }
        EXPECT_EQ(TopDialog(), dialog);
        EXPECT_EQ(MovesDone(), moves);
    });
    EXPECT_EQ(taps, lesson.taps);
    EXPECT_EQ(MovesDone(), lesson.moves);
    EXPECT_EQ(ReadLog("skipping tutorial"), std::vector<std::string>());
    if (lesson.party == PartyType::Reflex) PartyRuns::WaitForCountdown(*engine);
    if (lesson.party == PartyType::Labyrinth) PartyRuns::WaitForStage(*engine, 1);
    engine->StepSeconds(lesson.party == PartyType::Reflex ? 1 : 4);
    ExpectNothingLeft();
    ExpectOnRetry(lesson.comesAgainIfFinished);
}

TEST_P(EveryLevelTutorial, LeavesNothingBehindAtAnyStep) {
    const Lesson& lesson = GetParam();
    const int lastStop = std::min(lesson.taps, 4) * 2 - 1;
    for (int stop = 0; stop <= lastStop; ++stop) {
        for (const std::string_view way : {"retry", "quit", "another user", "kill"}) {
            if (stop % 2 == 1 && way != "retry") continue;  // the ways share their teardown
            SCOPED_TRACE(testing::Message() << way << " at stop " << stop);
            OpenAt(stop);
            ASSERT_FALSE(HasFatalFailure());
            if (way == "retry") {
                const bool isFinished = !IsRunning();
                if (lesson.party != PartyType::Reflex) RetryAndExpectNothingLeft();
                ExpectOnRetry(isFinished ? lesson.comesAgainIfFinished : lesson.comesAgainIfLeft);
                continue;
            }
            TutorialService::IsEnabled = tutorials = false;
            if (way == "another user")
                for (const int userId : {76, 77})
                    UserService::SetUser(userId, "token");  // the first only names the save
            if (way == "kill")
                Restart();
            else
                SceneManager::Instance().OpenMainScene();
            ASSERT_TRUE(way == "kill" || WaitForHome());
            if (way == "another user") EXPECT_FALSE(HasKey("tutorial_move") || HasKey("tutorial_rescue_level"));
            engine->StepUntil([] { return !SceneInput()->UILock.IsLocked(); });  // a party reopens its list at home
            if (lesson.party) DialogService::Instance().CloseAllDialogs();
            engine->StepSeconds(0.5f);
            ExpectNothingLeft();
        }
    }
}

TEST_F(LevelTutorialTest, ALevelThatDoesNotFitSkipsItsTutorialAndStaysPlayable) {
    for (const int levelNo : {1, 2, 3, 9, 11}) {
        SCOPED_TRACE(levelNo);
        OpenBoard(levelNo, "| y y b |\n| g b b |\n| g r r |\n");
        EXPECT_EQ(ReadLog("skipping tutorial").size(), 1u);
        ExpectNothingLeft();
        EXPECT_TRUE(LevelExceptionService::Instance().CanTriggerNoPossibleMovesCondition());
        PlayMove();
        EXPECT_EQ(MovesDone(), 1);
    }
}

TEST_F(LevelTutorialTest, APlaneThatDoesNotComeOrLandsElsewhereBlocksNothing) {
    for (const auto& [planes, taps] : {std::pair{"planes 10", 1}, {"planes 1 10", 2}}) {
        SCOPED_TRACE(planes);
        OpenBoard(5, std::string(planes) + "\n| y y b |\n| g b b |\n| R r r |\n");
        TapCell(*engine, {0, 0});
        WaitForTutorial();
        EXPECT_EQ(Follow(*engine), taps);
        engine->StepSeconds(4);
        ExpectNothingLeft();
    }
}

TEST_F(LevelTutorialTest, TheBoardWaitsWithItsShuffleForTheHammer) {
    OpenMainTutorial(9);
    const int hammers = InventoryService::Instance().GetItemAmount(InventoryType::Hammer);
    Follow(*engine, [] { EXPECT_FALSE(LevelExceptionService::Instance().CanTriggerNoPossibleMovesCondition()); });
    EXPECT_TRUE(LevelExceptionService::Instance().CanTriggerNoPossibleMovesCondition());
    EXPECT_NE(Level::Instance().Grid->Item(4, 5)->LogicalItem()->ItemType, ItemType::CrateItem);
    EXPECT_EQ(InventoryService::Instance().GetItemAmount(InventoryType::Hammer), hammers);
}

TEST_F(LevelTutorialTest, ChosenBoostersArePlacedAfterAnItemIntroduction) {
    const auto countBombs = [] {
        return std::ranges::count_if(Level::Instance().Grid->ExistingCells, [](const Cell* cell) {
            return cell->LogicalItem() && cell->LogicalItem()->ItemType == ItemType::BombItem;
        });
    };
    OpenHome(17);
    InventoryService::Instance().AddUnlimitedAmount(InventoryType::UnlimitedBomb, 600);
    TutorialService::IsEnabled = true;
    Tap("PlayButton/Button");
    if (!engine->StepUntil(IsInLevel, 4)) Tap("Body/PlayButton");
    WaitForTutorial();
    engine->StepSeconds(1);
    TapBackdrop();  // too early: the panel is still appearing
    ASSERT_TRUE(WaitForInvitation(*engine));
    EXPECT_EQ(countBombs(), 0);
    Follow(*engine);
    engine->StepSeconds(3);
    EXPECT_EQ(countBombs(), 1);
}

TEST_F(LevelTutorialTest, TheTutorialsThatNoLevelUsesWork) {
    using Special = SpecialItemMatchTutorial;
    std::string board;
    for (int y = 9; y >= 0; --y)
        board += Format("| g b {0} b g {1} {1} b |\n", y >= 5 ? "y" : "r", y >= 2 && y <= 5 ? "y" : "r");
    for (const Special::Script& script : {Special::RocketYellowMatchTutorial, Special::YellowMatchBombMatchTutorial}) {
        OpenBoard(10, board);
        if (const auto& panel = GamePlaySceneUI::Instance().PrelevelBoosterPanelController) panel->HidePanel();
        TutorialService::StartDefaultTutorial<Special>(script);
        EXPECT_EQ(Follow(*engine), 2);
        EXPECT_EQ(MovesDone(), 2);
    }

    OpenBoard(10, "| y y b g |\n| g b b g |\n| R B r M |\n");
    EXPECT_FALSE(SpecialComboTutorialCondition().CheckTriggerCondition()) << "before the first move";
    TapCell(*engine, {0, 2});
    engine->StepSeconds(2);
    EXPECT_TRUE(SpecialComboTutorialCondition().CheckTriggerCondition());
    EXPECT_TRUE(SpecialItemTriggerTutorialCondition().CheckTriggerCondition());
    TutorialService::StartDefaultTutorial<SpecialComboTutorial>();
    EXPECT_TRUE(HasKey("tutorial_combo"));
    EXPECT_EQ(Follow(*engine), 1);
    EXPECT_EQ(MovesDone(), 2);

    OpenBoard(10, "| y y b g |\n| g b b g |\n| r B r y |\n");
    TutorialService::StartDefaultTutorial<SpecialItemTriggerTutorial>();
    EXPECT_TRUE(HasKey("tutorial_special_item"));
    EXPECT_EQ(Follow(*engine), 1);
    EXPECT_EQ(MovesDone(), 1);
}
