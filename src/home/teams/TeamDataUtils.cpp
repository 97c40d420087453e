#include "home/teams/TeamDataUtils.h"

#include "home/teams/SocialService.h"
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

const TeamDataUtils::TeamMemberData* TeamDataUtils::TryGetMemberData(const TeamData& teamData, int64_t userId) {
    for (const TeamMemberData& member : teamData.teammembers())
        if (member.userid() == userId) return &member;
    return nullptr;
}

const TeamDataUtils::TeamMemberData* TeamDataUtils::TryGetMemberDataFromCurrentTeam(int64_t userId) {
    const auto team = SocialService::Instance().TeamData();
    return team ? TryGetMemberData(*team, userId) : nullptr;
}

std::string TeamDataUtils::MemberCountText(int count) {
    return Format("{0}/{1}", std::min(count, SocialService::MaxTeamMembersCount), SocialService::MaxTeamMembersCount);
}
