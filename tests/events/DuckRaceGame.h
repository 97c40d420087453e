#pragma once

#include "data/user/UserService.h"
#include "event_ui/duck_race/dialogs/DuckRaceInfoDialog.h"
#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"
#include "events/EventGames.h"
#include "events/duck_race/DuckRaceEventService.h"

/// Adds the steps of a duck race to a whole-game fixture.
template <class Game> class DuckRaceGame : public WithEvents<Game> {
protected:
    /// By then three opponents have swum five steps, and the race can still be joined.
    static constexpr int64_t LostRaceSeconds = 44 * StandIn::Hour;

    static DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }

    /// Returns with the join dialog open.
    void Announce(const std::string& targets) {
        this->server->Calendar()[StandIn::EventKind::DuckRace].data = R"({"difficultyTargets":)" + targets + "}";
        this->OpenWithEvents({StandIn::EventKind::DuckRace}, 41);
        UserService::Instance().SetNickname("Robin");
        this->template WaitForDialog<DuckRaceJoinDialog>();
    }
    /// Returns when the ducks have swum in.
    void Join() {
        Race().SetTutorialShown(true);
        this->Tap("Body/PlayButton");
        this->template WaitForDialog<DuckRaceInfoDialog>();
        this->engine->StepSeconds(3);
    }
    /// Skips the welcome gift.
    void LeaveForLevel() {
        this->TopDialog()->Close();
        Race().SetWelcomeGiftGiven();
        this->EnterLevel();
    }
    /// Taps until the chest or the gift has landed.
    void Collect() {
        for (int taps = 0; taps < 3; ++taps) {
            this->engine->StepSeconds(2);
            if (dynamic_cast<DuckRaceJoinDialog*>(this->TopDialog())) return;
            this->engine->Tap({0, 0});
        }
    }
};
