/*
 * Switches the leaderboard page between loading, a no-connection view and the three rankings. Two
 * fields steer it: the tab the player has chosen and the view now on screen, which differ while
 * data are loading. Tabs, reloads and ranking updates go through SetPageView, which shows one view
 * and starts or stops the loading timeout. The rankings' views report new rows through
 * OnRankingUpdated, and that leads from loading to the chosen ranking.
 */
#include "home/pages/LeaderboardPage.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "app/pool/Pooling.h"
#include "app/ui/touch/ActionButton.h"
#include "events/leaderboards/LeaderboardService.h"
#include "home/leaderboard/ViewTeamButton.h"
#include "home/pages/InnerView.h"
#include "home/pages/PageLayout.h"
#include "home/teams/SocialService.h"

REGISTER_COMPONENT(LeaderboardPage);

using enum LeaderboardPageViewType;

static UserFlowState FlowStateOf(LeaderboardPageViewType viewType) {
    switch (viewType) {
        case UsersGlobalLeaderboard: return UserFlowState::LeaderboardUsersGlobal;
        case TeamsGlobalLeaderboard: return UserFlowState::LeaderboardTeamsGlobal;
        case AchievementsGlobalLeaderboard: return UserFlowState::LeaderboardAchievementsGlobal;
        default: return UserFlowState::LeaderboardPage;
    }
}

void LeaderboardPage::Describe(Description<LeaderboardPage>& d) {
    d.Base<MainScenePage>();
    FIELDS(Views, PlayersButton, TeamsButton, AchievementsButton, ButtonBackgrounds, TabsContainer, TabsBackground,
           TabBaseLine);
}

void LeaderboardPage::Initialize(int index) {
    MainScenePage::Initialize(index);
    ResizeTabs();
    ViewTeamButtonService::Instance().Initialize(Container.Get());
    Listen(SocialService::Instance().OnTeamJoin, [this](int) { ReloadPage(); });
    Listen(SocialService::Instance().OnTeamLeave, [this](int) { RefreshPage(); });
    for (const Ref<InnerView>& view : Views) view->Initialize();
    MainScenePoolingService::Instance().InitializeLeaderboardPagePools();
    PlayersButton->AssignAction([this] { OnTabSelect(UsersGlobalLeaderboard); });
    TeamsButton->AssignAction([this] { OnTabSelect(TeamsGlobalLeaderboard); });
    AchievementsButton->AssignAction([this] { OnTabSelect(AchievementsGlobalLeaderboard); });

    // The current view starts as None, so the first SetPageView passes its check for an unchanged
    // view; the views have been initialized by then.
    if (LeaderboardService::Instance().DoesLeaderboardDataAvailable())
        SetPageView(UsersGlobalLeaderboard);
    else
        SetPageView(NetworkUtils::IsThereConnection() ? Loading : NoConnection);
}

void LeaderboardPage::ResizeTabs() {
    PageLayout::StretchBar(*TabBaseLine, _index);
    PageLayout::StretchBar(*TabsBackground, _index);
    // Subtracting the base line's own offset puts its centre TabPanelHeight below the safe point,
    // the level from which TabPanelBottom reckons.
    TabsContainer->SetY(GetSafePoint() - TabPanelHeight - TabBaseLine->Object()->LocalPosition().y);
}

float LeaderboardPage::TabPanelBottom() const { return GetSafePoint() - TabPanelHeight - TabBaseLine->Size().y / 2; }

void LeaderboardPage::ReloadPage() {
    SetPageView(Loading);
    LeaderboardService::Instance().SendGetLeaderboardCommand();
}

/// After the player has left a team.
void LeaderboardPage::RefreshPage() {
    LeaderboardService& service = LeaderboardService::Instance();
    // A fresh request is made only when the current leaderboard holds the player's team; otherwise
    // the stored data are used and the page does not go to Loading here.
    if (service.UserTeamEntryExistInCurrentLeaderboard)
        ReloadPage();
    else
        service.TryUpdateLeaderboardWithStoredData();
}

void LeaderboardPage::OnRankingUpdated(LeaderboardPageViewType viewType) {
    if (viewType == _selectedViewType) SetPageView(viewType);
}

void LeaderboardPage::OnTabSelect(LeaderboardPageViewType viewType) {
    ViewTeamButtonService::Instance().HideButton(false);
    UserFlowStatisticsService::Instance().ExceptionalLeaderboardTabButton(FlowStateOf(_selectedViewType),
                                                                          FlowStateOf(viewType));
    // Kept even without data, so that OnRankingUpdated can show this tab when its rows arrive.
    _selectedViewType = viewType;
    // Teams has the value 3 and the first ranking 2, so tab 1 is selected: background 2 is
    // switched on and 3 off, while the other pairs show their unselected look.
    const size_t selectedTab = size_t(viewType) - size_t(UsersGlobalLeaderboard);
    for (size_t tab = 0; tab < ButtonBackgrounds.size() / 2; ++tab) {
        ButtonBackgrounds[2 * tab]->SetActive(tab == selectedTab);
        ButtonBackgrounds[2 * tab + 1]->SetActive(tab != selectedTab);
    }
    SetPageView(LeaderboardService::Instance().DoesLeaderboardDataAvailable() ? viewType : Loading);
}

void LeaderboardPage::SetPageView(LeaderboardPageViewType viewType) {
    // Asking again for the current view changes nothing, so a reload during loading keeps the
    // running timeout instead of starting it anew.
    if (std::exchange(_currentViewType, viewType) == viewType) return;
    for (size_t i = 0; i < Views.size(); ++i) Views[i]->Show(i == size_t(viewType));
    // Otherwise a timeout from an earlier load could replace a ranking that has arrived with the
    // no-connection view.
    _loadingTimeout.Kill();
    if (viewType == Loading)
        _loadingTimeout = DelayedCall(LoadingTimeoutDurationInSeconds, [this] { SetPageView(NoConnection); }, this);
    LogManager::LogInfo(LogTag::Leaderboard, Format("Setting Leaderboard page view type: {0}", EnumName(viewType)));
}
