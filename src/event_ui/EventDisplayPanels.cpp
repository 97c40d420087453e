// What the two side panels show. To add a display, give the panel a `Ref` to it, add one call, and name in
// `GetChangeEvents` what makes it appear or vanish:
//
//     Arrange(_teamQuest, "Team Quest");

#include "event_ui/EventDisplayPanel.h"
#include "event_ui/champions_league/ChampionsLeagueEventDisplay.h"
#include "event_ui/duck_race/DuckRaceEventDisplay.h"
#include "event_ui/lightning_duel/LightningDuelEventDisplay.h"
#include "event_ui/team_quest/TeamQuestEventDisplay.h"
#include "event_ui/trophy_tournament/TrophyTournamentEventDisplay.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/daily_bonus/DailyBonusDisplay.h"

// The left column. A display whose event isn't running takes no slot, so those after it move up.
// The references outlast a pass, which is why a display is created once and then only placed
// again.
class EventDisplayPanelLeft final : public EventDisplayPanel {
public:
    static void Describe(Description<EventDisplayPanelLeft>& d) { d.Base<EventDisplayPanel>(); }
    Direction GetDirection() const override { return Direction::Left; }

protected:
    // The services own these events; the base class subscribes to each one in `Initialize` and
    // arranges the column again when it fires.
    std::vector<Event<>*> GetChangeEvents() override {
        LightningDuelEventService& duel = LightningDuelEventService::Instance();
        return {&DuckRaceEventService::Instance().OnCurrentEventChanged,
                &TrophyTournamentEventService::Instance().OnCurrentEventChanged, &duel.OnCurrentEventChanged,
                &duel.OnEventStateChanged};
    }

    void TryCreateEventDisplaysForPanel() override {
        // The order of the calls is the order on screen. With `Keep`, a display whose event is
        // over is neither destroyed nor placed: it stays at its last position until it removes
        // itself.
        Arrange(_trophyTournament, "Trophy Tournament", WhenOver::Keep);

        Arrange(_duckRace, "Duck Race", WhenOver::Keep);

        // `Arrange` returns true only if the display exists, so the access is valid. The view is
        // refreshed in each pass that shows it, not just after creation.
        if (Arrange(_lightningDuel, "Lightning Duel")) _lightningDuel->UpdateView();
    }

private:
    Ref<TrophyTournamentEventDisplay> _trophyTournament;
    Ref<LightningDuelEventDisplay> _lightningDuel;
    Ref<DuckRaceEventDisplay> _duckRace;
};

// The right column. Unlike the two event displays around it, the daily bonus isn't created from a
// template here but is bound through the description.
class EventDisplayPanelRight final : public EventDisplayPanel {
public:
    static void Describe(Description<EventDisplayPanelRight>& d) {
        d.Base<EventDisplayPanel>();
        // Needs a value before the first pass, since `ArrangeDailyBonus` uses it without a check.
        // `Arrange` fills the other two references at run time.
        FIELD(_dailyBonusDisplay);
    }
    Direction GetDirection() const override { return Direction::Right; }

protected:
    // The daily bonus adds no event of its own. Its state is read again in each pass, whatever
    // started the pass.
    std::vector<Event<>*> GetChangeEvents() override {
        ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
        TeamQuestEventService& quest = TeamQuestEventService::Instance();
        return {&league.OnCurrentEventChanged, &league.OnEventStateChanged, &quest.OnCurrentEventChanged,
                &quest.OnEventStateChanged};
    }

    void TryCreateEventDisplaysForPanel() override {
        Arrange(_championsLeague, "Champions League");

        // Stands between the other two calls to get the slot between them. If it is hidden, the
        // team quest takes that slot.
        ArrangeDailyBonus();

        Arrange(_teamQuest, "Team Quest");
    }

private:
    // Does the work of `Arrange` for an object that is switched on and off instead of created and
    // destroyed. `Initialize` runs in each pass that shows the display, so it must bear repeated
    // calls.
    void ArrangeDailyBonus() {
        const bool isShown = DailyBonusDisplay::ShouldBeShown();
        _dailyBonusDisplay->SetActive(isShown);
        // Returns before the placing, which would otherwise use up a slot for a hidden display.
        if (!isShown) return;
        _dailyBonusDisplay->Initialize();
        ResizeAndRepositionEventDisplay(*_dailyBonusDisplay, "Daily Bonus");
    }

    Ref<ChampionsLeagueEventDisplay> _championsLeague;
    Ref<DailyBonusDisplay> _dailyBonusDisplay;
    Ref<TeamQuestEventDisplay> _teamQuest;
};

REGISTER_COMPONENT(EventDisplayPanelLeft);
REGISTER_COMPONENT(EventDisplayPanelRight);
