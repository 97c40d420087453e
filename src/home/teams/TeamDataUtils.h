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

    /// Returns null if no member leads the team.
    static const TeamMemberData* TeamLeader(const TeamData& teamData);
    /// The sum of the members' levels and league trophies.
    static int TeamScore(const TeamData& teamData);
};
