#pragma once

#include "app/scopes/ServiceScope.h"
#include "home/pages/SpeechBubbleButton.h"
#include "protocol/core/teamMetaData.pb.h"

/// The bubble on a row of the leaderboard that opens the row's team.
class ViewTeamButton final : public RowBubbleButton {
public:
    static void Describe(Description<ViewTeamButton>& d) { d.Base<SpeechBubbleButton>(); }

    void Initialize() override;
    /// Returns whether the team has changed.
    bool SetTeamData(const Tessar::Protobuf::Messages::TeamMetaData& team);

private:
    void SetArrowFlipThreshold() override;
    void ShowTeamInfoDialog();

    Tessar::Protobuf::Messages::TeamMetaData _teamMetaData;
};

/// Owns the one bubble that all rankings share.
class ViewTeamButtonService final : public MainSceneScoped<ViewTeamButtonService> {
public:
    void Initialize(SceneObject* parent);
    void FollowList(VerticalScrollableArea& list) { _viewTeamButton->Follow(list); }
    void ToggleButton(Vec3 position, const Tessar::Protobuf::Messages::TeamMetaData& team);
    void HideButton(bool animated);

private:
    Ref<ViewTeamButton> _viewTeamButton;
};
