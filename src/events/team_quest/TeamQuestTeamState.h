#pragma once

#include <map>

#include "events/team_quest/TeamQuestTypes.h"

namespace Tessar::Protobuf::Messages {
class TeamQuestTeamInfoMeta;
}

/// Who holds which quest and how far the team has come, as the server last reported it. It is not stored.
class TeamQuestTeamState {
public:
    using Slots = std::vector<TeamQuestQuestModel>;
    static constexpr size_t MaxChestCount = 8;  // the claim bits are stored in one byte

    TeamQuestTeamState() = default;
    /// Shares the team's slots out among `quests`, in their order.
    TeamQuestTeamState(const Tessar::Protobuf::Messages::TeamQuestTeamInfoMeta& info,
                       const std::vector<TeamQuestQuestData>& quests);

    int InitialQuestCount = 0;  // the number of slots; 0 while the team has not joined
    int Progress = 0;
    std::vector<int> ChestTargets;  // ascending

    /// Taken slots first. Empty for a kind that the event doesn't list.
    const Slots& SlotsOf(TeamQuestQuestType type) const;
    /// Returns null if the member has no slot in that state.
    const TeamQuestQuestModel* FindSlot(int64_t userId, TeamQuestQuestState state) const;
    /// Returns a free slot of the first kind in which the member has none, or null.
    const TeamQuestQuestModel* FindFreeSlotFor(int64_t userId) const;
    /// The number of completed quests, by user id.
    std::map<int64_t, int> ContributionCounts() const;
    /// Bit n is set if the progress has reached chest n.
    unsigned ReachedChests() const;

private:
    std::vector<std::pair<TeamQuestQuestType, Slots>> _quests;  // in the event's order
};
