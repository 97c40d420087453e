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
#include "events/LeagueGame.h"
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

enum class Mode { Main, Rescue, League, Puzzle, Reflex, Labyrinth };
/// When a tutorial stores a key that keeps it from coming again.
enum class Stored { Never, EvenIfLeft, WhenFinished };

struct Lesson {
    const char* name;
    Mode mode;
    int levelNo;  // for a rescue level, the main level that it precedes
    int taps, moves;
    std::optional<GridPoint> refusedCell;  // a cell that no step accepts
    Stored stored = Stored::Never;
    const char* key = "";

    std::optional<PartyType> Party() const {
        if (mode == Mode::Puzzle) return PartyType::Puzzle;
        if (mode == Mode::Reflex) return PartyType::Reflex;
        if (mode == Mode::Labyrinth) return PartyType::Labyrinth;
        return {};
    }
};
void PrintTo(const Lesson& lesson, std::ostream* out) { *out << lesson.name; }

const Lesson Lessons[] = {
    {"Match", Mode::Main, 1, 2, 1, {{0, 1}}},
    {"RocketAndBomb", Mode::Main, 2, 4, 4, {{0, 1}}},
    {"Magnet", Mode::Main, 3, 2, 2, {{8, 4}}},
    {"Balloon", Mode::Main, 4, 1, 0, {}, Stored::EvenIfLeft, "tutorial_item__4"},
    {"Plane", Mode::Main, 5, 2, 3, {{0, 0}}},
    {"Moves", Mode::Main, 6, 1, 0, {{0, 0}}, Stored::Never, "tutorial_move"},  // nothing reads its key
    {"PrelevelBoosters", Mode::Main, 8, 2, 0, {}},
    {"Hammer", Mode::Main, 9, 2, 0, {{0, 0}}},
    {"WreckingBall", Mode::Main, 11, 2, 0, {{4, 3}}},
    {"Dice", Mode::Main, 14, 2, 0, {{1, 4}}},
    {"Rescue", Mode::Rescue, Rescues::WaterAt, 1, 0, {{8, 0}}, Stored::EvenIfLeft, "tutorial_rescue_level"},
    {"League", Mode::League, 0, 1, 0, {{4, 0}}, Stored::EvenIfLeft, "tutorial_champions_league_gameplay"},
    {"Puzzle", Mode::Puzzle, 138, 2, 1, {{4, 2}}, Stored::WhenFinished, "tutorial_puzzle_party"},
    {"Reflex", Mode::Reflex, 1, 2, 2, {{0, 0}}},
    {"Labyrinth", Mode::Labyrinth, 1, 7, 5, {}, Stored::WhenFinished, "tutorial_labyrinth_party"},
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

/// Launching the game is the slow part, so a test returns to its tutorial in the running game wherever it can.
class EveryLevelTutorial : public WithLeague<LevelTutorialTest>, public testing::WithParamInterface<Lesson> {
protected:
    EveryLevelTutorial() {
        if (lesson.mode != Mode::League) server.reset();
    }

    /// Launches the game on a new save, and returns with the tutorial running.
    void Open() {
        if (lesson.Party()) return OpenPartyTutorial(*lesson.Party());
        if (lesson.mode == Mode::Rescue) return OpenRescueTutorial(lesson.levelNo);
        if (lesson.mode == Mode::Main) return OpenMainTutorial(lesson.levelNo);
        Join();
        Tap("PlayButton/Button");
        WaitForTutorial();
    }
    /// Returns at the invitation that follows so many taps.
    std::optional<Vec2> TakeSteps(int count) {
        for (int step = 0; step < count; ++step) {
            if (const auto place = WaitForInvitation(*engine)) engine->Tap(*place);
            engine->StepSeconds(0.4f);
        }
        const auto place = WaitForInvitation(*engine);
        EXPECT_TRUE(place) << "the tutorial ended early";
        return place;
    }

    // Tutorials are off after leaving, so that whatever shows was left behind.
    void Retry() {
        TutorialService::IsEnabled = false;
        Level::Instance().Retry();
        if (lesson.mode == Mode::Reflex) return;  // its countdown holds locks of its own
        engine->StepSeconds(2.5f);
        ExpectNothingLeft();
    }
    void Leave(const std::function<void()>& leave) {
        TutorialService::IsEnabled = tutorials = false;
        leave();
        ASSERT_TRUE(engine->StepUntil([] { return IsAtHome() || IsInLevel(); }));  // a new player restarts in a level
        engine->StepUntil([] { return !SceneInput()->UILock.IsLocked(); });        // a party reopens its list at home
        if (lesson.Party()) DialogService::Instance().CloseAllDialogs();
        engine->StepSeconds(0.5f);
        ExpectNothingLeft();
    }

    /// Starts a new attempt at the level, and returns whether the tutorial comes.
    bool PlayAgain() {
        TutorialService::IsEnabled = true;
        if (IsInLevel()) {
            Level::Instance().Retry();
        } else if (lesson.Party()) {
            PartyGame::StartPartyLevel(*lesson.Party(), lesson.levelNo);
        } else if (lesson.mode == Mode::Rescue) {
            Rescues::Offer();
            RescueApplicationService::Instance().PlayCurrentLevel();
        } else {
            const int levelNo = lesson.mode == Mode::League ? League().CurrentLevel() : lesson.levelNo;
            LevelDataService::Instance().SetSelectedLevel(levelNo, LevelType::Main);
            SceneManager::Instance().OpenGameplayScene();
        }
        EXPECT_TRUE(WaitForLevel());
        if (lesson.levelNo == GameTutorialService::PlaneTutorialLevelNo) {
            engine->StepSeconds(2.5f);
            ChargeThePlane();
        }
        return engine->StepUntil(IsRunning, 3);
    }
    /// Checks that the tutorial comes again unless it has stored its key. Returns with it running either way.
    void ComeBack(bool wasFinished = false) {
        const bool comesAgain =
            lesson.stored == Stored::Never || (lesson.stored == Stored::WhenFinished && !wasFinished);
        ASSERT_EQ(PlayAgain(), comesAgain);
        if (comesAgain) return;
        UserPropertiesDao::Instance().UnsetKey(lesson.key);
        ASSERT_TRUE(PlayAgain());
    }

    const Lesson& lesson = GetParam();
};

INSTANTIATE_TEST_SUITE_P(, EveryLevelTutorial, testing::ValuesIn(Lessons), testing::PrintToStringParamName());

}  // namespace

