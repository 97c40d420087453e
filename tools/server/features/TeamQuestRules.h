#pragma once

#include <map>

#include "server/core/Feature.h"

namespace StandIn {

struct Team;

/// A slot that a member holds or has completed.
struct QuestSlot {
    int64_t userId = 0;
    int type = 0;
    bool isDone = false;
};

/// One team in one event.
struct QuestBoard {
    int slotCount = 0;
    std::vector<int> targets;
    std::vector<QuestSlot> taken;
    int64_t nextMateTime = 0;
};

/// The chests that a player has opened in one event, and with which team.
struct ChestClaims {
    int bits = 0;
    int64_t teamId = 0;
};

/// The team quest. Simulated mates take and complete quests, but leave one slot of each kind to real players, so the
/// last chest needs one quest of theirs. `TeamRules::areMatesMuted` stops them.
class TeamQuestRules final : public Feature {
public:
    static constexpr size_t MinMembers = 10;

    explicit TeamQuestRules(Server& owner);
    void Advance() override;

    /// Returns the team's board in the running event, and enters the team if it has not joined. Tests may change it.
    QuestBoard& Join(const Team& team);

private:
    /// The event, team and board that a request is about, or why there are none.
    struct Context {
        int status = 0;
        ScheduledEvent event;
        const Team* team = nullptr;
        QuestBoard* board = nullptr;  // null while the team has not joined
    };

    void Info(Player&, const Messages::GetTeamQuestInfoMessage&, Messages::GetTeamQuestInfoResponseMessage&);
    void JoinRow(Player&, const Messages::JoinTeamQuestMessage&, Messages::JoinTeamQuestResponseMessage&);
    void SyncQuest(Player&, const Messages::SyncTeamQuestActiveQuestMessage&,
                   Messages::SyncTeamQuestActiveQuestResponseMessage&);
    void SyncChests(Player&, const Messages::SyncTeamQuestTeamRewardClaimMessage&,
                    Messages::SyncTeamQuestTeamRewardClaimResponseMessage&);

    Context Open(const Player& player, int64_t eventId);
    /// Returns the status and the operation.
    std::pair<int, int> ChangeQuest(QuestBoard& board, int64_t userId, int type, int state);
    void FreeAbandonedSlots(QuestBoard& board, int64_t teamId);
    void PlayMates(const Context& context);
    template <class InfoMeta> void Describe(const Player& player, const Context& context, InfoMeta& info);
    std::vector<int> QuestTypes();
    int FreeSlots(const QuestBoard& board, int type);

    std::map<int64_t, std::map<int64_t, QuestBoard>> _boards;   // by event, then by team
    std::map<int64_t, std::map<int64_t, ChestClaims>> _claims;  // by event, then by player
};

}  // namespace StandIn
