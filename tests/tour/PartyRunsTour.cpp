/*
 * Plays reflex and labyrinth parties from start to end, one won and one lost of each.
 * Parties::Enter adds a party and starts it at once, without the party list. The PartyRuns helpers
 * then play the board, and the tests wait for a state of the game where a fixed time would be too
 * loose, such as a lost life or a new stage.
 */
#include "app/scene/SceneManager.h"
#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "level/parties/labyrinth/LabyrinthLevelDialogs.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/parties/reflex/ReflexLevelDialogs.h"
#include "parties/PartyGame.h"
#include "parties/PartyRuns.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/reflex/ReflexPartyService.h"
#include "tour/Tour.h"

using namespace PartyRuns;

namespace {
struct Parties : PartyGame {
    // Adds a party at the given level and goes straight into it. Whatever is not Reflex is treated
    // as a labyrinth, and the pointer casts are unchecked, so only these two types may be passed.
    // The home scene is open already when the tests call this.
    static void Enter(PartyType type, int levelNo) {
        const auto party = AddParty(type, levelNo);
        if (type == PartyType::Reflex)
            ReflexPartyService::Instance().PlayReflexParty(std::static_pointer_cast<ReflexParty>(party));
        else
            LabyrinthPartyService::Instance().PlayLabyrinthParty(std::static_pointer_cast<LabyrinthParty>(party));
        // The party is chosen first, so that the scene opens with its level.
        SceneManager::Instance().OpenGameplayScene();
    }
};
}  // namespace

TEST_F(Tour, Reflex_Won) {
    OpenHome(45);
    Parties::Enter(PartyType::Reflex, 1);
    WaitForLevel();
    engine->StepSeconds(1);
    Look("Start");
    // The colours are caught in portions of 2, 7 and 99, so that the looks in between meet the run
    // at different points. The last portion is large enough to carry it to the end.
    CatchColors(*engine, 2);
    engine->StepSeconds(2.7f);
    Look("Countdown");
    WaitForCountdown(*engine);
    CatchColors(*engine, 7);
    engine->StepSeconds(1.1f);
    Look("Streak");
    CatchColors(*engine, 99);
    engine->StepSeconds(1.6f);
    Look("Ball");
    WaitForDialog<ReflexLevelWonDialog>();
    engine->StepSeconds(3);
    Look("Reward");
    Tap("ContinueButton");
    WaitForHome();
    engine->StepSeconds(5);
}

TEST_F(Tour, Reflex_Lost) {
    OpenHome(45);
    Parties::Enter(PartyType::Reflex, 34);
    WaitForLevel();
    WaitForCountdown(*engine);
    CatchColors(*engine, 4);
    // The heart breaks just as the life count drops, so the test waits for the count itself and
    // looks 0.15 seconds later.
    engine->StepUntil([] { return LevelReflexPartyService::Instance().Life == 3; });
    engine->StepSeconds(0.15f);
    Look("HeartBreak");
    engine->PressBack();
    engine->StepSeconds(1);
    Look("Quit");
    Tap("Body/QuitButton");
    WaitForDialog<ReflexLevelRetryDialog>();
    engine->StepSeconds(1);
    Look("Retry");
}

TEST_F(Tour, Labyrinth_Won) {
    OpenHome(45);
    Parties::Enter(PartyType::Labyrinth, 1);
    WaitForLevel();
    // The moves are set before the first tap, so that they last for the digging through all three
    // stages.
    LeaveRunMoves(40);
    engine->StepSeconds(1);
    Look("Start");
    for (const int row : {8, 6, 4, 3}) TapCell(*engine, {5, row});
    engine->StepSeconds(1.1f);
    Look("Burrowing");
    TapCell(*engine, {5, 0});
    // The wait ends when no lock is active, or after 1.9 seconds at the latest. Its result is not
    // checked, so the look is taken either way.
    engine->StepUntil([] { return !StateService::Instance().IsAnyLockActive(); }, 1.9f);
    Look("Gold");
    // The level number changes while the descent is still running, which makes it the mark for a
    // look in the middle. Waiting for the stage would come too late.
    engine->StepUntil([] { return LevelDataService::Instance().LevelNo == 3; });
    engine->StepSeconds(0.65f);
    Look("Descent");
    WaitForStage(*engine, 1);
    // Four digs leave the second stage unfinished for the look, and the call without a count
    // finishes it.
    Dig(*engine, 4);
    engine->StepSeconds(3);
    Look("Second");
    Dig(*engine);
    WaitForStage(*engine, 2);
    engine->StepSeconds(1);
    Look("Third");
    Dig(*engine);
    WaitForDialog<LabyrinthLevelWonDialog>();
    engine->StepSeconds(3);
    Look("Reward");
    Tap("ContinueButton");
    WaitForHome();
    engine->StepSeconds(5);
}

TEST_F(Tour, Labyrinth_Lost) {
    OpenHome(45);
    Parties::Enter(PartyType::Labyrinth, 70);
    WaitForLevel();
    WaitForStage(*engine, 0);
    // Five moves less four digs leave one for the look. After the quit dialog has been closed
    // again, the single dig below uses it up and the run is lost.
    LeaveRunMoves(5);
    Dig(*engine, 4);
    engine->StepSeconds(3);
    Look("LastMove");
    engine->PressBack();
    engine->StepSeconds(1);
    Look("Quit");
    Tap("Body/BackButton");
    engine->StepSeconds(1);
    Dig(*engine, 1);
    WaitForDialog<LabyrinthLevelRetryDialog>();
    engine->StepSeconds(1);
    Look("Retry");
}
