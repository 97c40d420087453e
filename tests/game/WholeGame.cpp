/*
 * Runs the complete game inside a test and plays it through touches and, where that would take too
 * long, by changing the level's counters directly. Each opening makes a new temporary save folder,
 * a game and an engine, and steps frames until a scene is open; a restart keeps the folder and
 * replaces the other two. The engine holds a pointer to the game and is therefore destroyed before
 * it. Time passes only while the engine steps, so the helpers that wait do so by running frames
 * until a condition holds or a limit is reached.
 */
#include "game/WholeGame.h"

#include <filesystem>

#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/input/InputManager.h"
#include "app/platform/Settings.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "backend/channel/TessarBackendService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "data/user/UserService.h"
#include "game/Buttons.h"
#include "game/StudioGame.h"
#include "home/MainSceneStateService.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/dialogs/AbstractLevelWonDialog.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/extra_moves/EgoDialog.h"
#include "protocol/level/ItemData.pb.h"
#include "server/InProcessServer.h"
#include "tutorials/framework/TutorialService.h"

// ---- starting ----

WholeGame::WholeGame() = default;

// DeleteSave() ends the engine here because the members alone would go in the wrong order: _game
// is declared after engine and would be destroyed first. The tutorial switch is static and
// outlives the fixture, so it is set back for other tests.
WholeGame::~WholeGame() {
    DeleteSave();
    TutorialService::IsEnabled = true;
}

// The engine goes first, so that the game no longer uses the files when they are deleted. The
// folder's name is empty until the first opening.
void WholeGame::DeleteSave() {
    engine.reset();
    if (!_saveFolder.empty()) Files::Delete(_saveFolder);
}

// The first argument of Open() chooses the start: a level's number opens that level, -1 the home
// scene, 0 the start of a new player.
void WholeGame::OpenHome(int playerLevel) { Open(-1, playerLevel); }
void WholeGame::OpenLevel(int levelNo) { Open(levelNo, levelNo); }
void WholeGame::OpenAsNewPlayer() { Open(0, 0); }

void WholeGame::Open(int firstLevel, int playerLevel) {
    DeleteSave();
    _saveFolder = (std::filesystem::temp_directory_path() / "whole-game-XXXXXX").string();
    // Replaces the six X in the string itself by a unique ending, so that tests running side by
    // side don't share a save.
    ASSERT_TRUE(mkdtemp(_saveFolder.data()));
    _game = std::make_unique<StudioGame>(firstLevel);
    _game->PlayerLevel = playerLevel;
    Launch(std::nullopt);
}

void WholeGame::RestartAfter(const std::function<void()>& whileClosed, int64_t secondsAway) {
    // Read before the engine ends, since the next one starts with its own clock and has to be set
    // to this time. 60 seconds away add 60000 milliseconds.
    const int64_t utc = Time::ReadUtc() + secondsAway * 1000;
    engine.reset();
    if (whileClosed) whileClosed();
    // Without a level, unlike in Open(), so that the start depends on the save. The old game may
    // go only now that its engine is gone.
    _game = std::make_unique<StudioGame>();
    Launch(utc);
}

void WholeGame::Launch(std::optional<int64_t> utcMilliseconds) {
    engine = std::make_unique<TestEngine>(TestEngine::Options{.graphics = graphics,
                                                              .width = screen.width,
                                                              .height = screen.height,
                                                              .game = _game.get(),
                                                              .persistentFolder = _saveFolder,
                                                              .listening = listening});
    // Clock, server, coin group and tutorials are all set before the first frame, so the game
    // starts with them. Without a value the engine keeps its own starting time.
    if (utcMilliseconds) engine->SetUtc(*utcMilliseconds);
    if (server) server->Attach();
    if (coinGroup) Settings::Override("coin_group", std::to_string(*coinGroup));
    TutorialService::IsEnabled = tutorials;
    BeforeFirstFrame();
    ASSERT_TRUE(engine->StepUntil([] { return IsAtHome() || IsInLevel(); }));
    engine->StepSeconds(IsInLevel() ? 3 : 1);  // the panels slide in
}

// ---- the server ----

InProcessServer& WholeGame::StartServer() {
    // Only creates the server; Launch() attaches it, also after each restart.
    server = std::make_unique<InProcessServer>();
    server->Calendar().ListOnly({});
    return *server;
}

