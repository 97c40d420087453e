#pragma once

#include "app/ui/scroll/PoolableScrollEntryData.h"
#include "app/ui/scroll/PoolableScrollEntryView.h"
#include "protocol/core/teamMetaData.pb.h"

class ActionButton;
class TeamBadgeView;

struct TeamSearchEntryData final : PoolableScrollEntryData {
    Tessar::Protobuf::Messages::TeamMetaData TeamMetaData;
    int TriggerChannel = 0;
    int64_t CreationTime = 0;  // Unix seconds
};

/// A team in the search list. Its button opens the team's info dialog, where the player joins.
class TeamSearchEntryView final : public PoolableScrollEntryView<TeamSearchEntryData> {
public:
    static void Describe(Description<TeamSearchEntryView>& d);

    Ref<Text> TeamName, MemberCount;
    Ref<TeamBadgeView> Badge;
    Ref<ActionButton> JoinButton;

    void Initialize(const std::shared_ptr<TeamSearchEntryData>& data) override;
};
