/*
 * Plays reflex levels and labyrinth runs for the tests by tapping the real board. The moves come
 * from the players in PartyPlayers, and the helpers step the engine between taps until the board
 * is ready. An ASSERT that fails here leaves only the helper, so the calling test goes on with the
 * failure recorded.
 */
#include "parties/PartyRuns.h"

#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "engine/test/TestEngine.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "play_levels/PartyPlayers.h"

static LabyrinthParty& Run() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }

void PartyRuns::TapCell(TestEngine& engine, GridPoint cell) {
    engine.Tap(Level::Instance().Grid->Container->LocalToWorld(cell.ToVec2()));
}

void PartyRuns::WaitForCountdown(TestEngine& engine) {
    ASSERT_TRUE(engine.StepUntil([] { return LevelReflexPartyService::Instance().IsCountdownRunning(); }));
}

// A match counts once however many points it brings, so doubled scores don't end the loop early.
// The score is read right after the tap, with no step in between. The limit of 200 passes keeps a
// board without progress from looping forever.
void PartyRuns::CatchColors(TestEngine& engine, int count) {
    const LevelReflexPartyService& reflex = LevelReflexPartyService::Instance();
    for (int taps = 0; count > 0 && !reflex.IsLevelTargetReached(); ++taps) {
        ASSERT_LT(taps, 200);
        engine.StepUntil([] { return !StateService::Instance().FallExist; });
        const int score = reflex.Score;
        if (const auto move = ChooseReflexMove(reflex.TargetMatchType)) TapCell(engine, *move);
        count -= reflex.Score > score;
    }
}

int PartyRuns::Dig(TestEngine& engine, int moves) {
    LabyrinthPlayer player(1);
    for (int made = 0; made < moves; ++made) {
        const auto move = player.ChooseMove();
        if (!move) return made;
        TapCell(engine, *move);
        engine.Step(3);
    }
    return moves;
}

// The stage number alone is not enough, since taps are of no use while the input is locked.
void PartyRuns::WaitForStage(TestEngine& engine, int stage) {
    ASSERT_TRUE(engine.StepUntil(
        [stage] { return Run().CurrentStage == stage && !StateService::Instance().InputLock.IsLocked(); }));
}

// The total includes the moves already made: with 12 done and 50 to be left it becomes 62. The
// level's move service gets the same pair, or it would go on counting from the old total.
void PartyRuns::LeaveRunMoves(int count) {
    Run().InitialMoveCount = Run().CurrentMovesDone + count;
    LevelMoveService::Instance().Initialize(Run().InitialMoveCount, Run().CurrentMovesDone);
}
