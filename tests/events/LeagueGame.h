#pragma once

#include "app/dialog/DialogService.h"
#include "data/user/UserService.h"
#include "event_ui/achievements/AchievementClaimText.h"
#include "event_ui/champions_league/ChampionsLeagueBackgroundController.h"
#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"
#include "event_ui/champions_league/ChampionsLeagueJoinDialog.h"
#include "event_ui/champions_league/ChampionsLeagueResultDialog.h"
#include "event_ui/champions_league/ChampionsLeagueViewService.h"
#include "events/achievements/AchievementDataService.h"
#include "events/achievements/AchievementService.h"
#include "game/WholeGame.h"
#include "server/InProcessServer.h"
#include "tutorials/MainTutorialService.h"

/// Adds the steps of a champions league to a whole-game fixture.
template <class Game> class WithLeague : public Game {
protected:
    using State = ChampionsLeagueServiceState;
    using Fault = StandIn::Fault;
    static constexpr const char* Display = "ChampionsLeagueEventDisplay/ScaleFixer/Button";
    static constexpr const char* AwardsButton = "AchievementDisplay/Button";

    WithLeague() {
        if (!this->server) this->StartServer();
        this->server->Calendar().ListOnly({StandIn::EventKind::ChampionsLeague});
    }

    static ChampionsLeagueEventService& League() { return ChampionsLeagueEventService::Instance(); }
    static AchievementProcessorBase& Award(AchievementType type) {
        return AchievementService::Instance().GetAchievementProcessor(type);
    }

    /// Returns with the offer on screen.
    void Offer() {
        this->OpenHome(1001);
        this->WaitForBackend();
        UserService::Instance().ChangeNickname("Ann");
        ASSERT_TRUE(this->template WaitForDialog<ChampionsLeagueJoinDialog>());
    }
    /// Returns at home with no dialog open. Nothing is explained, and the standings don't open by themselves.
    void Join() {
        Offer();
        MainTutorialService::SetChampionsLeagueTutorial();
        AchievementDataService::SetTutorialShown(true);
        this->Tap("JoinButton");
        ASSERT_TRUE(this->engine->StepUntil([] { return !Game::TopDialog(); }));
        League().SetCurrentEventSeen();
        this->engine->StepSeconds(1);  // the panels slide back in
    }
    void StartRound() {
        this->Tap("PlayButton/Button");
        ASSERT_TRUE(this->WaitForLevel());
    }
    void WinRound() {
        StartRound();
        this->WinAndLeave();
    }
    /// Enters a round and counts so many wins in it, then restarts the game, which presents nothing.
    void CountWins(int count) {
        StartRound();
        for (int i = 0; i < count; ++i) {
            if (i > 0) League().OnLevelStart();
            League().OnLevelWin();
        }
        this->WaitForBackend();
        this->Restart();
        this->WaitForBackend();
    }
    /// Returns when a presented achievement waits for its tap.
    void WaitForAward() {
        ASSERT_TRUE(this->engine->StepUntil([] {
            return ChampionsLeagueViewService::Instance()
                .GetBackgroundController()
                .Object()
                ->GetComponentBelow<AchievementClaimText>();
        }));
        this->engine->StepSeconds(4);
    }
    void ComeBackAfterTheEnd() { this->Restart(League().RemainingTime() + 60); }
    /// After "Claim": taps the reward and lets it fly.
    void TakeReward() {
        this->engine->StepSeconds(1);
        this->engine->Tap({});
        ASSERT_TRUE(this->engine->StepUntil([] { return !Game::template Shown<ChampionsLeagueResultDialog>(); }));
    }
};
