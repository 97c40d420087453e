#pragma once

#include "analytics/UserFlow.h"
#include "engine/core/SceneObject.h"

/// The strip of the home scene's five pages.
class Pages final : public Component {
public:
    static constexpr int MoviesPageIndex = -2, LeaderboardPageIndex = -1, EpisodePageIndex = 0, SocialPageIndex = 1, ShopPageIndex = 2;
    static void Describe(Description<Pages>&) {}

    /// Shown, or being scrolled to.
    int CurrentPageIndex = EpisodePageIndex;
    bool inTransition = false;

    bool IsEpisodePageActive() const { return CurrentPageIndex == EpisodePageIndex && !inTransition; }
    static Routine WaitUntilPageIsSet(Ref<Pages> pages, int pageIndex);
    UserFlowState GetCurrentUserFlowState() const;
};
