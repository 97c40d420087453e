/*
 * Pictures a lightning duel from its rules and the search for an opponent to a level, the result
 * and the next round. The tests announce the duel and wait for states of its dialog where the
 * length of a step isn't known in advance.
 */
#include "app/ReadLog.h"
#include "event_ui/lightning_duel/LightningDuelJoinTutorial.h"
#include "events/DuelGame.h"
#include "level/dialogs/AbstractLevelWonDialog.h"
#include "tour/Tour.h"

using DuelTour = WithDuel<Tour>;

TEST_F(DuelTour, Duel_Joining) {
    Announce(true);
    WaitForDialog<LightningDuelTutorialDialog>();
    engine->StepSeconds(1.2f);
    Look("Rules");
    Tap("ContinueButton");
    engine->StepSeconds(1.2f);
    Look("Arrow");
    Tap("ActionButton");
    engine->StepSeconds(1);
    Look("Search");
    WaitFor(InfoDialog::State::Playing);
}

TEST_F(DuelTour, Duel_Level) {
    Announce();
    Join();
    PassTime(600);
    Tap("ActionButton");
    // There is no session scope until the level has loaded, so it is checked for null before its
    // object is searched for the start animation.
    engine->StepUntil([] {
        const ServiceScope* const session = ScopeManager::LevelSessionScope();
        return session && session->ScopeObject()->Find("LightningDuelLevelStart");
    });
    engine->StepSeconds(0.7f);
    Look("FaceOff");
    UseMagnet();
    engine->StepSeconds(0.8f);
    Look("Magnet");
    engine->StepSeconds(2);
    Win();
    WaitForDialog<AbstractLevelWonDialog>();
    engine->StepSeconds(4);
    Look("Won");
    Tap("ContinueButton");
    WaitForHome();
    // The progress animation is timed from the moment its task shows up in the log, not from the
    // arrival at home.
    engine->StepUntil([] { return !ReadLog("Running flow task LightningDuelProgressFlowTask").empty(); });
    engine->StepSeconds(0.6f);
    Look("Home");
    Tap(Display);
    engine->StepSeconds(1.2f);
    Look("Running");
}

TEST_F(DuelTour, Duel_Won) {
    Announce();
    Join();
    // A positive lead wins the duel, and the negative one in the next test loses it.
    FinishWithLead(40);
    engine->StepSeconds(1.2f);
    Look("Result");
    Tap("ClaimButton");
    WaitForDialog<InfoDialog>();
    Tap("ActionButton");
    engine->StepSeconds(3.3f);
    Look("Stakes");
    WaitFor(InfoDialog::State::Playing);
}

TEST_F(DuelTour, Duel_Lost) {
    Announce();
    Join();
    FinishWithLead(-60);
}
