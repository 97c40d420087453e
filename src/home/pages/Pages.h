#pragma once

#include <array>

#include "app/UserFlow.h"
#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

class EpisodesPage;
class LeaderboardPage;
class MainScenePage;
class MoviesPage;
class PageSeparator;
class ShopPage;
class SocialPage;

/// The strip of the home scene's five pages. `MainSceneUI::ChangePage` turns them.
class Pages final : public Component {
public:
    static constexpr int PageCount = 5;
    static constexpr int MoviesPageIndex = -2, LeaderboardPageIndex = -1, EpisodePageIndex = 0, SocialPageIndex = 1,
                         ShopPageIndex = 2;
    static constexpr float PageSeparatorWidth = 0.35f;
    static constexpr float ChangePageDuration = 0.8f;
    static void Describe(Description<Pages>& d);

    Ref<::MoviesPage> MoviesPage;
    Ref<::LeaderboardPage> LeaderboardPage;
    Ref<::EpisodesPage> EpisodesPage;
    Ref<::SocialPage> SocialPage;
    Ref<::ShopPage> ShopPage;
    Ref<PageSeparator> SeparatorL2, SeparatorL1, SeparatorR1, SeparatorR2;

    /// Shown, or being scrolled to.
    int CurrentPageIndex = EpisodePageIndex;
    bool inTransition = false;
    /// Raised on every page change, after `CurrentPageIndex` is set.
    Event<> OnPageChangeStart;

    void Initialize();
    /// Slides there. Also called after a drag that ends on the same page.
    void ChangePage(int pageIndex, bool animated);
    /// Follows the finger a little faster.
    void ScrollPage(float differenceX);

    /// Returns the distance from one page to the next.
    static float Pitch();
    MainScenePage* GetPage(int pageIndex) const;
    bool IsEpisodePageActive() const { return CurrentPageIndex == EpisodePageIndex && !inTransition; }
    UserFlowState GetCurrentUserFlowState() const;
    /// Ends as soon as that page is being scrolled to.
    static Routine WaitUntilPageIsSet(Ref<Pages> pages, int pageIndex);

    void OnDestroy() override { _snapPageSequence.Kill(); }

private:
    Routine PreparePictures();

    Sequence _snapPageSequence;
};
