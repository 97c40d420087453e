#include "home/pages/Pages.h"

#include "app/camera/CameraService.h"
#include "app/scene/SceneManager.h"
#include "app/scopes/ServiceScope.h"
#include "device/AudioService.h"
#include "engine/render/Camera.h"
#include "engine/render/PagePreload.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/LeaderboardPage.h"
#include "home/pages/MoviesPage.h"
#include "home/pages/PageSeparator.h"
#include "home/pages/ShopPage.h"
#include "home/pages/SocialPage.h"

REGISTER_COMPONENT(Pages);

static constexpr float ScrollFactor = 1.25f;

void Pages::Describe(Description<Pages>& d) {
    FIELDS(MoviesPage, LeaderboardPage, EpisodesPage, SocialPage, ShopPage, SeparatorL2, SeparatorL1, SeparatorR1,
           SeparatorR2);
}

float Pages::Pitch() { return CameraService::Instance().ScreenWidth + PageSeparatorWidth; }

MainScenePage* Pages::GetPage(int pageIndex) const {
    switch (pageIndex) {
        case MoviesPageIndex: return MoviesPage.Get();
        case LeaderboardPageIndex: return LeaderboardPage.Get();
        case EpisodePageIndex: return EpisodesPage.Get();
        case SocialPageIndex: return SocialPage.Get();
        case ShopPageIndex: return ShopPage.Get();
        default: return nullptr;
    }
}

void Pages::Initialize() {
    for (int index = MoviesPageIndex; index <= ShopPageIndex; ++index) GetPage(index)->Initialize(index);
    SeparatorL2->Initialize(-2, -1);
    SeparatorL1->Initialize(-1, 0);
    SeparatorR1->Initialize(0, 1);
    SeparatorR2->Initialize(1, 2);
    StartRoutine(PreparePictures());
}

namespace {
struct PagePictures final : MainSceneScoped<PagePictures> {
    PagePreload Others{PagePreload::Pace::Gentle};
    PagePreload Shown;    // with what has been added to the page since
    bool IsAway = false;  // from the episode page
};
}  // namespace

/// Reads the pictures of the other pages before the player turns to them, the nearest first.
Routine Pages::PreparePictures() {
    co_await Until([] { return !SceneManager::Instance().SceneChangeInProgress(); });
    for (const float pause : {0.5f, 2.5f}) {  // the panels slide in; then the lists have their rows
        co_await Seconds(pause);
        for (const int index : {LeaderboardPageIndex, SocialPageIndex, MoviesPageIndex, ShopPageIndex}) {
            const SceneObject& page = *GetPage(index)->Object();
            const Vec2 center = page.Position().XY(), half = Camera::Main()->VisibleArea().Size() / 2;
            // The shop's offers are hidden until the page is opened.
            PagePictures::Instance().Others.AddInside(page, {center - half, center + half},
                                                      index == ShopPageIndex ? Inactive::Include : Inactive::Skip);
            co_await NextFrame();
        }
    }
}

void Pages::ChangePage(int pageIndex, bool animated) {
    // Set at once: no task of the home scene may start in this frame.
    if (animated) inTransition = true;
    const float x = -GetPage(pageIndex)->Position;
    PagePreload& pictures = PagePictures::Instance().Shown;
    const bool wasAway = std::exchange(PagePictures::Instance().IsAway, pageIndex != EpisodePageIndex);
    const bool cameBack = wasAway && pageIndex == EpisodePageIndex;
    pictures.Release();
    if (pageIndex != EpisodePageIndex) pictures.Add(*GetPage(pageIndex)->Object(), Inactive::Skip);
    LoadPagesInBackground(animated);
    _snapPageSequence.Kill();
    if (!animated) {
        inTransition = false;
        return Object()->SetLocalPosition(Vec3(x, Object()->LocalPosition().y, 0));
    }
    _snapPageSequence = Sequence(this);
    _snapPageSequence.Append(MoveXTo(Object(), x, ChangePageDuration).SetEase(Ease::OutExpo));
    _snapPageSequence.InsertCallback(0, [] { AudioService::Instance().Play(AudioTag::UI_Click_Sweep); });
    _snapPageSequence.OnComplete([this, cameBack] {
        inTransition = false;
        LoadPagesInBackground(false);
        if (cameBack) ForgetUnseenPictures();  // list rows, and the pages that slid by
    });
}

void Pages::ScrollPage(float differenceX) {
    // A running page transition is taken over from its current position.
    _snapPageSequence.Kill();
    inTransition = false;
    LoadPagesInBackground(true);
    const float limit = 2 * Pitch();
    Object()->SetLocalX(std::clamp(Object()->LocalPosition().x + ScrollFactor * differenceX, -limit, limit));
}

UserFlowState Pages::GetCurrentUserFlowState() const { return GetPage(CurrentPageIndex)->GetUserFlowState(); }

Routine Pages::WaitUntilPageIsSet(Ref<Pages> pages, int pageIndex) {
    co_await Until([pages, pageIndex] { return !pages || pages->CurrentPageIndex == pageIndex; });
}
