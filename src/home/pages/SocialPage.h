#pragma once

#include "home/pages/MainScenePage.h"

class ActionButton;
class CoinCollectBar;
class InnerView;

NAMED_ENUM(SocialPageViewType, None = -1, Loading, Locked, NoConnection, SearchTeam, CreateTeam, TeamPage);

/// The player's team, or a way to one. `SocialService::UpdateSocialPageView` decides which of its views it shows.
class SocialPage final : public MainScenePage {
public:
    static void Describe(Description<SocialPage>& d);
    /// Returns null outside the home scene.
    static SocialPage* Find();

    std::vector<Ref<InnerView>> Views;  // by view type
    Ref<ActionButton> CloseButton;
    Ref<Text> TitleText;
    Ref<::CoinCollectBar> CoinCollectBar;

    void Initialize(int index) override;
    void SetPageView(SocialPageViewType viewType, bool updateUserFlowState = false);
    SocialPageViewType CurrentViewType() const { return _currentViewType; }
    UserFlowState GetUserFlowState() const override;

    /// The height of the bar that several views have under the title.
    float GetTopBarPoint() const { return GetSafePoint() - 1.05f; }
    /// Flies one sprite for each coin unless `coinAssetCount` is given.
    void PlayCoinCollectAnimation(Vec3 startPosition, int coinAmount, int coinAssetCount = 0);

private:
    void OnTeamChatStateChanged();

    SocialPageViewType _currentViewType = SocialPageViewType::None;
};
