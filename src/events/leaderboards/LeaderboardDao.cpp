#include "events/leaderboards/LeaderboardDao.h"

#include "app/log/LogManager.h"
#include "data/database/StoredMessage.h"
#include "protocol/events/leaderboardData.pb.h"

LeaderboardDao::LeaderboardDao(DatabaseService& database)
    : DefaultCachedDao(database, "leaderboard", "(id INTEGER NOT NULL PRIMARY KEY, leaderboard_data TEXT NOT NULL);") {}

auto LeaderboardDao::GetStoredLeaderboardData() -> std::shared_ptr<const LeaderboardData> {
    if (_decoded) return _decoded;
    const Entity row = FindByPrimaryKey(LeaderboardEntity::DefaultId);
    if (!row) return nullptr;
    if (auto data = StoredMessage::Read<LeaderboardData>(row->LeaderboardData))
        _decoded = std::make_shared<LeaderboardData>(std::move(*data));
    else
        LogManager::LogWarning(LogTag::Leaderboard, "The stored leaderboard couldn't be read.");
    return _decoded;
}

void LeaderboardDao::Store(const LeaderboardData& data) {
    const auto row = std::make_shared<LeaderboardEntity>();
    row->Id = LeaderboardEntity::DefaultId;
    row->LeaderboardData = StoredMessage::Write(data);
    InsertOrUpdateEntity(row);
    _decoded = std::make_shared<LeaderboardData>(data);
}
