#include "home/MainSceneUI.h"

#include "app/NotBuiltYet.h"
#include "app/camera/CameraService.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(MainSceneUI);

void MainSceneUI::Describe(Description<MainSceneUI>& d) {
    d.Field("Pages", &MainSceneUI::Pages);
    d.Field("Backdrop", &MainSceneUI::Backdrop);
}

void MainSceneUI::Initialize() {
    NOT_BUILT_YET("the home scene's panels and pages");
    const CameraService& camera = CameraService::Instance();
    const Vec2 size = Backdrop->Size();
    Backdrop->Object()->SetLocalScale(std::max({1.0f, camera.ScreenWidth / size.x, camera.ScreenHeight / size.y}));
}
