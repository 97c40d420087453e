#pragma once

#include "data/database/DefaultDao.h"

namespace Tessar::Protobuf::Messages {
class DuckRaceOpponentsMeta;
}

struct DuckRaceOpponentEntity final : EntityBase<int> {
    std::string Data;  // the encoded message, in Base64
    COLUMNS(Data);
    std::string ToString() const override { return Format("{0} | {1}", Id, Data.substr(0, 25)); }
};

/// The opponents of the latest try in each race. Their `interval` lists hold the Unix time of each step.
class DuckRaceOpponentDao final : public DefaultDao<DuckRaceOpponentEntity, int>,
                                  public UserDatabaseAccess<DuckRaceOpponentDao> {
public:
    using Opponents = Tessar::Protobuf::Messages::DuckRaceOpponentsMeta;

    explicit DuckRaceOpponentDao(DatabaseService& database)
        : DefaultDao(database, "duck_race_event_opponent", "(id INTEGER NOT NULL PRIMARY KEY, data TEXT NOT NULL);") {}

    /// Takes the opponents as the server sends them, with the seconds between steps.
    void UpdateOpponents(int eventId, int tryStartTime, const Opponents& received);
    /// Returns null if none are stored or the row can't be read.
    std::shared_ptr<const Opponents> GetOpponentsMeta(int eventId);
    void ClearOpponents(int eventId);

private:
    static void ConvertToCumulativeTimestamps(int startTime, Opponents& opponents);
    std::shared_ptr<const Opponents> Read(int eventId);

    std::map<int, std::shared_ptr<const Opponents>> _customCache;  // also remembers null
};
