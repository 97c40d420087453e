/*
 * Shows the events a player takes part in alone, above all the marathon and the director's favor,
 * at home and inside levels. The fixture's helpers list the events, open the home scene and
 * dismiss the announcement, so that the tests begin with an event already running. Progress is
 * then made by winning levels or written directly into the event's service or storage.
 */
#include "board/StateService.h"
#include "event_ui/directors_favor/DirectorsFavorInfoDialog.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "event_ui/marathon/MarathonInfoDialog.h"
#include "events/EventGames.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "level/dialogs/LevelWonDialog.h"
#include "tour/Tour.h"

using namespace StepRewards;

// True while the object of that name exists in the main scene, which makes it a condition to wait
// on.
static bool IsCollecting() { return ScopeManager::MainSceneScope()->ScopeObject()->Find("MarathonCollectItem"); }

class EventTour : public WithEvents<Tour> {
protected:
    // Each step asks for 20, and the rewards follow in the given order. They are set before the
    // events open, so that the marathon starts with them.
    void OpenMarathon(const std::vector<std::string>& rewards) {
        SetMarathonSteps(20, rewards);
        OpenWithEvents({Kind::Marathon}, 41);
        DismissAnnouncement<MarathonInfoDialog>();
    }
    void OpenFavor(int state) {
        OpenWithEvents({Kind::DirectorsFavor}, 41);
        DismissAnnouncement<DirectorsFavorInfoDialog>();
        DirectorsFavorEventDao& dao = DirectorsFavorEventDao::Instance();
        // The state is written to the active entry, so the event must have been opened first.
        // Without an entry there would be no Id to read.
        dao.SetEventState(dao.GetActiveEntry()->Id, state);
    }
    void LookAfter(float seconds, std::string_view moment) {
        engine->StepSeconds(seconds);
        Look(moment);
    }
};

TEST_F(EventTour, Marathon_Announced) {
    OpenWithEvents({Kind::Marathon}, 41);
    WaitForDialog<MarathonInfoDialog>();
}

TEST_F(EventTour, Marathon_GrandPrize) {
    for (const auto& [moment, prize] : {std::pair("Lives", Lives), {"Choice", Choice}}) {
        SetMarathonSteps(20, {Hammer, prize});
        OpenWithEvents({Kind::Marathon}, 41);
        WaitForDialog<MarathonInfoDialog>();
        LookAfter(0.5f, moment);
    }
}

TEST_F(EventTour, Marathon_Steps) {
    OpenMarathon({DoubleScore, UnlimitedLives, BlueChest});
    // The first win reaches a step whose reward is then claimed, and the second win is looked at
    // after that reward has taken effect.
    WinWithMovesLeft(14);
    LookAfter(7, "Claim");
    Tap("TapToClaim");
    LookAfter(3, "Doubled");
    WinWithMovesLeft(2);
    // Collecting starts at a moment that depends on the way home, so the 0.9 seconds count from
    // its first sign.
    ASSERT_TRUE(engine->StepUntil(IsCollecting));
    LookAfter(0.9f, "Cubes");
    engine->StepSeconds(4);
}

TEST_F(EventTour, Marathon_QuitWarning) {
    OpenMarathon({Choice});
    MarathonEventService& marathon = MarathonEventService::Instance();
    // The reported 19 is one short of the 20 that OpenMarathon asks for, so the prize is close
    // when the level begins.
    marathon.OnInfoMetaReceived({marathon.GetCurrentEventId(), 0, 0, 0, 19, 0});
    LookAfter(1, "Home");
    EnterLevel();
    // Moves are played until one scores, with at most 20 tries. The assertion after the loop then
    // checks that leaving would bring the warning.
    for (int move = 0; move < 20 && marathon.LevelScore() == 0; ++move) {
        PlayMove();
        engine->StepSeconds(1);
    }
    ASSERT_TRUE(marathon.ShouldShowEventWarning());
    LookAtQuitWarnings();
}

TEST_F(EventTour, Favor_Info) {
    OpenFavor(1);
    OpenDialog<DirectorsFavorInfoDialog>();
}

TEST_F(EventTour, Favor_Level) {
    OpenFavor(2);
    Tap("PlayButton/Button");
    WaitForLevel();
    // The lock marks the start of the scene, which the two looks are timed from: the first after
    // 0.7 seconds, the second after 1.45.
    ASSERT_TRUE(engine->StepUntil([] { return StateService::Instance().DirectorsFavorWillBeThrownLock.IsLocked(); }));
    LookAfter(0.7f, "Presenter");
    LookAfter(0.75f, "Throw");
    engine->StepSeconds(3);
    LookAtQuitWarnings();
}

TEST_F(EventTour, Favor_Won) {
    OpenFavor(1);
    EnterLevel();
    engine->StepSeconds(2);
    // The moves are cut to one before the win, so that few are left over to be celebrated.
    LeaveMoves(1);
    Win();
    ASSERT_TRUE(WaitForDialog<LevelWonDialog>(40));
    LookAfter(5, "");
    Tap("ContinueButton");
    WaitForHome();
    engine->StepSeconds(4);
}

TEST_F(EventTour, Events_Home) {
    OpenWithEvents({Kind::Marathon, Kind::TrophyTournament, Kind::LightningDuel, Kind::DuckRace}, 45);
    // Announcements are closed once a second, which lets the home scene with its four events come
    // forward between them.
    for (int second = 0; second < 6; ++second) {
        DialogService::Instance().CloseAllDialogs();
        engine->StepSeconds(1);
    }
}

TEST_F(Tour, Events_WelcomeGift) {
    OpenHome(30);
    // The gift is played directly, so the plain fixture is enough and no event has to be listed.
    GiveLifeAnimation::GiveAndPlay(GiveLifeAnimation::Kind::TrophyTournament);
    engine->StepSeconds(2);
    Look();
    Tap("TapToClaim");
    engine->StepSeconds(1);
}
