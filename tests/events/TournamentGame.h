#pragma once

#include "app/dialog/DialogService.h"
#include "data/user/UserService.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "event_ui/trophy_tournament/TrophyTournamentClaimDialog.h"
#include "event_ui/trophy_tournament/TrophyTournamentInfoDialog.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "game/WholeGame.h"
#include "protocol/events/trophyTournamentInfoResponseMessage.pb.h"
#include "server/InProcessServer.h"

/// Adds the steps of a trophy tournament to a whole-game fixture.
template <class Game> class WithTournament : public Game {
protected:
    using InfoReply = Messages::TrophyTournamentInfoResponseMessage;
    static constexpr const char* Display = "TrophyTournamentEventDisplay/ScaleFixer/Button";

    static TrophyTournamentEventService& Tournament() { return TrophyTournamentEventService::Instance(); }

    /// Returns with the announcement on screen, a minute into the tournament.
    void Announce(const char* nickname = "Ann") {
        if (!this->server) this->StartServer();
        this->OpenHome(54);
        this->WaitForBackend();
        if (*nickname) UserService::Instance().ChangeNickname(nickname);
        this->server->Calendar().ListOnly({StandIn::EventKind::TrophyTournament});
        this->server->Calendar()[StandIn::EventKind::TrophyTournament].lead = 0;  // begins with the test
        this->Restart(60);
        ASSERT_TRUE(this->template WaitForDialog<TrophyTournamentInfoDialog>());
    }
    /// Starts a level by the announcement's button or by the home scene's.
    void StartLevel() {
        this->Tap(Game::TopDialog() ? "PlayButton" : "PlayButton/Button");
        ASSERT_TRUE(this->WaitForLevel());
    }
    void TakeGift() {
        ASSERT_TRUE(this->engine->StepUntil(GiveLifeAnimation::IsPlaying));
        this->engine->StepSeconds(1.2f);
        this->engine->Tap({});
        ASSERT_TRUE(this->engine->StepUntil([] { return !GiveLifeAnimation::IsPlaying(); }));
    }
    /// Joins with so many trophies, without playing. Returns at home, with no dialog open.
    void JoinWith(int trophies) {
        Announce();
        this->Tap("CloseButton");
        const auto meta = TrophyTournamentMetaDao::Instance().GetActiveEntry();
        meta->State = TrophyTournamentState::Joined;
        meta->Progress = trophies;
        meta->Sync = SyncState::NeedSync;
        TrophyTournamentMetaDao::Instance().UpdateEntity(meta);
        this->Restart();
        ASSERT_TRUE(this->template WaitForDialog<TrophyTournamentProgressDialog>());
        this->WaitForBackend();
        this->Tap("CloseButton");
    }
    /// Comes back after the end, to the result. The server reports that rank, whatever its list says.
    TrophyTournamentClaimDialog* FinishAs(std::optional<int> rank = {}) {
        if (rank)
            this->server->Order(
                StandIn::Fault::Edit<InfoReply>([rank](InfoReply& reply) { reply.set_rank(*rank); }).Times(2));
        this->Restart(Tournament().RemainingTime() + 60);
        auto* const dialog = this->template WaitForDialog<TrophyTournamentClaimDialog>();
        this->WaitForBackend();
        return dialog;
    }
    /// After "Claim": opens the reward and lets it fly.
    void OpenReward() {
        this->engine->StepSeconds(1);
        this->engine->Tap({});
        ASSERT_TRUE(this->engine->StepUntil([] { return !Game::template Shown<TrophyTournamentClaimDialog>(); }));
    }
};