void WholeGame::WaitForBackend() {
    // An idle backend is not enough, because a scene may still be changing.
    const auto isDone = [] { return TessarBackendService::Instance().IsIdle() && (IsAtHome() || IsInLevel()); };
    // Long frames shorten the waits for a time-out and for the next login.
    const double deadline = Time::Real() + 2 * TessarBackendService::LoginRequestInterval;
    // Tries half a second of normal frames first, which is enough when little is open. After that
    // it takes long frames, up to twice the interval between logins.
    if (!engine->StepUntil(isDone, 0.5f))
        while (!isDone() && Time::Real() < deadline) engine->StepUneven(0.1f);
    ASSERT_TRUE(isDone()) << "commands are still open";
}

int WholeGame::UserId() { return UserService::Instance().UserId(); }

// ---- scenes and dialogs ----

static bool IsOpen(SceneManager::SceneEnum scene) {
    // There may be no manager yet, which counts as not open. A scene counts only when no change is
    // in progress.
    const SceneManager* const scenes = SceneManager::Find();
    return scenes && scenes->ActiveSceneEnum == scene && !scenes->SceneChangeInProgress();
}

bool WholeGame::IsAtHome() { return IsOpen(SceneManager::SceneEnum::MainScene); }
bool WholeGame::IsInLevel() { return IsOpen(SceneManager::SceneEnum::GamePlayScene); }
DialogBase* WholeGame::TopDialog() { return DialogService::Instance().CurrentDialog(); }

// ---- touches ----

void WholeGame::Tap(std::string_view name) {
    // The slash makes the name match from its start: "Button" finds ".../Button" but not
    // ".../BuyButton".
    const std::string ending = "/" + std::string(name);
    std::vector<const ButtonBase*> pressable;
    std::string report;
    // Starts afresh in every frame, since buttons may be gone by the next one. The pointers used
    // below thus come from the last frame that was run.
    const auto search = [&] {
        pressable.clear();
        report.clear();
        for (const ButtonBase* const button : AllButtons()) {
            const std::string path = PathOf(button->Object());
            if (!path.ends_with(ending)) continue;
            // An empty text means that a finger can reach the button. Otherwise it goes into the
            // report as the reason.
            const std::string obstacle = FindObstacle(*button);
            if (obstacle.empty()) pressable.push_back(button);
            report += "\n  " + path + " " + obstacle;
        }
        return !pressable.empty();
    };
    // The result isn't needed: the next line fails both for no button and for several.
    engine->StepUntil(search, 10);
    ASSERT_EQ(pressable.size(), 1u) << "Exactly one button named " << name << " must be pressable. Found:" << report;
    Tap(*pressable.front());
}

void WholeGame::Tap(const Component& target) {
    const auto* const button = dynamic_cast<const ButtonBase*>(&target);
    // A button is hit in its middle, which need not be its object's position.
    engine->Tap(button ? MiddleOf(*button) : target.Object()->Position().XY());
}

void WholeGame::TapBackdrop() {
    const CameraService& camera = CameraService::Instance();
    // The origin is the middle of the screen, so this is just inside the lower right corner. A
    // screen of 10 by 18 gives (4.9, -8.9).
    engine->Tap({camera.ScreenWidth / 2 - 0.1f, -camera.ScreenHeight / 2 + 0.1f});
}

// ---- the clock ----

int64_t WholeGame::Now() { return Time::ReadUtc() / 1000; }

void WholeGame::SetNow(int64_t seconds) {
    engine->SetUtc(seconds * 1000);
    engine->Step(2);
}

void WholeGame::ShiftDeviceClock(int64_t seconds) {
    // Needs a server. Its lead over the device shrinks by what the device gains, and does so
    // before PassTime() runs frames, so that none of them sees a wrong server time.
    server->secondsAhead -= seconds;
    PassTime(seconds);
}

// ---- the current level ----

bool WholeGame::PlayMove() {
    std::shared_ptr<MatchGroup> best;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        // Skips items that belong to no match type.
        if (cell->CurrentItem() && cell->CurrentItem()->MatchType == MatchType::None) continue;
        const auto group = MatchService::Instance().GetMatchGroup(*cell);
        // Only a larger group replaces the best one, so of groups of 3, 5 and 5 the first with 5
        // is tapped.
        if (group && (!best || group->MatchItems.size() > best->MatchItems.size())) best = group;
    }
    if (best) engine->Tap(best->MatchItems.front()->Object()->Position().XY());
    return best != nullptr;
}

