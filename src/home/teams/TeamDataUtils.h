#pragma once

namespace Tessar::Protobuf::Messages {
class TeamData;
class TeamMemberData;
}  // namespace Tessar::Protobuf::Messages

class TeamDataUtils {
public:
    using TeamData = Tessar::Protobuf::Messages::TeamData;
    using TeamMemberData = Tessar::Protobuf::Messages::TeamMemberData;

    static constexpr int LeaderRank = 1;
    static constexpr int TeamTypeOpen = 0, TeamTypeClosed = 1;

    /// Returns null if no member leads the team.
    static const TeamMemberData* TeamLeader(const TeamData& teamData);
    /// The sum of the members' levels and league trophies.
    static int TeamScore(const TeamData& teamData);
    /// Returns null if there is no such member.
    static const TeamMemberData* TryGetMemberData(const TeamData& teamData, int64_t userId);
    /// The pointer is valid until the player's team data changes.
    static const TeamMemberData* TryGetMemberDataFromCurrentTeam(int64_t userId);

    /// "12/50"
    static std::string MemberCountText(int count);
    static const char* TeamTypeText(int teamType) { return teamType == TeamTypeClosed ? "Closed" : "Open"; }
};
