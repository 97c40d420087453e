#pragma once

#include <cstdint>
#include <string>

#include "server/core/Calendar.h"

namespace StandIn {

/// What others see of a player, real or simulated.
struct Profile {
    int64_t id = 0;
    std::string name;  // empty until a real player has chosen one
    int avatarId = 0;  // from 1; 0 until a real player has chosen one
    int level = 1;
};

/// A real player: the session, and the few facts that several features share. Everything else belongs to the feature
/// that needs it, keyed by `id`. Times are Unix seconds.
struct Player : Profile {
    static constexpr int64_t FirstId = 1'000'000;

    std::string loginId;
    std::string token;     // empty when revoked
    std::string deviceId;  // empty until the first request after the login
    int syncId = 0;
    int confirmedSyncId = 0;  // the last one that the game has sent back
    int zoneOffset = 0;       // seconds east of UTC
    int lastCLEnteredLevel = 0;
    int64_t lastDailyClaimTime = 0;

    int64_t LocalDay(int64_t time) const { return (time + zoneOffset) / Day; }
};

}  // namespace StandIn
