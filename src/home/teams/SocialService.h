#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "data/stores/GeneralDao.h"

namespace Tessar::Protobuf::Messages {
class TeamData;
}

/// The player's team and its server.
class SocialService final : public ApplicationScoped<SocialService> {
public:
    void Initialize() { NOT_BUILT_YET("teams"); }
    /// Returns null if the player has no team.
    std::shared_ptr<const Tessar::Protobuf::Messages::TeamData> TeamData() const { return nullptr; }
    bool DoesSocialFeaturesAvailable() const { return false; }
    /// The player's switch, stored on the device.
    bool TeamChatEnabled() const { return GeneralDao::Instance().TeamChatEnabled(); }
    void SetTeamChatEnabled(bool enabled) { GeneralDao::Instance().SetTeamChatEnabled(enabled); }
};
