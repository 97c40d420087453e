/*
 * Runs the dialog for one team. Both ways in fill the panel from the metadata at hand and request
 * the full team a moment later; the reply replaces _teamData, from which the texts, member rows
 * and buttons are rebuilt. Joining puts the social page into its loading view and closes the
 * dialog, so that callback holds only copies. Leaving is passed on to a question dialog. Kicking
 * keeps this dialog open: after two questions and the request, the team is fetched again and goes
 * through the same rebuild.
 */
#include "home/teams/dialogs/TeamInfoDialog.h"

#include "analytics/SocialAnalyticsService.h"
#include "analytics/UserFlowStatisticsService.h"
#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/platform/NetworkUtils.h"
#include "app/time/TimeService.h"
#include "app/ui/scroll/AddPooledRow.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/touch/TouchBlockArea.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "data/inventory/InventoryService.h"
#include "data/user/UserService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "home/FloatingMessage.h"
#include "home/pages/PageLayout.h"
#include "home/pages/SocialPage.h"
#include "home/teams/PlayerText.h"
#include "home/teams/SocialService.h"
#include "home/teams/TeamCommands.h"
#include "home/teams/TeamDataUtils.h"
#include "home/teams/TeamHeading.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "home/teams/dialogs/TeamEditDialog.h"
#include "home/teams/dialogs/TeamKickDialogs.h"
#include "home/teams/dialogs/TeamLeaveConfirmDialog.h"
#include "home/teams/dialogs/TeamMemberEntryView.h"

REGISTER_COMPONENT(TeamInfoDialog);

namespace {

constexpr float InfoPanelSize = 5.788f, InfoPanelTopOffset = 0.25f, ScrollOffset = 1.45f;
constexpr const char* MessageTeamFull = "Team is full!";

void ShowCenterMessage(const std::string& message) { ShowFloatingMessage(message, {0, -2.5f, 0}); }
void ShowNoConnectionMessage() { ShowCenterMessage("No internet connection!"); }

/// Returns why the player can't join, or an empty string.
std::string JoinObstacle(const Messages::TeamMetaData& team) {
    // The checks run in order and the first that fails gives the message. The text names the level
    // before MinLevel: if that were 21, it would say "Pass level 20", as passing 20 brings the
    // player to 21.
    if (!SocialService::Instance().DoesSocialFeaturesAvailable())
        return Format("Pass level {0} to join a team!", SocialService::MinLevel - 1);
    if (UserService::Instance().TeamId() != 0) return "You must leave your team before joining a new one!";
    if (team.count() >= SocialService::MaxTeamMembersCount) return MessageTeamFull;
    // Having exactly the required level is enough.
    if (InventoryService::Instance().CurrentLevel() < team.level()) return "Your level is not enough for this team!";
    return "";
}

// JoinObstacle judges by data that may be out of date, so the server can still find the team full,
// and a previous kick is known only from its answer. Any other status, success included, shows no
// message.
void ShowJoinRefusal(int status) {
    switch (status) {
        case JoinTeamCommand::StatusTeamFull: return ShowCenterMessage(MessageTeamFull);
        case JoinTeamCommand::StatusAlreadyInTeam: return ShowCenterMessage("You are already in a team!");
        case JoinTeamCommand::StatusBlockedFromTeam: return ShowCenterMessage("You have been kicked from this team.");
        default: return;
    }
}

}  // namespace

void TeamInfoDialog::Describe(Description<TeamInfoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(PageTitle, TeamInfoPanel, TeamTitleContainer, VerticalScrollableArea, ScrollContent, PanelTouchBlock,
           LoadingAnimation);
    FIELDS(JoinButton, LeaveButton, EditButton, TeamBadge, KickButton);
    FIELDS(TeamName, DescriptionText, MemberCount, TeamScore, WeeklyHelps, RequiredLevel, TeamType);
}

void TeamInfoDialog::Open(const TeamMetaData& team, int triggerChannel, int64_t entryCreationTime) {
    TeamInfoDialog* const dialog = DialogService::Instance().CreateDialog<TeamInfoDialog>();
    dialog->_triggerChannel = triggerChannel;
    dialog->_triggerEntryCreationTime = entryCreationTime;
    // A list has only the metadata, without members, so the dialog starts in its loading state.
    dialog->Initialize(team, true);
    dialog->Show();
}

