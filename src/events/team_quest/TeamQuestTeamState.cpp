#include "events/team_quest/TeamQuestTeamState.h"

#include "protocol/events/teamQuestTeamInfoMeta.pb.h"

TeamQuestTeamState::TeamQuestTeamState(const Tessar::Protobuf::Messages::TeamQuestTeamInfoMeta& info,
                                       const std::vector<TeamQuestQuestData>& quests)
    : Progress(info.progress()), ChestTargets(info.targetcounts().begin(), info.targetcounts().end()) {
    if (ChestTargets.size() > MaxChestCount) ChestTargets.resize(MaxChestCount);
    if (!ChestTargets.empty()) InitialQuestCount = std::clamp<int>(info.initialquestcount(), 0, INT16_MAX);
    if (InitialQuestCount < 1) return;

    const int kindCount = int(quests.size());
    for (int i = 0; i < kindCount; ++i) {
        const auto type = TeamQuestQuestType(quests[size_t(i)].QuestType);
        Slots slots;
        for (const auto& taken : info.questinfometa())
            if (taken.questtype() == int(type))
                slots.push_back({type, taken.userid(), TeamQuestQuestState(taken.state())});
        const int share = InitialQuestCount / kindCount + (i < InitialQuestCount % kindCount ? 1 : 0);
        slots.resize(std::max(slots.size(), size_t(share)), {type});
        _quests.emplace_back(type, std::move(slots));
    }
}

const TeamQuestTeamState::Slots& TeamQuestTeamState::SlotsOf(TeamQuestQuestType type) const {
    static const Slots none;
    for (const auto& [kind, slots] : _quests)
        if (kind == type) return slots;
    return none;
}

const TeamQuestQuestModel* TeamQuestTeamState::FindSlot(int64_t userId, TeamQuestQuestState state) const {
    const TeamQuestQuestModel* last = nullptr;
    for (const auto& [kind, slots] : _quests)
        for (const TeamQuestQuestModel& slot : slots)
            if (slot.UserId == userId && slot.QuestState == state) last = &slot;
    return last;
}

const TeamQuestQuestModel* TeamQuestTeamState::FindFreeSlotFor(int64_t userId) const {
    for (const auto& [kind, slots] : _quests) {
        if (!QuestTypeExtension::IsKnown(kind) || std::ranges::count(slots, userId, &TeamQuestQuestModel::UserId) > 0)
            continue;
        for (auto slot = slots.rbegin(); slot != slots.rend(); ++slot)
            if (slot->QuestState == TeamQuestQuestState::Available) return &*slot;
    }
    return nullptr;
}

std::map<int64_t, int> TeamQuestTeamState::ContributionCounts() const {
    std::map<int64_t, int> counts;
    for (const auto& [kind, slots] : _quests)
        for (const TeamQuestQuestModel& slot : slots)
            if (slot.QuestState == TeamQuestQuestState::Done) ++counts[slot.UserId];
    return counts;
}

unsigned TeamQuestTeamState::ReachedChests() const {
    unsigned reached = 0;
    for (size_t i = 0; i < ChestTargets.size(); ++i)
        if (Progress >= ChestTargets[i]) reached |= 1u << i;
    return reached;
}
