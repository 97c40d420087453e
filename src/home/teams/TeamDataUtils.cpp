#include "home/teams/TeamDataUtils.h"

#include "protocol/core/teamData.pb.h"

const TeamDataUtils::TeamMemberData* TeamDataUtils::TeamLeader(const TeamData& teamData) {
    for (const TeamMemberData& member : teamData.teammembers())
        if (member.rank() == LeaderRank) return &member;
    return nullptr;
}

int TeamDataUtils::TeamScore(const TeamData& teamData) {
    int64_t score = 0;
    for (const TeamMemberData& member : teamData.teammembers())
        score += int64_t(member.level()) + std::max(0, member.clprogress());
    return int(score);
}