void TeamInfoDialog::Initialize(const TeamData& teamData) {
    _teamData = teamData;
    Initialize(teamData.teammetadata(), false);
    // Has to follow the other overload, which turns the kick button off; this call turns it on
    // again if the player leads the team.
    UpdateTeamMemberListAndButtons();
}

void TeamInfoDialog::Initialize(const TeamMetaData& team, bool showLoading) {
    KickButton->Initialize();
    KickButton->Enable(false);
    KickButton->AssignKickAction([this](int64_t userId) { ShowKickConfirmDialog(userId); });
    KickButton->Follow(*VerticalScrollableArea);
    RepositionPanels();
    UpdateTeamMetaDataVisuals(team);

    JoinButton->AssignAction([this] { OnJoinButtonTouch(); });
    LeaveButton->AssignAction(UserFlowAction::TeamInfoDialogLeaveButton, [this] { LeaveTeam(); });
    EditButton->AssignAction(UserFlowAction::TeamInfoDialogEditButton, [this] {
        // TeamEditDialog copies the team it is given, so this dialog can close straight
        // afterwards.
        OpenDialog<TeamEditDialog>(_teamData);
        Close();
    });
    // Not at once: a request that fails immediately closes the dialog, which has to be shown first.
    DelayedCall(0, [this, teamId = team.teamid()] { RequestTeamData(teamId); }, this);
    // With the full team at hand the old values stay on screen while the fresh ones load.
    // Otherwise the dashes overwrite what UpdateTeamMetaDataVisuals has just set, so this must
    // come after it; the name and badge remain.
    if (!showLoading) return;
    for (const Ref<Text>& text : {DescriptionText, MemberCount, TeamScore, WeeklyHelps, RequiredLevel, TeamType})
        text->SetText("-");
    LoadingAnimation->StartLoadingAnimation();
}

// ---- the dialog ----

void TeamInfoDialog::Show(ShowOptions options) {
    options.modalAlpha = 0.865f;
    DialogBase::Show(options);
}

void TeamInfoDialog::SetActiveState(bool state) {
    // An object that is already active skips the base call and only reports its user flow state
    // again.
    if (state && Object()->IsActive())
        SetUserFlowState();  // it stayed visible under an overlay
    else
        DialogBase::SetActiveState(state);
}

void TeamInfoDialog::SetSortingOrder(int dialogOrder) {
    // Area and touch block move by the same difference, which keeps their order relative to each
    // other. It is worked out from the old DialogSortingOrder, so before the base class receives
    // the new order.
    const int difference = GetSortingOrderDiff(dialogOrder - DialogSortingOrder);
    VerticalScrollableArea->SortingOrder += difference;
    PanelTouchBlock->SortingLayerOrder += difference;
    DialogBase::SetSortingOrder(dialogOrder);
}

void TeamInfoDialog::OnCloseAnimationCompleted(bool changeUserFlowState) {
    ScrollContent->RemoveAllChildren();  // before the rows are destroyed with the dialog
    DialogBase::OnCloseAnimationCompleted(changeUserFlowState);
}

void TeamInfoDialog::RepositionPanels() {
    const CameraService& camera = CameraService::Instance();
    // The title goes first because everything below is measured from it. On other aspect ratios it
    // stays where it is.
    if (camera.Ratio == AspectRatio::Ratio9x16) PageTitle->SetY(camera.GetTopPosition(false) - 1.495f);
    // With the title at y = 8, the panel starts at 8 - 1.225 - 0.25 = 6.525 and the top of the
    // scroll window lies at 6.525 - 5.788 - 1.45 = -0.713. The window then reaches down to the
    // bottom of the screen.
    const float panelTop = PageTitle->Position().y - 1.225f - InfoPanelTopOffset;
    TeamInfoPanel->SetY(panelTop);
    PageLayout::FitWindow(*VerticalScrollableArea, panelTop - InfoPanelSize - ScrollOffset,
                          camera.GetBottomPosition(true));
}

// ---- the team ----

void TeamInfoDialog::RequestTeamData(int64_t teamId) {
    // The callback holds a Ref that it tests, not a bare pointer, because the dialog may be gone
    // when the answer arrives. The social page is told of a lost connection even then, which is
    // why WhileAlive around the whole callback would not do.
    SocialService::Instance().GetTeamInfo(teamId,
                                          [self = Ref<TeamInfoDialog>(this)](int status, const TeamData* teamData) {
                                              if (self) self->OnTeamDataReceive(status, teamData);
                                              if (status == SocialService::ResultConnectionFailure)
                                                  SocialService::Instance().UpdateSocialPageView(false);
                                          });
}

