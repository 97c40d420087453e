/*
 * Opens the home screen in various states, along with the dialogs for quitting and for missing
 * lives.
 */
#include "app/dialog/DialogService.h"
#include "data/inventory/LifeService.h"
#include "home/prompts/GameQuitDialog.h"
#include "level/dialogs/FreeLivesDialogs.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "tour/Tour.h"

TEST_F(Tour, Home_NewPlayer) { OpenHome(); }

TEST_F(Tour, Home_BeforeHardLevel) { OpenHome(20); }

TEST_F(Tour, Home_AfterWin) {
    OpenLevel(7);
    WinAndLeave();
    // Long enough for the rewards to take off and too short for them to land; the step after the
    // picture lets them finish.
    engine->StepSeconds(1.2f);
    Look();  // the star and the coins are in the air
    engine->StepSeconds(2);
}

TEST_F(Tour, Home_QuitDialog) {
    OpenHome();
    engine->PressBack();
    WaitForDialog<GameQuitDialog>();
}

TEST_F(Tour, Lives_OutOfLivesAtHome) {
    OpenHome(7);
    // Uses up lives until one is refused, so that the play button opens the dialog instead of a
    // level.
    while (LifeService::Instance().TryUseLife()) {
    }
    Tap("PlayButton/Button");
    WaitForDialog<OutOfLivesDialog>();
}

TEST_F(Tour, Lives_AskTeam) {
    OpenHome(30);
    OpenDialog<FreeLivesAskLivesDialog>();
}

TEST_F(Tour, Lives_JoinTeam) {
    OpenHome(30);
    OpenDialog<FreeLivesJoinTeamDialog>();
}
