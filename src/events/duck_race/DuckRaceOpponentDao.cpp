#include "events/duck_race/DuckRaceOpponentDao.h"

#include <climits>

#include "app/log/LogManager.h"
#include "data/database/StoredMessage.h"
#include "protocol/events/duckRaceOpponentsMeta.pb.h"

void DuckRaceOpponentDao::UpdateOpponents(int eventId, int tryStartTime, const Opponents& received) {
    const auto opponents = std::make_shared<Opponents>(received);
    ConvertToCumulativeTimestamps(tryStartTime, *opponents);
    const auto row = std::make_shared<DuckRaceOpponentEntity>();
    row->Id = eventId;
    row->Data = StoredMessage::Write(*opponents);
    InsertOrUpdateEntity(row);
    _customCache[eventId] = opponents;
}

std::shared_ptr<const DuckRaceOpponentDao::Opponents> DuckRaceOpponentDao::GetOpponentsMeta(int eventId) {
    if (const auto cached = _customCache.find(eventId); cached != _customCache.end()) return cached->second;
    return _customCache[eventId] = Read(eventId);
}

void DuckRaceOpponentDao::ClearOpponents(int eventId) {
    _customCache.erase(eventId);
    DeleteByPrimaryKey(eventId);
}

void DuckRaceOpponentDao::ConvertToCumulativeTimestamps(int startTime, Opponents& opponents) {
    for (auto& opponent : *opponents.mutable_opponents()) {
        int time = startTime;
        for (int& step : *opponent.mutable_interval())
            step = time = int(std::clamp<int64_t>(int64_t(time) + step, 0, INT_MAX));
    }
}

std::shared_ptr<const DuckRaceOpponentDao::Opponents> DuckRaceOpponentDao::Read(int eventId) {
    const Entity row = FindByPrimaryKey(eventId);
    if (!row) return nullptr;
    if (auto opponents = StoredMessage::Read<Opponents>(row->Data))
        return std::make_shared<Opponents>(std::move(*opponents));
    LogManager::LogError(LogTag::DuckRace, Format("The stored opponents of race {0} can not be read.", eventId));
    return nullptr;
}
