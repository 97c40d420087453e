#include "home/teams/page/TeamCreateView.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "device/ShopService.h"
#include "home/pages/PageLayout.h"
#include "home/pages/Pages.h"
#include "home/pages/SocialPage.h"
#include "home/teams/SocialService.h"
#include "home/teams/dialogs/TeamMetaDataContainer.h"
#include "protocol/core/teamMetaData.pb.h"

REGISTER_COMPONENT(TeamCreateView);

static constexpr float EditorHeight = 9.56f, Margin = 0.25f;

static void CreateTeam(const Messages::TeamMetaData& team) {
    if (SocialPage* const page = SocialPage::Find()) page->SetPageView(SocialPageViewType::Loading);
    SocialService::Instance().CreateTeam(team, [](int status) {
        SocialService& social = SocialService::Instance();
        if (status == SocialService::ResultConnectionFailure)
            social.TryConnectToSocial(true);  // finds the team, or refunds its price
        else
            social.RefreshSocialPageAfter(status, true);
    });
}

void TeamCreateView::Describe(Description<TeamCreateView>& d) {
    FIELDS(CreateTeamButton, TeamCreateAmount, TeamMetaDataContainer, TopBarContainer, TopBarBackground);
}

void TeamCreateView::Initialize() {
    UpdateBarTransforms();
    CreateTeamButton->AssignAction([this] { TryCreateTeam(); });
    TeamCreateAmount->SetText(std::to_string(SocialService::TeamCreationCost));
    TeamMetaDataContainer->Initialize();
}

void TeamCreateView::UpdateBarTransforms() {
    const float barY = SocialPage::Find()->GetTopBarPoint();
    TopBarContainer->SetY(barY);
    PageLayout::StretchBar(*TopBarBackground, Pages::SocialPageIndex);
    const float top = barY - TopBarBackground->Size().y / 2 - Margin, bottom = PageLayout::BottomSafePoint() + Margin;
    TeamMetaDataContainer->Object()->SetY(top);
    TeamMetaDataContainer->Object()->SetLocalScale(std::min((top - bottom) / EditorHeight, 1.0f));
}

void TeamCreateView::ShowInternal(bool show) {
    InnerView::ShowInternal(show);
    if (show) {
        TeamMetaDataContainer->SelectRandomBadge();
        TeamMetaDataContainer->StartInputFieldToggleTask();
    } else {
        TeamMetaDataContainer->Clear();
    }
}

void TeamCreateView::TryCreateTeam() {
    const std::optional<Messages::TeamMetaData> team = TeamMetaDataContainer->GetTeamMetaData();
    if (!team) return;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamCreateCreateTeamButton;
    const auto onPaid = [team = *team](bool isPaid) {
        if (isPaid) UserService::Instance().CheckNickname("TeamCreate", [team] { CreateTeam(team); });
    };
    if (SocialService::Instance().TrySpendCoinsForCreateTeam())
        onPaid(true);
    else
        ShopService::Instance().TriggerShopDialog(ShopTrigger::TeamCreate, onPaid);
}
