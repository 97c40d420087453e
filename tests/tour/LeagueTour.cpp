/*
 * Walks through the Champions League, from the offer to join, through won and lost rounds, to the
 * standings, the awards and the final result. A test first brings the league into the state it
 * needs with the fixture's helpers, then alternates taps, stretches of engine time and labelled
 * looks. The step lengths belong to the script: a look taken sooner or later would meet another
 * moment of the same animation.
 */
#include "event_ui/achievements/AchievementInfoDialog.h"
#include "event_ui/achievements/AchievementTutorialDialog.h"
#include "event_ui/champions_league/ChampionsLeagueTutorialDialog.h"
#include "events/LeagueGame.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "level/extra_moves/EgoDialog.h"
#include "tour/Tour.h"

using LeagueTour = WithLeague<Tour>;

TEST_F(LeagueTour, League_Joining) {
    Offer();
    engine->StepSeconds(1);
    Look("Offer");
    Tap("JoinButton");
    engine->StepSeconds(0.6f);
    Look("Expanding");
    WaitForDialog<ChampionsLeagueTutorialDialog>();
    engine->StepSeconds(1.2f);
    Look("Tutorial");
    Tap("ContinueButton");
    engine->StepSeconds(3);
    Look("Home");
}

TEST_F(LeagueTour, League_AllEvents) {
    Join();
    using enum StandIn::EventKind;
    // The calendar is narrowed before the restart, so that the game that comes up already finds
    // these seven kinds listed.
    server->Calendar().ListOnly(
        {ChampionsLeague, DirectorsFavor, Marathon, TrophyTournament, LightningDuel, DuckRace, TeamQuest});
    Restart(60);
    WaitForBackend();
    // Dialogs that opened during one second are closed at the start of the next. Those of the
    // sixth second stay open at the end.
    for (int second = 0; second < 6; ++second) {
        DialogService::Instance().CloseAllDialogs();
        engine->StepSeconds(1);
    }
}

TEST_F(LeagueTour, League_Round) {
    Join();
    CountWins(2);
    StartRound();
    engine->StepSeconds(3);
    Look("Board");
    Win();
    engine->StepSeconds(0.5f);
    engine->Tap({});
    engine->StepSeconds(3.6f);
    Look("Won");
    Tap("ContinueButton");
    WaitForHome();
    engine->StepSeconds(4);
}

TEST_F(LeagueTour, League_Lost) {
    Join();
    StartRound();
    engine->StepSeconds(3);
    // Running out of moves does not end the round at once. The offer of extra moves comes first,
    // and closing it leads on to the retry.
    RunOutOfMoves();
    WaitForDialog<EgoDialog>();
    engine->StepSeconds(1.5f);
    Look("ExtraMoves");
    Tap("CloseButton");
    engine->StepSeconds(1.5f);
    Look("Retry");
}

TEST_F(LeagueTour, League_Standings) {
    Join();
    CountWins(6);
    PassTime(2 * StandIn::Day);
    Tap(Display);
    engine->StepSeconds(1);
    Look("Group");
    Tap("CloseButton");
    MainSceneUI::Instance().ChangePage(Pages::LeaderboardPageIndex, true);
    engine->StepSeconds(1.5f);
    Look("Leaderboard");
}

TEST_F(LeagueTour, League_Awards) {
    Join();
    // Nine wins are counted beforehand and the round won next makes ten, after which an award is
    // expected.
    CountWins(9);
    WinRound();
    WaitForAward();
    Look("Earned");
    engine->Tap({});
    engine->StepSeconds(1.3f);
    Look("Landed");
    Tap(AwardsButton);
    engine->StepSeconds(0.5f);
    Look("Overview");
    Tap("CompleteXRounds/Button");
    engine->StepSeconds(0.6f);
    Look("Detail");
    Tap("BackgroundButton");
    Tap("InfoButton");
    engine->StepSeconds(1.2f);
    Look("Tutorial");
    Tap("ContinueButton");
}

TEST_F(LeagueTour, League_Won) {
    Join();
    // After wins the return has a fixed order: the award, the achievement dialog, the result, and
    // after the claim the offer of the next league.
    CountWins(70);
    ComeBackAfterTheEnd();
    WaitForAward();
    engine->Tap({});
    WaitForDialog<AchievementInfoDialog>();
    engine->StepSeconds(0.5f);
    Look("Awards");
    Tap("CloseButton");
    WaitForDialog<ChampionsLeagueResultDialog>();
    engine->StepSeconds(0.6f);
    Look("Result");
    Tap("ClaimButton");
    engine->StepSeconds(1.6f);
    Look("Coins");
    TakeReward();
    WaitForDialog<ChampionsLeagueJoinDialog>();
    Tap("JoinButton");
    // The join dialog has to be gone before the awards button is tapped, so this waits for the
    // state and not for a fixed time.
    engine->StepUntil([] { return !TopDialog(); });
    Tap(AwardsButton);
    engine->StepSeconds(0.5f);
    Look("AwardsOfBefore");
}

TEST_F(LeagueTour, League_NoReward) {
    Join();
    // Without counted wins no award comes first. The result is the first dialog expected, and
    // claiming it leads to the next offer with no reward to take in between.
    ComeBackAfterTheEnd();
    WaitForDialog<ChampionsLeagueResultDialog>();
    engine->StepSeconds(0.6f);
    Look();
    Tap("ClaimButton");
    WaitForDialog<ChampionsLeagueJoinDialog>();
}
