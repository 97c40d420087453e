#include "backend/session/LeagueRefresh.h"

#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "app/log/LogManager.h"
#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "events/EventInfoCommand.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/champions_league/GetChampionsLeagueInfoCommand.h"

static constexpr double TimeoutInSeconds = 5;

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::ChampionsLeague, line); }

/// Asks for the player's league and then for the event list, and waits for the latter.
static Routine FetchLeague(GetChampionsLeagueInfoCommand::OnResponse onInfo, const char* timeoutWarning) {
    const double deadline = Time::Real() + TimeoutInSeconds;
    const auto isCompleted = std::make_shared<bool>(false);
    const auto events = std::make_shared<EventInfoCommand>(
        [] { Log("Event info received after full sync successfully."); },
        [] { LogManager::LogError(LogTag::ChampionsLeague, "Could not received event info after full sync!"); });
    events->OnEnded = [isCompleted] { *isCompleted = true; };
    TessarBackendService::Instance().Send(
        CommandList{std::make_shared<GetChampionsLeagueInfoCommand>(0, false, std::move(onInfo)), events});

    while (!*isCompleted && Time::Real() < deadline) co_await NextFrame();
    if (!*isCompleted) LogManager::LogWarning(LogTag::ChampionsLeague, timeoutWarning);
}

/// Null if a refresh is needed.
static const char* ReasonToSkipRefresh() {
    ChampionsLeagueEventService& league = ChampionsLeagueEventService::Instance();
    if (league.IsActiveEventExist()) return "Champions League event service already initialized for an event";
    if (!ChampionsLeagueAbTestService::Instance().DoesLevelEligibleForCl())
        return "User not eligible for Champions League";
    if (InventoryService::Instance().CurrentLevel() != UserPropertiesDao::Instance().LastChampionsLeagueEnterLevel())
        return "User can not be in an active Champions League event";
    return nullptr;
}

Routine LeagueRefresh::RefreshChampionsLeagueState() {
    if (const char* const reason = ReasonToSkipRefresh()) {
        Log(std::string(reason) + ", refresh is not required after full sync.");
        co_return;
    }
    Log("There could be an active Champions League event for user, refreshing event state.");
    co_await FetchLeague(
        [](int status, auto* meta) { ChampionsLeagueEventService::Instance().ProcessEventInfoMeta(status, meta); },
        "Champions League refresh interrupted by timeout!");
}

Routine LeagueRefresh::ForceUpdateChampionsLeagueProgress() {
    if (!TessarBackendService::Instance().IsForcedRefreshForCL) co_return;
    co_await FetchLeague(
        [](int status, auto* meta) {
            ChampionsLeagueEventService::Instance().ForceUpdateChampionsLeagueProgress(status, meta);
        },
        "Champions League forced progress update interrupted by timeout!");

    TessarBackendService& session = TessarBackendService::Instance();
    session.IsForcedRefreshForCL = false;
    CommandList commands;
    ChampionsLeagueEventService::Instance().AddEventCommands(commands);
    session.Send(std::move(commands));
}
