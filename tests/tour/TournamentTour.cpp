/*
 * Follows a trophy tournament from its announcement through the standings to its result.
 * WithTournament wraps Tour and supplies the steps. The three result rows differ in what they pass
 * to JoinWith(): 500 and 120 lead to a reward that is claimed, 9 to none.
 */
#include "tour/Tour.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "event_ui/trophy_tournament/TrophyTournamentParticipantEntry.h"
#include "events/TournamentGame.h"

using TournamentTour = WithTournament<Tour>;

TEST_F(TournamentTour, Tournament_Joining) {
    Announce();
    engine->StepSeconds(0.75f);
    Look("Announced");
    StartLevel();
    engine->StepSeconds(2);
    Look("FirstTry");
    WinAndLeave();
    TakeGift();
    engine->StepSeconds(0.55f);
    Look("Trophies");
    WaitForDialog<TrophyTournamentProgressDialog>();
    engine->StepSeconds(1);
    Look("Leading");
}

TEST_F(TournamentTour, Tournament_Standings) {
    JoinWith(40);
    // A day passes before the standings are opened.
    PassTime(StandIn::Day);
    Tap(Display);
    const auto* const dialog = WaitForDialog<TrophyTournamentProgressDialog>();
    engine->StepSeconds(1);
    Tap(*dialog->Entries()[0]->Object()->GetComponent<TrophyTournamentParticipantEntry>()->RewardSprite);
    engine->StepSeconds(0.5f);
    Look("Bubble");
    TapBackdrop();
    dialog->VerticalScrollableArea->ScrollContentToBottom();
    engine->StepSeconds(0.5f);
    Look("End");
}

TEST_F(TournamentTour, Tournament_Won) {
    JoinWith(500);
    FinishAs();
    engine->StepSeconds(0.5f);
    Look("Result");
    // The reward is claimed before OpenReward(), and the row ends once the info dialog has
    // followed.
    Tap("ClaimButton");
    engine->StepSeconds(1.6f);
    Look("Chest");
    OpenReward();
    WaitForDialog<TrophyTournamentInfoDialog>();
}

TEST_F(TournamentTour, Tournament_Placed) {
    JoinWith(120);
    FinishAs();
    engine->StepSeconds(0.5f);
    Look();
    Tap("ClaimButton");
    OpenReward();
    WaitForDialog<TrophyTournamentInfoDialog>();
}

TEST_F(TournamentTour, Tournament_NoReward) {
    JoinWith(9);
    // TearDown takes this row's picture and closes the result by its close button.
    FinishAs();
}
