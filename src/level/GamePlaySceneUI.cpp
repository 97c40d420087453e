#include "level/GamePlaySceneUI.h"

#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "items/effects/ShakeAnimation.h"
#include "level/LevelStartAnimation.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/ui/bottom/PlaneProgressBarController.h"
#include "level/ui/bottom/SettingsMenuController.h"

static constexpr float OverlayVerticalScale = 2;

GamePlaySceneUI::GamePlaySceneUI() = default;
GamePlaySceneUI::~GamePlaySceneUI() = default;

::PlaneProgressBarController* GamePlaySceneUI::PlaneProgressBarController() const {
    return BottomPanelController ? BottomPanelController->PlaneProgressBarController.Get() : nullptr;
}
SettingsMenuController* GamePlaySceneUI::SettingsMenu() const {
    return BottomPanelController ? BottomPanelController->SettingsMenu.Get() : nullptr;
}

void GamePlaySceneUI::CreateUI() {
    LevelStrategyService::Instance().CreateUI();
    Instance()._levelStartAnimation = std::make_unique<LevelStartAnimation>();
}

void GamePlaySceneUI::CreatePanels(const std::string& topPanel, const std::string& bottomPanel,
                                   const std::string& background) {
    BoosterInfoBarController = Instantiate(
        ResourcesService::Instance().GetTemplate<::BoosterInfoBarController>("UI/GamePlay/GamePlayBoosterInfoBar"),
        Scope()->ScopeObject());
    CreateTopAndBottomPanels(topPanel, bottomPanel);
    CreateBackground(background, OverlayVerticalScale);
}

void GamePlaySceneUI::CreateTopAndBottomPanels(const std::string& topPanel, const std::string& bottomPanel) {
    ResourcesService& resources = ResourcesService::Instance();
    SceneObject* const root = Scope()->ScopeObject();
    TopPanelController = Instantiate(resources.GetTemplate<AbstractTopPanelController>(topPanel), root);
    if (TopPanelController) TopPanelController->Initialize();
    BottomPanelController = Instantiate(resources.GetTemplate<AbstractBottomPanelController>(bottomPanel), root);
    if (BottomPanelController) BottomPanelController->Initialize();
}

void GamePlaySceneUI::CreateBackground(const std::string& background, float overlayVerticalScale) {
    BackgroundController = Instantiate(ResourcesService::Instance().GetTemplate<::BackgroundController>(background),
                                       Scope()->ScopeObject());
    if (BackgroundController) BackgroundController->Initialize(overlayVerticalScale);
}

void GamePlaySceneUI::Destroy() {
    if (_levelStartAnimation) _levelStartAnimation->Destroy();
}

void GamePlaySceneUI::SetMoveCountText(int moves) {
    if (TopPanelController) TopPanelController->SetMoveText(moves);
}
void GamePlaySceneUI::SetSettingsMenuEnabled(bool enabled) {
    SettingsMenuController* const menu = SettingsMenu();
    if (!menu) return;
    if (enabled)
        menu->Enable();
    else
        menu->Disable();
}
void GamePlaySceneUI::SetSortingLayerId(int layerId) {
    if (TopPanelController) TopPanelController->SetSortingLayerId(layerId);
    if (BottomPanelController) BottomPanelController->SetSortingLayerId(layerId);
}
void GamePlaySceneUI::PlayPanelHideAnimations() {
    if (TopPanelController) TopPanelController->PlayPanelHideAnimation();
    if (BottomPanelController) BottomPanelController->PlayPanelHideAnimation();
}
void GamePlaySceneUI::ShowLevelQuitDialog() { LevelStrategyService::Instance().ShowLevelQuitDialog(); }

Routine GamePlaySceneUI::PlayLevelStartUIAnimations(LevelStartReason reason) {
    if (reason == LevelStartReason::TryAgain || reason == LevelStartReason::PlayNextSubLevel || !_levelStartAnimation)
        co_return;
    co_await _levelStartAnimation->PlayShowAnimation();
}

// ---- shakes ----

void GamePlaySceneUI::SetGridShakeAnimation(ShakeAnimation* animation) { _gridShakeAnimation = animation; }

std::vector<ShakeAnimation*> GamePlaySceneUI::Shakes() const {
    std::vector<ShakeAnimation*> shakes{TopPanelController ? TopPanelController->ShakeAnimation.Get() : nullptr,
                                        BottomPanelController ? BottomPanelController->ShakeAnimation.Get() : nullptr,
                                        _gridShakeAnimation.Get()};
    std::erase(shakes, nullptr);
    return shakes;
}
bool GamePlaySceneUI::IsAnyElementShaking() const {
    const auto shakes = Shakes();
    return std::any_of(shakes.begin(), shakes.end(), [](const ShakeAnimation* shake) { return shake->IsShaking(); });
}
void GamePlaySceneUI::ShakeGrid(float duration, float min, float max) {
    if (_gridShakeAnimation) _gridShakeAnimation->Shake(duration, min, max, ShakeAnimation::Direction::XY);
}
void GamePlaySceneUI::ShakeAll(float duration, float min, float max) {
    for (ShakeAnimation* const shake : Shakes()) shake->Shake(duration, min, max, ShakeAnimation::Direction::XY);
}
void GamePlaySceneUI::StopAllShakes() {
    for (ShakeAnimation* const shake : Shakes())
        if (shake->IsShaking()) shake->StopShake();
}
