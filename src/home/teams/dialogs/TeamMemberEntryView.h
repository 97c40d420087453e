#pragma once

#include "app/ui/scroll/PoolableScrollEntryData.h"
#include "app/ui/scroll/PoolableScrollEntryView.h"
#include "protocol/core/teamMemberData.pb.h"

class ActionButton;
class RankView;

struct TeamMemberEntryData final : PoolableScrollEntryData {
    Tessar::Protobuf::Messages::TeamMemberData MemberData;
    int Order = 0;  // from 0
    /// Set only if the player may kick this member.
    std::function<void(Vec3 position, int64_t userId)> OnEntryClicked;
};

/// A row of the member list in the team's info dialog.
class TeamMemberEntryView final : public PoolableScrollEntryView<TeamMemberEntryData> {
public:
    static void Describe(Description<TeamMemberEntryView>& d);

    Ref<RankView> Rank;
    Ref<Text> Nickname, HelpAmount, Level, ChampionsLeagueProgress;
    Ref<SceneObject> ChampionsLeagueProgressContainer, LeaderContainer;
    Ref<ActionButton> KickButton;  // covers the row

    void Initialize(const std::shared_ptr<TeamMemberEntryData>& data) override;

private:
    void FollowDialogOrder();
};
