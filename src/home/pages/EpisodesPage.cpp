#include "home/pages/EpisodesPage.h"

#include "app/NotBuiltYet.h"
#include "app/camera/CameraService.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(EpisodesPage);

static constexpr float EpisodeScreenAspectRatio = 6.0f / 13;
static constexpr float FigureLift = 2.2f;

void EpisodesPage::Describe(Description<EpisodesPage>& d) {
    d.Base<MainScenePage>();
    FIELD(_studio);
}

void EpisodesPage::Initialize(int index) {
    MainScenePage::Initialize(index);
    const CameraService& camera = CameraService::Instance();
    PageWidth = camera.ScreenHeight * EpisodeScreenAspectRatio;
    NOT_BUILT_YET("episodes: the studio stands in for them");
    const Vec2 size = _studio->Size();
    const float scale = std::max({1.0f, camera.ScreenWidth / size.x, camera.ScreenHeight / size.y});
    _studio->Object()->SetLocalScale(scale);
    _studio->Object()->SetLocalY((scale - 1) * FigureLift);  // out from behind the buttons
}