void TeamInfoDialog::OnTeamDataReceive(int status, const TeamData* teamData) {
    // No team means there is nothing to show, whether this was the first request or the reload
    // after a kick.
    if (!teamData) return Close();
    _teamData = *teamData;
    LoadingAnimation->EndLoadingAnimation();
    UpdateTeamMetaDataVisuals(_teamData.teammetadata());
    UpdateTeamMemberListAndButtons();
}

void TeamInfoDialog::UpdateTeamMetaDataVisuals(const TeamMetaData& team) {
    ShowTeamHeading(team, *TeamName, *DescriptionText, *TeamTitleContainer);
    TeamBadge->SetBadge(team.badgeid());
    WeeklyHelps->SetText(std::to_string(team.helpcount()));
    RequiredLevel->SetText(std::to_string(team.level()));
    TeamType->SetText(TeamDataUtils::TeamTypeText(team.closed()));
    MemberCount->SetText(TeamDataUtils::MemberCountText(team.count()));
}

void TeamInfoDialog::UpdateTeamMemberListAndButtons() {
    const LeagueSegments segments = ChampionsLeagueAbTestService::Instance().Segments();
    // Converts level and progress inside _teamData itself, so the rows, the sorting and the team
    // score below all use the shown values. Call this only after assigning a new team, as both
    // callers do; a second run would convert values that are already converted.
    for (Messages::TeamMemberData& member : *_teamData.mutable_teammembers()) {
        const auto [level, progress] = segments.ShownProgress(member.level(), member.clprogress());
        member.set_level(level);
        member.set_clprogress(progress);
    }
    std::vector members(_teamData.teammembers().begin(), _teamData.teammembers().end());
    std::ranges::sort(members, [](const auto& a, const auto& b) {
        // Higher level first, then higher progress, then the lower user ID, for which a and b keep
        // their places in the tuples. Written as level, progress, ID: (50, 3, 9) comes before (50,
        // 3, 12), and that before (50, 1, 2). The ID makes the order the same on each rebuild.
        return std::tuple(b.level(), b.clprogress(), a.userid()) < std::tuple(a.level(), a.clprogress(), b.userid());
    });
    const int playerId = UserService::Instance().UserId();
    const Messages::TeamMemberData* const player = TeamDataUtils::TryGetMemberData(_teamData, playerId);
    // For someone outside the team player is null, so isLeader is false.
    const bool isLeader = player && player->rank() == TeamDataUtils::LeaderRank;

    // The rows are built anew each time; without this a reload would add the members a second
    // time.
    ScrollContent->RemoveAllChildren();
    for (size_t order = 0; order < members.size(); ++order) {
        const bool isPlayer = members[order].userid() == playerId;
        auto data = std::make_shared<TeamMemberEntryData>();
        data->MemberData = members[order];
        data->Order = int(order);
        // Rows react to a tap only for the leader, and not on the leader's own row, so leaders
        // can't pick themselves.
        if (isLeader && !isPlayer)
            data->OnEntryClicked = [this](Vec3 position, int64_t userId) {
                // The target is stored before Toggle runs, and the flag tells whether the same row
                // was tapped again. Starting from target 0, a tap on member 42 passes false and
                // the next tap on 42 passes true.
                KickButton->Toggle(position, !KickButton->SetTargetUserId(userId));
            };
        AddPooledRow<TeamMemberEntryView>(
            *ScrollContent,
            isPlayer ? "UI/Pages/SocialPage/TeamMemberEntryPlayer" : "UI/Pages/SocialPage/TeamMemberEntry", data);
    }
    // Replaces the count from the metadata, so that the number agrees with the rows.
    MemberCount->SetText(TeamDataUtils::MemberCountText(int(members.size())));
    TeamScore->SetText(std::to_string(TeamDataUtils::TeamScore(_teamData)));
    ShowButtons(player != nullptr, isLeader);
    VerticalScrollableArea->ScrollContentToTop();
}

void TeamInfoDialog::ShowButtons(bool isMember, bool isLeader) {
    for (const auto& [button, isShown] :
         {std::pair(JoinButton, !isMember), {LeaveButton, isMember}, {EditButton, isLeader}}) {
        button->Object()->SetActive(isShown);
        button->SetActive(isShown);
    }
    // A leader sees two buttons, so Leave mirrors Edit: with Edit at x = 1.5 it goes to -1.5.
    // Other members see it in the middle.
    LeaveButton->Object()->SetLocalX(isLeader ? -EditButton->Object()->LocalPosition().x : 0);
    KickButton->Enable(isLeader);
}

