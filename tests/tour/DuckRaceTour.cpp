/*
 * Plays the duck race from the home screen and from levels, and takes pictures on the way:
 * joining, the quit warning, a won race and a lost one. Each test announces the event first, since
 * joining depends on it. The short steps before a picture let animations reach the wanted moment.
 */
#include "app/ui/touch/ActionButton.h"
#include "event_ui/duck_race/DuckRaceEventDisplay.h"
#include "events/DuckRaceGame.h"
#include "tour/Tour.h"

using RaceTour = DuckRaceGame<Tour>;

TEST_F(RaceTour, DuckRace_Joining) {
    Announce("[5]");
    engine->StepSeconds(1);
    Look("Join");
    Tap("InfoButton");
    engine->StepSeconds(1.5f);
    Look("Tutorial");
    engine->Tap({0, 0});
    Join();
    PassTime(900);
    engine->StepSeconds(4);
    Look("Race");
    // Only a lane whose first medal is showing has its trophy tapped, which brings up the prize
    // for the picture.
    for (const auto& lane : Shown<DuckRaceInfoDialog>()->Lanes)
        if (lane->Trophy->Medals[0]->IsActiveInHierarchy()) Tap(*lane->Trophy->TrophyButton);
    engine->StepSeconds(0.5f);
    Look("Prize");
    LeaveForLevel();
    Lose();
    engine->StepSeconds(1);
    Look("Banner");
    Tap("RetryButton");
    engine->StepSeconds(4);
    PassTime(2700);
    WinAndLeave();
    // Waits for the bubble itself, because the time until it appears after the win isn't fixed
    // here.
    ASSERT_TRUE(engine->StepUntil([] { return DuckRaceEventDisplay::Find()->InfoBubble->Object()->IsActive(); }));
    engine->StepSeconds(0.5f);
    Look("Display");
    engine->StepSeconds(4);
}

TEST_F(RaceTour, DuckRace_JoiningFromALevel) {
    Announce("[5]");
    LeaveForLevel();
    Lose();
    engine->StepSeconds(1);
    Look("Banner");
    // Has to be set before the tap that opens the race dialog.
    Race().SetTutorialShown(true);
    Tap("StartButton");
    WaitForDialog<DuckRaceInfoDialog>();
    engine->StepSeconds(3);
    Tap("CloseButton");
    Collect();
    EXPECT_FALSE(Race().IsWelcomeGiftDue());
}

TEST_F(RaceTour, DuckRace_QuitWarning) {
    Announce("[5]");
    Join();
    LeaveForLevel();
    LookAtQuitWarnings();
}

TEST_F(RaceTour, DuckRace_Winning) {
    Announce("[1]");
    Join();
    LeaveForLevel();
    WinAndLeave();
    WaitForDialog<DuckRaceInfoDialog>();
    engine->StepSeconds(3.5f);
    Look("Won");
    Tap("ClaimButton");
    engine->StepSeconds(2);
    Look("Chest");
    Collect();
    WaitForDialog<DuckRaceJoinDialog>();
    engine->StepSeconds(1);
}

TEST_F(RaceTour, DuckRace_Losing) {
    Announce("[5]");
    Join();
    // No level is won in this time, so the race is lost by waiting.
    PassTime(LostRaceSeconds);
    engine->StepSeconds(5);
    Look("Lost");
}
