#pragma once

#include "app/scopes/ServiceScope.h"

namespace Tessar::Protobuf::Messages {
class TeamData;
class TeamMetaData;
}  // namespace Tessar::Protobuf::Messages

struct TeamJoinData {
    static constexpr const char* MethodJoin = "Join";
    static constexpr int ChannelSuggested = 0, ChannelSearch = 1, ChannelLeaderboard = 2;
};
struct TeamLeaveData {
    static constexpr const char* MethodLeave = "Leave";
};
struct TeamLeaderActionData {
    static constexpr const char* ActionKick = "Kick";
};

/// Sends the events of teams, their lives and their connection.
class SocialAnalyticsService final : public ApplicationScoped<SocialAnalyticsService> {
public:
    using TeamData = Tessar::Protobuf::Messages::TeamData;
    using TeamMetaData = Tessar::Protobuf::Messages::TeamMetaData;

    void SendCreateTeamData(int64_t teamId, const TeamMetaData& teamMetaData);
    /// For these two, `teamData` is the team as it was before the player joined or left.
    void SendJoinTeamData(const TeamData& teamData, const std::string& method, int channel);
    void SendLeaveTeamData(const TeamData& teamData, const std::string& method);
    void SendTeamLeaderActionData(const TeamData& teamData, int64_t targetUserId, const std::string& action);
    void SendEditTeamData(const TeamData& teamData, const TeamMetaData& oldTeamMetaData);
    void SendSearchData(const std::string& searchTerm);
    /// `timePassed` is in seconds since the team was suggested.
    void SendSuggestedTeamFullData(int64_t teamId, int64_t timePassed);

    // These three send nothing if the player has no team.
    void SendLifeAskData();
    void SendLifeHelpData(int64_t targetUserId);
    void SendLifeInboxErrorData(const std::string& errorReason);

    // These two are sent when the connectivity probe has its result.
    void SendSocketCommandErrorData(int errorCode, float timeoutDuration);
    void SendSocketErrorData(int errorCode, const std::string& errorMessage);

    void UpdateOnlineUserCount(int count) { _onlineUserCount = count; }
    /// Returns 0 without a team.
    int GetTeamMemberCount() const;

private:
    int _onlineUserCount = 0;
};