// ---- joining and leaving ----

void TeamInfoDialog::OnJoinButtonTouch() {
    if (const std::string obstacle = JoinObstacle(_teamData.teammetadata()); !obstacle.empty())
        return ShowFloatingMessage(obstacle, JoinButton->Object()->Position() + Vec3(0, 0.95f, 0));
    if (_teamData.teammetadata().closed() == TeamDataUtils::TeamTypeClosed) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamInfoDialogJoinButton;
    // The join continues from a callback, which WhileAlive drops if the dialog is gone by then,
    // since JoinTeam reads its fields.
    UserService::Instance().CheckNickname("TeamJoin", WhileAlive([this] { JoinTeam(); }));
}

void TeamInfoDialog::JoinTeam() {
    // The dialog closes before the answer comes, so the callback copies the values it needs and
    // doesn't capture this.
    const auto onJoinTeam = [teamId = _teamData.teammetadata().teamid(), channel = _triggerChannel,
                             listed = _triggerEntryCreationTime](int status) {
        // The player may have left the social page in the meantime; then there is nothing to
        // refresh and no message is shown.
        if (!SocialPage::Find()) return;
        // Reports how old a suggestion was when its team turned out to be full: listed at 1000 and
        // refused at 1090 gives 90 seconds.
        if (status == JoinTeamCommand::StatusTeamFull && channel == TeamJoinData::ChannelSuggested)
            SocialAnalyticsService::Instance().SendSuggestedTeamFullData(
                teamId, TimeService::Instance().CurrentTimeInSeconds() - listed);
        SocialService::Instance().RefreshSocialPageAfter(status);
        ShowJoinRefusal(status);
    };
    SocialPage::Find()->SetPageView(SocialPageViewType::Loading);
    SocialService::Instance().JoinTeam(_teamData, _triggerChannel, onJoinTeam);
    Close();
}

void TeamInfoDialog::LeaveTeam() {
    using Question = TeamLeaveConfirmDialog;
    const TeamQuestEventService& quest = TeamQuestEventService::Instance();
    const char* path = Question::TemplatePath;
    if (quest.HasProgressToLose()) path = Question::TeamQuestProgressTemplatePath;
    // Comes second so that it wins when both conditions hold: a claimed chest calls for the
    // stronger warning.
    if (quest.HasClaimedAnyChest()) path = Question::TeamQuestTemplatePath;
    DialogService::Instance().OpenDialog<Question>(path, _triggerChannel);
    Close();
}

// ---- kicking ----

void TeamInfoDialog::ShowKickConfirmDialog(int64_t userId) {
    // Hidden before the connection check, so the bubble also goes away when only the message
    // appears.
    KickButton->Hide(true);
    if (!NetworkUtils::IsThereConnection()) return ShowNoConnectionMessage();
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamKickButton;
    const Messages::TeamMemberData* const member = TeamDataUtils::TryGetMemberDataFromCurrentTeam(userId);
    // A member who isn't found gives an empty name, for which the questions say "this player"
    // instead.
    OpenDialog<TeamKickConfirmDialog>(member ? PlayerText::Name(member->nickname()) : "",
                                      WhileAlive([this, userId] { KickFromTeam(userId); }), ShowNoConnectionMessage);
}

void TeamInfoDialog::KickFromTeam(int64_t userId) {
    const auto setBusy = [this](bool isBusy) {
        SetInteractionsActive(!isBusy);
        LoadingAnimation->Show(isBusy);
    };
    // The dialog stays busy from the kick request until the reloaded team arrives, so no second
    // action can start between the two requests.
    const auto onTeamInfo = WhileAlive([this, setBusy](int status, const TeamData* teamData) {
        setBusy(false);
        OnTeamDataReceive(status, teamData);
        if (status == SocialService::ResultConnectionFailure) SocialService::Instance().UpdateSocialPageView(false);
    });
    setBusy(true);
    SocialService::Instance().KickFromTeam(userId, WhileAlive([this, setBusy, onTeamInfo](int status) {
                                               // A failed kick only ends the busy state; the list
                                               // stays as it was.
                                               if (status != SocialService::ResultSuccess) return setBusy(false);
                                               SocialService::Instance().GetTeamInfo(_teamData.teammetadata().teamid(),
                                                                                     onTeamInfo);
                                           }));
}