TEST_P(EveryLevelTutorial, TakesOnlyTheTapsThatItInvites) {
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
    if (lesson.mode == Mode::Reflex) PartyRuns::WaitForCountdown(*engine);
    if (lesson.mode == Mode::Labyrinth) PartyRuns::WaitForStage(*engine, 1);
    engine->StepSeconds(lesson.mode == Mode::Reflex ? 1 : 4);
    ExpectNothingLeft();
    const bool comesAgain = PlayAgain();
    EXPECT_EQ(comesAgain, lesson.stored == Stored::Never);
    if (!comesAgain) return;
    EXPECT_EQ(Follow(*engine, [] {}), lesson.taps);
    EXPECT_EQ(MovesDone(), lesson.moves);
}

TEST_P(EveryLevelTutorial, LeavesNothingBehindAtAnyStep) {
    for (int step = 0; step < std::min(lesson.taps, 4); ++step) {  // the labyrinth's later taps repeat the fourth step
        Open();
        for (const std::string_view way : {"retry", "retry just after the tap", "quit", "kill", "another user"}) {
            SCOPED_TRACE(testing::Message() << way << " at step " << step + 1);
            const auto place = TakeSteps(step);
            ASSERT_FALSE(HasFailure());
            if (way.starts_with("retry")) {
                if (way != "retry") engine->Tap(*place);
                const bool wasFinished = !IsRunning();
                Retry();
                ComeBack(wasFinished);
            } else if (way == "quit") {
                Leave([] { SceneManager::Instance().OpenMainScene(); });
                ComeBack();
            } else if (way == "kill") {
                Leave([this] { Restart(); });
                ComeBack();
            } else {
                Leave([this] {
                    if (!server) UserService::SetUser(76, "token");  // only names the save, which had no user yet
                    UserService::SetUser(0);
                    SceneManager::Instance().OpenMainScene();
                });
                EXPECT_FALSE(HasKey(lesson.key));
            }
        }
    }
}

TEST_F(LevelTutorialTest, ALessonDuringTheFirstLoginIsNotRepeated) {
    OpenRescueTutorial(Rescues::WaterAt);
    UserService::SetUser(76, "token");
    Follow(*engine);
    EXPECT_TRUE(HasKey("tutorial_rescue_level"));
}

TEST_F(LevelTutorialTest, TheFirstPlaneCollectsEveryBalloon) {
    OpenMainTutorial(5);
    Follow(*engine);
    engine->StepSeconds(2);
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        EXPECT_NE(cell->LogicalItem()->ItemType, ItemType::BalloonItem);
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

TEST_F(LevelTutorialTest, QuickTapsSkipNoSentence) {
    const auto countSteps = [this](int tapsAtOnce) {
        int steps = 0;
        for (; const auto place = WaitForInvitation(*engine); ++steps)
            for (int i = 0; i < tapsAtOnce; ++i) {
                engine->Tap(*place);
                engine->StepSeconds(0.3f);
            }
        return steps;
    };
    OpenPartyTutorial(PartyType::Labyrinth);
    EXPECT_EQ(countSteps(2), 7);
    OpenMainTutorial(8);  // its second sentence comes while a third tap is under way
    EXPECT_EQ(countSteps(3), 2);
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

TEST_F(LevelTutorialTest, ATutorialThatFailsGivesTheBoardBack) {
    struct Failing final : LevelTutorial {
        using LevelTutorial::LevelTutorial;
        std::string GetTutorialName() const override { return "Failing Tutorial"; }
        void HighlightArea() override {
            SetInputLock(true);
            Run([]() -> Routine {
                co_await Seconds(0.2f);
                throw std::runtime_error("no such item");
            }());
        }
    };
    OpenLevel(20);
    TutorialService::StartDefaultTutorial<Failing>();
    EXPECT_TRUE(IsRunning());
    engine->StepSeconds(1);
    EXPECT_FALSE(IsRunning());
    EXPECT_EQ(ReadLog("Failing Tutorial: no such item").size(), 1u);
    ExpectFreeLocks();
    ASSERT_TRUE(PlayMove());
    EXPECT_EQ(MovesDone(), 1);
}
