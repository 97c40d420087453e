#include "events/LiveEvents.h"

#include "app/log/Attempt.h"
#include "backend/channel/TessarBackendService.h"
#include "data/database/DatabaseHelperService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"

static void ForEachService(const char* what, auto call) {
    Attempt(LogTag::DirectorsFavor, what, [&] { call(DirectorsFavorEventService::Instance()); });
    Attempt(LogTag::DuckRace, what, [&] { call(DuckRaceEventService::Instance()); });
    Attempt(LogTag::Marathon, what, [&] { call(MarathonEventService::Instance()); });
    Attempt(LogTag::TrophyTournament, what, [&] { call(TrophyTournamentEventService::Instance()); });
    Attempt(LogTag::ChampionsLeague, what, [&] { call(ChampionsLeagueEventService::Instance()); });
    Attempt(LogTag::LightningDuel, what, [&] { call(LightningDuelEventService::Instance()); });
    Attempt(LogTag::TeamQuest, what, [&] { call(TeamQuestEventService::Instance()); });
}

void LiveEvents::Initialize() {
    ForEachService("Starting the event", [](auto& service) { service.Initialize(); });
    _userChanged = DatabaseHelperService::Instance().OnUserChanged.Subscribe([](UserChange) {
        ForEachService("Changing the event's player", [](auto& service) { service.OnUserChanged(); });
    });
}

void LiveEvents::OnMainSceneInitialize() {
    ForEachService("Opening the event at home", [](auto& service) { service.OnMainSceneInitialize(); });
}

LiveEvents::RecordRequest LiveEvents::RequestRecords() {
    CommandList commands;
    DuckRaceEventService::Instance().AddInfoCommand(commands);
    MarathonEventService::Instance().AddInfoCommand(commands);
    LightningDuelEventService::Instance().AddInfoCommand(commands);
    const auto open = std::make_shared<size_t>(commands.size());
    for (const auto& command : commands) command->OnEnded = [open] { --*open; };
    if (!commands.empty()) TessarBackendService::Instance().Send(std::move(commands));
    return open;
}

Routine LiveEvents::WaitForRecords(RecordRequest request) {
    constexpr double timeoutInSeconds = 5;
    const double deadline = Time::Real() + timeoutInSeconds;
    co_await Until([request, deadline] { return *request == 0 || Time::Real() >= deadline; });
}
