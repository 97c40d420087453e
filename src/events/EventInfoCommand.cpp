#include "events/EventInfoCommand.h"

#include "app/log/Attempt.h"
#include "events/EventType.h"
#include "events/champions_league/ChampionsLeagueEventDao.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/directors_favor/DirectorsFavorEventDao.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventDao.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/lightning_duel/LightningDuelDaos.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/marathon/MarathonDaos.h"
#include "events/marathon/MarathonEventService.h"
#include "events/schedule/EventVersionDao.h"
#include "events/team_quest/TeamQuestEventDao.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventDao.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "protocol/LocalId.h"
#include "protocol/events/eventInfoMessage.pb.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"

/// Returns null for an entry whose text can't be read; that has been logged.
template <class Entity> static std::shared_ptr<Entity> MakeRecord(const Messages::EventMetaData& entry) {
    const int id = Protocol::LocalId(entry.id());
    if constexpr (std::is_constructible_v<Entity, int, int, int>) {
        return std::make_shared<Entity>(id, entry.startdate(), entry.enddate());
    } else {
        const auto record = std::make_shared<Entity>(id, entry.startdate(), entry.enddate(), entry.data());
        if constexpr (requires { record->Data; })
            return record->Data.IsReadable() ? record : nullptr;
        else
            return record->EventData.IsReadable() ? record : nullptr;
    }
}

template <class Service, class Entity>
static void HandOver(const EventInfoCommand::Reply& reply, EventType type, LogTag tag,
                     void (Service::*intake)(const EventList<Entity>&)) {
    Attempt(tag, "Taking in the event list", [&] {
        EventList<Entity> records;
        for (const Messages::EventMetaData& entry : reply.events())
            if (EventType(entry.type()) == type)
                if (auto record = MakeRecord<Entity>(entry)) records.push_back(std::move(record));
        if (!records.empty()) (Service::Instance().*intake)(records);
    });
}

void EventInfoCommand::Fill(Request& request) const {
    for (const EventType type : AvailableEventTypes) request.add_events(int(type));
}

void EventInfoCommand::Apply(const Reply& reply) {
    using enum EventType;
    EventVersionDao::Instance();  // creates a table that every save has, though nothing reads or writes it
    HandOver(reply, DuckRace, LogTag::DuckRace, &DuckRaceEventService::OnEventListReceived);
    HandOver(reply, Marathon, LogTag::Marathon, &MarathonEventService::OnEventListReceived);
    HandOver(reply, DirectorsFavor, LogTag::DirectorsFavor, &DirectorsFavorEventService::OnInfoSuccess);
    HandOver(reply, TrophyTournament, LogTag::TrophyTournament, &TrophyTournamentEventService::OnEventListReceived);
    HandOver(reply, ChampionsLeague, LogTag::ChampionsLeague, &ChampionsLeagueEventService::OnEventListReceived);
    HandOver(reply, LightningDuel, LogTag::LightningDuel, &LightningDuelEventService::OnEventListReceived);
    HandOver(reply, TeamQuest, LogTag::TeamQuest, &TeamQuestEventService::OnEventListReceived);
    if (_onSuccess) _onSuccess();
}

void EventInfoCommand::OnFailure() {
    if (_onFail) _onFail();
}
