/*
 * Settles the result of a step and then shows it. `OnStart` first advances the stage, gives the
 * reward and decides whether the run is over, all before any animation. The routine then waits for
 * the board to rest, adds up the statistics, and either slides the next board in or opens the won
 * dialog. If the next board can't be built, the run is closed as if it had ended there. Input and
 * the main loop stay locked while the boards move.
 */
#include "level/parties/labyrinth/LabyrinthWinLevel.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/util/LockHolds.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/specials/RocketService.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/quit/AbstractLevelQuitDialog.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LabyrinthStatisticService.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/parties/labyrinth/TopPanelControllerLabyrinthParty.h"
#include "level/parties/labyrinth/pieces/LabyrinthMoleAnimationController.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/ui/bottom/SettingsMenuController.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

REGISTER_COMPONENT(LabyrinthWinLevel);

static constexpr float MoveDelay = 0.35f, MoveDuration = 1;

static LabyrinthMoleAnimationController& Mole() { return *GamePlayLabyrinthPartyService::Instance().Mole; }

void LabyrinthWinLevel::OnStart() {
    // Back may have been pressed right after the last tap. The dialog would be gone with the attempt, without giving
    // the song back.
    if (auto* const quit = DialogService::Instance().GetOpenedTopDialog<AbstractLevelQuitDialog>())
        quit->OnCloseButtonPressed();
    LabyrinthParty& run = *LabyrinthPartyService::Instance().ActiveLabyrinth;
    // A lost step with gold also comes here, but without the flag, so its stage doesn't advance
    // and earns nothing.
    if (GamePlayLabyrinthPartyService::Instance().LevelWinSequenceStarted) {
        run.IncreaseCurrentStageIndex();
        run.TryGivePassedStageReward();
    }
    // This looks at the stage after it has advanced. A tunnel finished with the very last move
    // counts as passed and also ends the run, since no move is left for the next board.
    if (run.ReachedToEndSuccessfully() || !LevelMoveService::Instance().AreMovesLeft())
        run.ShouldPlayLabyrinthWin = true;
    if (run.ShouldPlayLabyrinthWin) LabyrinthPartyService::Instance().ClaimRewards();  // before the show
    AbstractWinLevel::OnStart();
    WinLevelAnimations->Start();
}

Routine LabyrinthWinLevel::PlayWinLevelAnimations() {
    LabyrinthPartyService& party = LabyrinthPartyService::Instance();
    // Reset before the waits, so that the wait for the coins below can't be satisfied by an
    // earlier tunnel's animation.
    party.SetCoinAnimationStatus(false);
    co_await Until(IsBoardAtRest);  // the mole holds the logic lock until it has reached the reward
    LockHold logic = StateService::Instance().LogicLock.Hold();
    // The stage has advanced by now, and the old board is still in place. Both are needed, and
    // building the next step would replace the board.
    LabyrinthStatisticService::Instance().IncreaseStates();

    if (!party.ActiveLabyrinth->ShouldPlayLabyrinthWin) {
        // If the reward had been claimed before, there is no coin animation to wait for, and a
        // short pause takes its place.
        co_await (party.IsPreviousRewardClaimed() ? Seconds(0.5f)
                                                  : Until([&party] { return party.IsCoinAnimationPlayed; }));
        co_await While([] { return RocketService::Instance().AnyRocketExists(); });
        // This ends the attempt and kills this routine, so nothing may be awaited afterwards.
        if (PlayNextLevelAnimation()) co_return;
        // `OnStart` skipped the claim because the run was expected to go on, so it is made up for
        // here.
        party.ClaimRewards();  // the run ends here
    }
    co_await Seconds(0.1f);
    logic.Release();
    co_await Seconds(0.2f);
    // The base's version is named because the override in this class does nothing. Here the song
    // really has to end.
    AbstractWinLevel::StopSong();
    TryShowWinDialog();
}

// The order matters: the old exit's height is read, the mole detached and the board's picture
// cloned before the build replaces the attempt they belong to.
bool LabyrinthWinLevel::PlayNextLevelAnimation() {
    Level& level = Level::Instance();
    const float exitY = LevelLabyrinthPartyService::Instance().Plan.ExitTilePosition;
    Mole().DetachLevel();
    SceneObject* const oldBoard = ClonePicture(level.LevelContainer.Get(), Object());
    if (!LabyrinthPartyService::Instance().BuildNewLabyrinthStepLevel()) {
        // The old board is still there, so its picture isn't needed.
        Destroy(oldBoard);
        return false;
    }
    // Puts the new board so far below the old exit that its entrance tunnel fits between them.
    // With an entrance size of 4 and a height of 9, the distance is 4 + 4 + 1 = 9, so an exit at
    // -6 puts the container at -15.
    const int distance = LevelLabyrinthPartyService::Instance().Plan.EntranceSize + level.Grid->Height / 2 + 1;
    level.LevelContainer->SetPosition(Vec3(0, exitY - float(distance), 0));
    Mole().MoveToNextLevel();
    MoveBoards(*oldBoard);
    return true;
}

void LabyrinthWinLevel::MoveBoards(SceneObject& oldBoard) {
    StateService& state = StateService::Instance();
    // The callback below shares ownership of the locks, since they must outlast this method.
    const auto locks = std::make_shared<LockHolds>(state.MainLoopLock, state.InputLock);
    const float restY = LevelStrategyService::Instance().GetLevelContainerOffset();

    Sequence move(this);
    move.InsertCallback(MoveDelay, [] { TopPanelControllerLabyrinthParty::Current().UpdateProgressBarRatio(true); });
    // Both boards start at 0.35 s and arrive at 1.35 s, the new one at its resting height and the
    // old one a screen's height up.
    move.Insert(MoveDelay, MoveWorldYTo(Level::Instance().LevelContainer, restY, MoveDuration));
    move.Insert(MoveDelay, MoveWorldYTo(&oldBoard, CameraService::Instance().ScreenHeight, MoveDuration));
    // The settings button would lie on passing cubes.
    SceneObject* const settings = GamePlaySceneUI::Instance().SettingsMenu()->SettingsButton->Object();
    // The fade lasts as long as the delay, so the button is gone when the boards start to move.
    move.Insert(0, FadeBelowTo(settings, 0, MoveDelay));
    move.OnComplete([this, settings = Ref<SceneObject>(settings)] {
        FadeBelowTo(settings, 1, MoveDelay);
        ItemBuilder::Instance().SetFillPoint();
        Destroy(this);
    });
    // Unlocking and removing the old picture belong to the kill and not to the completion, so that
    // a move cut short doesn't leave the game locked.
    move.OnKill([locks, oldBoard = Ref<SceneObject>(&oldBoard)] {
        locks->Release();
        Destroy(oldBoard.Get());
    });
}
