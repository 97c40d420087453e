/*
 * Places a page in the horizontal strip of the home scene and fits its backgrounds and title to
 * the screen. Initialize turns the index into a position, and GetUserFlowState maps the same index
 * to a state for the user flow. GetSafePoint should be read after Initialize, which may move the
 * title.
 */
#include "home/pages/MainScenePage.h"

#include "app/camera/CameraService.h"
#include "engine/render/SpriteRenderer.h"
#include "home/pages/Pages.h"

static constexpr float TitleOffset = 1.495f;  // below the edge of the screen

void MainScenePage::Describe(Description<MainScenePage>& d) {
    FIELD(Container);
    FIELD(PageTitle).Optional();
    FIELD(Backgrounds);
}

void MainScenePage::Initialize(int index) {
    _index = index;
    const float pitch = Pages::Pitch();
    // Index 0 is the origin of the strip; with a pitch of 10, index -1 lies at -10.
    Position = pitch * float(index);
    Object()->SetPosition(Vec3(Position, 0, 0));

    // Each covers its half of the gap towards the episode page too.
    const float offset = index == 0 ? 0 : index < 0 ? Pages::PageSeparatorWidth / 2 : -Pages::PageSeparatorWidth / 2;
    for (const Ref<SpriteRenderer>& renderer : Backgrounds) {
        SpriteRenderer& background = *renderer;
        if (background.GetDrawMode() != DrawMode::Simple)
            background.SetSize({pitch, background.Size().y});
        else
            background.Object()->SetLocalScale({pitch, background.Object()->LocalScale().y});
        background.Object()->SetLocalX(offset);
    }
    const CameraService& camera = CameraService::Instance();
    // At other ratios the title keeps the place it has in the layout.
    if (PageTitle && camera.Ratio == AspectRatio::Ratio9x16)
        PageTitle->SetPosition(Vec3(PageTitle->Position().x, camera.GetTopPosition(false) - TitleOffset, 0));
}

UserFlowState MainScenePage::GetUserFlowState() const {
    switch (_index) {
        case Pages::MoviesPageIndex: return UserFlowState::MoviesPage;
        case Pages::LeaderboardPageIndex: return UserFlowState::LeaderboardPage;
        case Pages::EpisodePageIndex: return UserFlowState::EpisodePage;
        case Pages::SocialPageIndex: return UserFlowState::SocialPage;
        case Pages::ShopPageIndex: return UserFlowState::ShopPage;
        // A new page index needs its own case above, or this throws.
        default: throw std::out_of_range("no home page " + std::to_string(_index));
    }
}

// The lower edge of the title's plate: a title at y 8 with a plate 2 high gives 7. The page must
// have a title and at least three backgrounds.
float MainScenePage::GetSafePoint() const { return PageTitle->Position().y - Backgrounds[2]->Size().y / 2; }

void MainScenePage::RecolorBackground(int targetColor) {
    constexpr auto color = [](int r, int g, int b) { return Color{float(r) / 255, float(g) / 255, float(b) / 255, 1}; };
    if (targetColor == BackgroundDefault) Backgrounds[0]->SetColor(color(89, 98, 163));
    if (targetColor == BackgroundDark) Backgrounds[0]->SetColor(color(80, 85, 141));
}
