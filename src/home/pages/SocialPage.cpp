#include "home/pages/SocialPage.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "app/pool/Pooling.h"
#include "app/ui/touch/ActionButton.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/pages/InnerView.h"
#include "home/pages/Pages.h"
#include "home/teams/SocialService.h"
#include "home/teams/page/CoinCollectBar.h"

REGISTER_COMPONENT(SocialPage);

using enum SocialPageViewType;

static void TurnToSocialPage(UserFlowAction action) {
    // The server's answer may be so late that a film or a claim has begun.
    if (MainSceneStateService::Instance().ArePagesLocked()) return;
    UserFlowStatisticsService::Instance().CurrentAction = action;
    MainSceneUI::Instance().ChangePage(Pages::SocialPageIndex, true);
}

void SocialPage::Describe(Description<SocialPage>& d) {
    d.Base<MainScenePage>();
    FIELDS(Views, CloseButton, TitleText, CoinCollectBar);
}

SocialPage* SocialPage::Find() {
    const MainSceneUI* const ui = MainSceneUI::Find();
    return ui && ui->Pages ? ui->Pages->SocialPage.Get() : nullptr;
}

void SocialPage::Initialize(int index) {
    MainScenePage::Initialize(index);
    SocialService& social = SocialService::Instance();
    Listen(social.OnTeamJoin, [](int reason) {
        if (reason == SocialService::JoinReasonLeaderboardPage) TurnToSocialPage(UserFlowAction::LeaderboardTeamJoin);
    });
    Listen(social.OnTeamLeave, [](int reason) {
        if (reason == SocialService::LeaveReasonLeaderboardPage) TurnToSocialPage(UserFlowAction::LeaderboardTeamLeave);
    });
    Listen(social.OnTeamChatStateChanged, [this] { OnTeamChatStateChanged(); });
    CloseButton->AssignAction(UserFlowAction::Close, [this] { SetPageView(SearchTeam, true); });
    for (const Ref<InnerView>& view : Views) view->Initialize();

    if (social.DoesSocialFeaturesAvailable()) {
        MainScenePoolingService::Instance().InitializeSocialPagePools();
        SetPageView(NetworkUtils::IsThereConnection() ? Loading : NoConnection);
    } else {
        SetPageView(Locked);
    }
    CoinCollectBar->Initialize(TitleText.Get());
}

void SocialPage::SetPageView(SocialPageViewType viewType, bool updateUserFlowState) {
    if (std::exchange(_currentViewType, viewType) == viewType) return;
    const size_t shown = size_t(viewType);
    for (size_t i = 0; i < Views.size(); ++i)
        if (i != shown) Views[i]->Show(false);
    LogManager::LogInfo(LogTag::Social, Format("Setting social page view type: {0}", EnumName(viewType)));
    if (shown >= Views.size())
        return LogManager::LogError(LogTag::Social,
                                    Format("Unexpected social page view type! Type: {0}", EnumName(viewType)));

    RecolorBackground(viewType == Locked ? BackgroundDefault : BackgroundDark);
    CloseButton->Object()->SetActive(viewType == CreateTeam);
    if (viewType != CreateTeam) TitleText->SetText(viewType == TeamPage ? "My Team" : "Teams");
    if (updateUserFlowState) UserFlowStatisticsService::Instance().SetCurrentState(GetUserFlowState());
    Views[shown]->Show(true);  // last, since a view whose request fails at once switches the page again
}

UserFlowState SocialPage::GetUserFlowState() const {
    switch (_currentViewType) {
        case Locked: return UserFlowState::SocialPage_Locked;
        case SearchTeam: return UserFlowState::SocialPage_TeamSearch;
        case CreateTeam: return UserFlowState::SocialPage_TeamCreate;
        case TeamPage: return UserFlowState::SocialPage_TeamChat;
        default: return MainScenePage::GetUserFlowState();
    }
}

void SocialPage::PlayCoinCollectAnimation(Vec3 startPosition, int coinAmount, int coinAssetCount) {
    CoinCollectBar->PlayCoinCollectSequence(startPosition, coinAmount,
                                            coinAssetCount == 0 ? coinAmount : coinAssetCount);
}

void SocialPage::OnTeamChatStateChanged() {
    if (_currentViewType != TeamPage) return;
    SetPageView(Loading);
    SocialService::Instance().UpdateSocialPageView(true);
}
