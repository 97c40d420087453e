#pragma once

#include "data/database/DefaultCachedDao.h"
#include "protocol/Messages.h"

struct LeaderboardEntity final : EntityBase<int> {
    static constexpr int DefaultId = 1;

    std::string LeaderboardData;  // the message in Base64
    COLUMNS(LeaderboardData);
};

/// The last leaderboard that the server sent, in a single row.
class LeaderboardDao final : public DefaultCachedDao<LeaderboardEntity>, public UserDatabaseAccess<LeaderboardDao> {
public:
    using LeaderboardData = Tessar::Protobuf::Messages::LeaderboardData;

    explicit LeaderboardDao(DatabaseService& database);

    /// Returns null if nothing readable is stored.
    std::shared_ptr<const LeaderboardData> GetStoredLeaderboardData();
    void Store(const LeaderboardData& data);

private:
    std::shared_ptr<const LeaderboardData> _decoded;
};