void WholeGame::LeaveMoves(int count) {
    LevelMoveService& moves = LevelMoveService::Instance();
    // With 20 moves left and a count of 1, 19 more count as done.
    moves.MovesDone += moves.MovesLeft() - count;
    moves.UpdateMove();
}

void WholeGame::LeaveGoals(int amount) {
    LevelGoalService& goals = LevelGoalService::Instance();
    // The goal is a reference, so its amount is read anew after each decrease. Goals already at or
    // below the amount stay as they are.
    for (const LevelGoalService::LevelGoal& goal : goals.Goals())
        while (goal.Amount > amount) goals.DecreaseGoal(goal.GoalType);
}

void WholeGame::RunOutOfMoves() {
    // The last move is a real touch, so that the game itself notices that the moves have run out.
    // The board must offer a group.
    LeaveMoves(1);
    ASSERT_TRUE(PlayMove());
}

static bool IsWon() { return StateService::Instance().LevelWinFlowStarted; }

void WholeGame::Win() {
    LeaveGoals(0);
    ASSERT_TRUE(engine->StepUntil(IsWon));
}

void WholeGame::WinByPlaying() {
    LeaveGoals(1);
    const auto play = [this] {
        if (IsWon()) return true;
        // Waits while a lock is held, for example during a fall. Whether a move was found doesn't
        // matter here, as the next frame tries again.
        if (!StateService::Instance().IsAnyLockActive()) PlayMove();
        return false;
    };
    ASSERT_TRUE(engine->StepUntil(play, 60));
}

void WholeGame::WinAndLeave() {
    Win();
    const auto skip = [this] {
        // Taps only while no dialog is open, so that the skipping can't touch the dialog it waits
        // for.
        if (!TopDialog()) TapBackdrop();
        return Shown<AbstractLevelWonDialog>() != nullptr;
    };
    ASSERT_TRUE(engine->StepUntil(skip));
    Tap("ContinueButton");
    ASSERT_TRUE(engine->StepUntil([] { return IsAtHome() || IsInLevel(); }));
}

void WholeGame::Lose() {
    RunOutOfMoves();
    ASSERT_TRUE(WaitForDialog<EgoDialog>());
    const auto refuse = [this] {  // twice, if the offer first warns of what else is lost
        // Uses the Tap that hits at once, because waiting for a button would run frames inside
        // this condition. It repeats in each frame in which the offer is on top.
        if (const auto* const offer = Shown<EgoDialog>()) Tap(*offer->CloseButton);
        return Shown<LevelRetryDialog>() != nullptr;
    };
    ASSERT_TRUE(engine->StepUntil(refuse));
}

void WholeGame::LeaveNoPossibleMove() {
    Data::Level::ItemData crate;
    crate.set_itemtype(ItemType::CrateItem);
    // Empties a cell item by item until none is left and then puts in a single crate, so that no
    // group remains to be tapped.
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        while (ItemBase* const item = cell->LogicalItem()) item->Remove();
        ItemBuilder::Instance().CreateItemInCell(*cell, crate);
    }
    WaitForDialog<NoPossibleMovesDialog>();
}

// ---- checks ----

void WholeGame::ExpectFreeLocks() {
    // Ends the check here, because the locks below belong to services of the open scene. The other
    // checks go on after a failure, so that one run names every lock still held.
    ASSERT_TRUE(IsAtHome() || IsInLevel()) << "the scene is changing";
    EXPECT_EQ(SceneInput()->UILock.Count(), 0);
    if (IsInLevel()) {
        const StateService& level = StateService::Instance();
        EXPECT_EQ(level.MainLoopLock.Count(), 0);
        EXPECT_EQ(level.LogicLock.Count(), 0);
        EXPECT_EQ(level.FallLock.Count(), 0);
        EXPECT_EQ(level.InputLock.Count(), 0);
        EXPECT_EQ(level.WinLock.Count(), 0);
    } else {
        const MainSceneStateService& home = MainSceneStateService::Instance();
        EXPECT_EQ(home.LogicLock.Count(), 0);
        EXPECT_EQ(home.PageLock.Count(), 0);
        EXPECT_EQ(home.EpisodeActionLock.Count(), 0);
        EXPECT_EQ(home.EpisodePageLock.Count(), 0);
        EXPECT_EQ(home.EpisodeUnlockWithRewardAnimationLock.Count(), 0);
    }
}

// Compares with an empty list rather than a count, so that a failure prints the lines of the log.
void WholeGame::ExpectNoErrors() { EXPECT_EQ(ReadLog("Error |"), std::vector<std::string>()); }
