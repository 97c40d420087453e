#pragma once

#include "home/pages/MainScenePage.h"

class ActionButton;
class InnerView;

NAMED_ENUM(LeaderboardPageViewType, None = -1, Loading, NoConnection, UsersGlobalLeaderboard, TeamsGlobalLeaderboard, AchievementsGlobalLeaderboard);

/// The best players, teams and collectors of achievements, on three tabs.
class LeaderboardPage final : public MainScenePage {
public:
    static constexpr float TabPanelHeight = 1.28f;
    static constexpr int LoadingTimeoutDurationInSeconds = 30;

    static void Describe(Description<LeaderboardPage>& d);

    std::vector<Ref<InnerView>> Views;  // by view type
    Ref<ActionButton> PlayersButton, TeamsButton, AchievementsButton;
    std::vector<Ref<SceneObject>> ButtonBackgrounds;  // the selected and the unselected look of each tab
    Ref<SceneObject> TabsContainer;
    Ref<SpriteRenderer> TabsBackground, TabBaseLine;

    void Initialize(int index) override;
    /// Shows the spinner and asks the server for fresh rankings.
    void ReloadPage();
    /// Called by a ranking's view when it has new rows.
    void OnRankingUpdated(LeaderboardPageViewType viewType);

    /// The upper edge of the lists.
    float TabPanelBottom() const;
    LeaderboardPageViewType CurrentViewType() const { return _currentViewType; }

private:
    void ResizeTabs();
    void RefreshPage();
    void OnTabSelect(LeaderboardPageViewType viewType);
    void SetPageView(LeaderboardPageViewType viewType);

    LeaderboardPageViewType _currentViewType = LeaderboardPageViewType::None;
    LeaderboardPageViewType _selectedViewType = LeaderboardPageViewType::UsersGlobalLeaderboard;
    Tween _loadingTimeout;
};
