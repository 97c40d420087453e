#include "events/LiveEvents.h"

#include <ranges>

#include "app/log/Attempt.h"
#include "backend/channel/TessarBackendService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "events/EventType.h"
#include "events/achievements/AchievementDataService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "protocol/LocalId.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"

namespace {

struct Row {
    EventType type;
    LogTag tag;
    const char* name;  // for the log
    LiveEvent& (*service)();
};

template <class Service> LiveEvent& Get() { return Service::Instance(); }

/// In the order in which they are called, unless a call says otherwise.
constexpr std::array Events{
    Row{EventType::DirectorsFavor, LogTag::DirectorsFavor, "director's favor", Get<DirectorsFavorEventService>},
    Row{EventType::DuckRace, LogTag::DuckRace, "duck race", Get<DuckRaceEventService>},
    Row{EventType::Marathon, LogTag::Marathon, "marathon", Get<MarathonEventService>},
    Row{EventType::TrophyTournament, LogTag::TrophyTournament, "trophy tournament", Get<TrophyTournamentEventService>},
    Row{EventType::ChampionsLeague, LogTag::ChampionsLeague, "champions league", Get<ChampionsLeagueEventService>},
    Row{EventType::LightningDuel, LogTag::LightningDuel, "lightning duel", Get<LightningDuelEventService>},
    Row{EventType::TeamQuest, LogTag::TeamQuest, "team quest", Get<TeamQuestEventService>},
};
static_assert(Events.size() == AvailableEventTypes.size());

/// `what` goes before "the duck race" in the log.
void Tell(const Row& event, const std::string& what, auto call) {
    Attempt(event.tag, Format("{0} the {1}", what, event.name), [&] { call(event.service()); });
}

void TellAll(const std::string& what, auto call) {
    for (const Row& event : Events) Tell(event, what, call);
}

}  // namespace

void LiveEvents::Initialize() {
    TellAll("Starting", [](LiveEvent& event) { event.Initialize(); });
    _userChanged = DatabaseHelperService::Instance().OnUserChanged.Subscribe(
        [](UserChange) { TellAll("Changing the player of", [](LiveEvent& event) { event.OnUserChanged(); }); });
}

void LiveEvents::OnMainSceneInitialize() {
    TellAll("Opening the home scene for", [](LiveEvent& event) { event.OnMainSceneInitialize(); });
}

// ---- the backend ----

void LiveEvents::OnEventListReceived(const Messages::EventInfoResponseMessage& list) {
    auto order = Events;
    std::rotate(order.begin(), order.begin() + 1, order.begin() + 3);  // the favor after the race and the marathon
    for (const Row& event : order) {
        LiveEvent::Entries entries;
        for (const Messages::EventMetaData& entry : list.events())
            if (EventType(entry.type()) == event.type)
                entries.push_back({Protocol::LocalId(entry.id()), entry.startdate(), entry.enddate(), entry.data()});
        if (!entries.empty())
            Tell(event, "Reading the list of", [&](LiveEvent& service) { service.OnEntriesReceived(entries); });
    }
}

void LiveEvents::AddUnsentCommands(CommandList& commands) {
    for (const Row& event : Events) {
        if (event.type == EventType::LightningDuel)
            Attempt(LogTag::Achievement, "Synchronizing the achievements",
                    [&] { AchievementDataService::Instance().TrySyncAchievements(commands); });
        Tell(event, "Synchronizing", [&](LiveEvent& service) { service.AddUnsentCommands(commands); });
    }
}

LiveEvents::RecordRequest LiveEvents::RequestRecords() {
    CommandList commands;
    TellAll("Asking for the record of", [&](const LiveEvent& event) { event.AddInfoCommand(commands); });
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

// ---- levels ----

/// Undoes what a failing event has changed, but leaves the win and the other events in place.
static void CountWin(const std::function<void(LiveEvent&)>& count) {
    for (const Row& event : Events)
        InventoryService::Instance().TryChangeTogether(Format("Counting a won level for the {0}", event.name),
                                                       [&] { count(event.service()); });
}

void LiveEvents::PreparePools() {
    TellAll("Preparing the pools of", [](LiveEvent& event) { event.PreparePools(); });
}

void LiveEvents::OnBeforeBoosters() {
    TellAll("Starting a level for", [](LiveEvent& event) { event.OnBeforeBoosters(); });
}

void LiveEvents::OnAttemptStart() {
    TellAll("Starting a level for", [](LiveEvent& event) { event.OnAttemptStart(); });
}

void LiveEvents::OnWin() {
    CountWin([](LiveEvent& event) { event.OnWin(); });
}

void LiveEvents::OnWinStored() {
    CountWin([](LiveEvent& event) { event.OnWinStored(); });
}

void LiveEvents::OnBeforeWonDialog() {
    TellAll("Counting the last points for", [](LiveEvent& event) { event.OnBeforeWonDialog(); });
}

void LiveEvents::OnLevelWinDialogAnimation() {
    for (const Row& event : std::views::reverse(Events))  // the duel before the favor
        Tell(event, "Showing the win in", [](LiveEvent& service) { service.OnLevelWinDialogAnimation(); });
}

std::vector<EventType> LiveEvents::AtStake() {
    std::vector<EventType> events;
    for (const Row& event : Events)
        Tell(event, "Asking what a quit costs in", [&](const LiveEvent& service) {
            if (service.ShouldShowEventWarning()) events.push_back(event.type);
        });
    return events;
}

void LiveEvents::AddLevelEndDefaults(Json& json) {
    for (const char* const key : {"duck_race_event_id", "directors_favor", "darovavodorur_cube_collected"})
        json.Set(key, -1);
}

void LiveEvents::AddLevelEndData(Json& json, bool isMainLevel) {
    for (const Row& event : std::views::reverse(Events))  // the team quest's key before the duel's
        Tell(event, "Reporting", [&](const LiveEvent& service) { service.AddLevelEndData(json, isMainLevel); });
}
