/*
 * Drives the single team bubble that the rows of the rankings take turns to use. The service
 * creates it from a template, then feeds it a row's position and team; a press on the bubble opens
 * that team's dialog. The service's Initialize must come first, since its other methods use the
 * button made there. The start of a page change hides the bubble without animation.
 */
#include "home/leaderboard/ViewTeamButton.h"

#include "analytics/SocialAnalyticsService.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/platform/NetworkUtils.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/time/TimeService.h"
#include "app/ui/touch/ActionButton.h"
#include "home/MainSceneUI.h"
#include "home/pages/PageLayout.h"
#include "home/pages/Pages.h"
#include "home/panels/Panels.h"
#include "home/teams/dialogs/TeamInfoDialog.h"
#include "protocol/MessageCodec.h"

REGISTER_COMPONENT(ViewTeamButton);

using Tessar::Protobuf::Messages::TeamMetaData;

void ViewTeamButton::Initialize() {
    SpeechBubbleButton::Initialize();
    ActionButton->AssignAction([this] { ShowTeamInfoDialog(); });
}

/// Below its row the bubble needs three units above the page bar, from which the page's own button stands out.
void ViewTeamButton::SetArrowFlipThreshold() { ArrowFlipThreshold = PageLayout::BottomSafePoint() + 3; }

bool ViewTeamButton::SetTeamData(const TeamMetaData& team) {
    // std::exchange stores the new team and returns the former one, so the bubble holds the new
    // data whatever the comparison says.
    return !Protocol::AreEqual(std::exchange(_teamMetaData, team), team);
}

void ViewTeamButton::ShowTeamInfoDialog() {
    if (NetworkUtils::IsThereConnection()) {
        UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::ViewTeamButton;
        TeamInfoDialog::Open(_teamMetaData, TeamJoinData::ChannelLeaderboard,
                             TimeService::Instance().CurrentTimeInSeconds());
    } else {
        MainSceneUI::Instance().Panels->ShowNoConnectionMessage(Object()->Position().y);
    }
    Hide(true);
}

void ViewTeamButtonService::Initialize(SceneObject* parent) {
    _viewTeamButton = &CreateFromTemplate<ViewTeamButton>("UI/Pages/Shared/ViewTeamButton", parent);
    _viewTeamButton->Initialize();
    _viewTeamButton->Listen(MainSceneUI::Instance().Pages->OnPageChangeStart, [this] { HideButton(false); });
}

void ViewTeamButtonService::ToggleButton(Vec3 position, const TeamMetaData& team) {
    // Position alone can't identify a row, as another team may stand at the same spot later. The
    // bubble counts as already there only if the team matches too and the distance is under 0.1.
    const bool isSameTeam = !_viewTeamButton->SetTeamData(team);
    const bool isSameRow = Distance(position, _viewTeamButton->LastSetPosition) < 0.1f;
    _viewTeamButton->Toggle(position, isSameTeam && isSameRow);
}

void ViewTeamButtonService::HideButton(bool animated) {
    if (_viewTeamButton->ViewActive) _viewTeamButton->Hide(animated);
}
