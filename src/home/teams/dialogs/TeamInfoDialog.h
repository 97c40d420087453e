#pragma once

#include "app/dialog/DialogBase.h"
#include "protocol/core/teamData.pb.h"

class LoadingAnimationContainer;
class PoolableScrollContent;
class TeamBadgeView;
class TeamInfoKickButton;
class TouchBlockArea;

/// One team with its members, over the whole screen. Here a player joins or leaves, and the leader edits and kicks.
class TeamInfoDialog final : public DialogBase {
public:
    using TeamData = Tessar::Protobuf::Messages::TeamData;
    using TeamMetaData = Tessar::Protobuf::Messages::TeamMetaData;

    static constexpr const char* TemplatePath = "UI/Pages/SocialPage/TeamInfoDialog";
    static void Describe(Description<TeamInfoDialog>& d);
    /// Opens the dialog for a team from a list. `entryCreationTime` is when the list was made, in Unix seconds.
    static void Open(const TeamMetaData& team, int triggerChannel, int64_t entryCreationTime);

    Ref<SceneObject> PageTitle, TeamInfoPanel, TeamTitleContainer;
    Ref<class VerticalScrollableArea> VerticalScrollableArea;
    Ref<PoolableScrollContent> ScrollContent;
    Ref<TouchBlockArea> PanelTouchBlock;  // protects the rows that have scrolled under the panel
    Ref<LoadingAnimationContainer> LoadingAnimation;
    Ref<ActionButton> JoinButton, LeaveButton, EditButton;
    Ref<Text> TeamName, DescriptionText, MemberCount, TeamScore, WeeklyHelps, RequiredLevel, TeamType;
    Ref<TeamBadgeView> TeamBadge;
    Ref<TeamInfoKickButton> KickButton;

    // Both ask the server for fresh data. Until there is any, the buttons are hidden.
    void Initialize(const TeamData& teamData);
    void Initialize(const TeamMetaData& team, bool showLoading);

    UserFlowState FlowState() const override { return UserFlowState::TeamInfoDialog; }
    void Show(ShowOptions options = {}) override;
    void SetActiveState(bool state) override;
    void SetSortingOrder(int dialogOrder) override;
    void OnCloseAnimationCompleted(bool changeUserFlowState) override;

private:
    void RepositionPanels();
    void RequestTeamData(int64_t teamId);
    void OnTeamDataReceive(int status, const TeamData* teamData);
    void UpdateTeamMetaDataVisuals(const TeamMetaData& team);
    void UpdateTeamMemberListAndButtons();
    void ShowButtons(bool isMember, bool isLeader);

    void OnJoinButtonTouch();
    void JoinTeam();
    void LeaveTeam();
    void ShowKickConfirmDialog(int64_t userId);
    void KickFromTeam(int64_t userId);

    TeamData _teamData;
    int _triggerChannel = 0;
    int64_t _triggerEntryCreationTime = 0;
};
