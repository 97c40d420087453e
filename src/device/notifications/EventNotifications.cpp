// The operations of `NotificationService` that read the live events and the parties.

#include "app/time/TimeService.h"
#include "data/inventory/InventoryService.h"
#include "device/notifications/NotificationService.h"
#include "device/notifications/NotificationTemplates.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelOpponentService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "parties/PartyService.h"
#include "parties/coin/CoinPartyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/reflex/ReflexPartyService.h"

using namespace NotificationTemplates;

static bool HasReachedLevel(int levelNo) { return InventoryService::Instance().CurrentLevel() >= levelNo; }

static int64_t TimeUntil(int64_t time) { return time - TimeService::Instance().CurrentTimeInSeconds(); }

// ---- parties ----

void NotificationService::SetHardPuzzleNotifications() {
    if (!PartyService::IsPartyModeAvailable()) return;
    PuzzleService& service = PuzzleService::Instance();
    for (const auto& party : service.UpcomingParties()) SetAt(party->StartTime, NewPartyHardPuzzleNotification);
    for (const auto& party : service.Parties())
        SetBeforeEnd(TimeUntil(party->FinishTime), OneHourInSeconds, PartyHardPuzzle1HourReminderNotification);
}

void NotificationService::SetCoinShowerNotifications() {
    if (!PartyService::IsPartyModeAvailable()) return;
    CoinPartyService& service = CoinPartyService::Instance();
    for (const auto& party : service.UpcomingParties()) SetAt(party->StartTime, NewPartyCoinShowerNotification);
    for (const auto& party : service.Parties())
        if (party->IsAvailable())
            SetBeforeEnd(TimeUntil(party->FinishTime), OneHourInSeconds, PartyCoinShower1HourReminderNotification);
}

void NotificationService::SetLabyrinthPartyNotifications() {
    if (!PartyService::IsPartyModeAvailable()) return;
    LabyrinthPartyService& service = LabyrinthPartyService::Instance();
    for (const auto& party : service.UpcomingParties()) SetAt(party->StartTime, NewCoinTunnelNotification);
    for (const auto& party : service.Parties())
        SetBeforeEnd(TimeUntil(party->FinishTime), OneHourInSeconds, CoinTunnel1HourReminderNotification);
}

void NotificationService::SetReflexPartyNotifications() {
    if (!PartyService::IsPartyModeAvailable()) return;
    ReflexPartyService& service = ReflexPartyService::Instance();
    for (const auto& party : service.UpcomingParties()) SetAt(party->StartTime, NewReflexPartyNotification);
    for (const auto& party : service.Parties())
        if (party->IsAvailable())
            SetBeforeEnd(TimeUntil(party->FinishTime), OneHourInSeconds, ReflexParty1HourReminderNotification);
}

// ---- live events ----

void NotificationService::SetDirectorsFavorNotifications() {
    if (!HasReachedLevel(DirectorsFavorEventService::MinLevel) || !HasLevelsLeft("Director's Favor notification"))
        return;
    for (const auto& event : DirectorsFavorEventService::Instance().GetUpcomingDirectorsFavorEvents())
        SetAt(event->StartTime, NewDirectorsFavorNotification);
}

void NotificationService::SetDuckRaceNotifications() {
    if (!HasReachedLevel(DuckRaceEventService::MinLevel)) return;
    for (const auto& event : DuckRaceEventService::Instance().GetUpcomingDuckRaceEvents())
        SetAt(event->StartTime, NewDuckRaceNotification);
}

void NotificationService::SetDuckRaceProgressNotification() {
    if (!HasLevelsLeft("Duck Race Progress notification")) return;
    DuckRaceEventService& race = DuckRaceEventService::Instance();
    if (!race.IsPlaying() || race.RemainingTime() <= OneHourInSeconds / 2) return;
    if (const int64_t time = DuckRaceProgressService::Instance().GetNextPassingOpponentTime(); time != -1)
        _notificationController->TrySetNotification(TimeUntil(time), DuckRaceProgressNotification,
                                                    race.RemainingTime());
}

void NotificationService::SetMarathonNotifications() {
    if (!HasReachedLevel(MarathonEventService::MinLevel) || !HasLevelsLeft("Darova Vodorur notification")) return;
    for (const auto& event : MarathonEventService::Instance().GetUpcomingMarathonEvents())
        SetAt(event->StartTime, NewMarathonNotification);
}

void NotificationService::SetTrophyTournamentNotifications() {
    if (!HasReachedLevel(TrophyTournamentEventService::MinLevel)) return;
    TrophyTournamentEventService& tournament = TrophyTournamentEventService::Instance();
    for (const auto& event : tournament.GetUpcomingTrophyTournament())
        SetAt(event->StartTime, VovidoZarStartNotification);
    if (!tournament.IsJoined()) return;
    SetBeforeEnd(tournament.RemainingTime(), 3 * OneHourInSeconds, VovidoZar3HoursReminderNotification);
    SetBeforeEnd(tournament.RemainingTime(), 0, VovidoZarEndNotification);
}

void NotificationService::SetChampionsLeagueNotifications() {
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    SetBeforeEnd(league.RemainingTime(), 40 * OneHourInSeconds, VovuduzIrivoz2DaysReminderNotification);
    SetBeforeEnd(league.RemainingTime(), 0, VovuduzIrivozEndNotification);
    // Once that moment has passed, scheduling it would only be refused with an error.
    const int64_t awardsReminder = league.CurrentJoinTime() + 2 * OneDayInSeconds;
    if (league.TotalPlayableDurationForActiveEvent() >= 3 * OneDayInSeconds && TimeUntil(awardsReminder) > 0)
        SetAt(awardsReminder, AchievementReminderNotification);
}

void NotificationService::SetLightningDuelNotifications() {
    if (!HasReachedLevel(LightningDuelEventService::MinLevel)) return;
    if (const auto next = LightningDuelEventService::Instance().GetUpcomingEventEntry())
        SetAt(next->StartTime, NewLightningDuelNotification);
    SetBeforeEnd(LightningDuelOpponentService::Instance().RemainingTime(), 0, LightningDuelOverNotification);
}

void NotificationService::SetTeamQuestNotifications() {
    if (!HasReachedLevel(TeamQuestEventService::MinLevel)) return;
    TeamQuestEventService& quest = TeamQuestEventService::Instance();
    if (const auto next = quest.GetUpcomingEntry()) SetAt(next->StartTime, TeamQuestStartNotification);
    SetBeforeEnd(quest.RemainingTime(), 3 * OneHourInSeconds, TeamQuest3HoursReminderNotification);
    SetBeforeEnd(quest.RemainingTime(), 0, TeamQuestEndNotification);
}
