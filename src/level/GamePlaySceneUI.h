#pragma once

#include "app/scopes/ServiceScope.h"
#include "level/ui/backgrounds/BackgroundController.h"
#include "level/ui/bottom/AbstractBottomPanelController.h"
#include "level/ui/bottom/BoosterInfoBarController.h"
#include "level/ui/bottom/GamePlayPrelevelBoosterPanelController.h"
#include "level/ui/top/AbstractTopPanelController.h"

class LevelStartAnimation;
class ShakeAnimation;
enum class LevelStartReason;

/// The root of the interface of a level. The level's strategy fills it; everybody else reaches the panels through it.
/// Any panel may be missing: some modes have fewer, and a board can be played without an interface.
class GamePlaySceneUI final : public GamePlayScoped<GamePlaySceneUI> {
public:
    GamePlaySceneUI();
    ~GamePlaySceneUI() override;

    Ref<AbstractTopPanelController> TopPanelController;
    Ref<AbstractBottomPanelController> BottomPanelController;
    Ref<GamePlayPrelevelBoosterPanelController> PrelevelBoosterPanelController;
    Ref<::BackgroundController> BackgroundController;
    Ref<::BoosterInfoBarController> BoosterInfoBarController;
    ::PlaneProgressBarController* PlaneProgressBarController() const;
    SettingsMenuController* SettingsMenu() const;

    static void CreateUI();
    /// Creates the standard panels from templates under "Prefabs/".
    void CreatePanels(const std::string& topPanel, const std::string& bottomPanel, const std::string& background);
    // The steps of `CreatePanels`, for modes that have fewer panels.
    void CreateTopAndBottomPanels(const std::string& topPanel, const std::string& bottomPanel);
    void CreateBackground(const std::string& background, float overlayVerticalScale);
    void Destroy() override;

    void SetMoveCountText(int moves);
    /// Off while the level must not be left.
    void SetSettingsMenuEnabled(bool enabled);
    void SetSortingLayerId(int layerId);
    void PlayPanelHideAnimations();
    void ShowLevelQuitDialog();
    Routine PlayLevelStartUIAnimations(LevelStartReason reason);

    void SetGridShakeAnimation(ShakeAnimation* animation);
    bool IsAnyElementShaking() const;
    void ShakeGrid(float duration, float min, float max);
    void ShakeAll(float duration, float min, float max);
    void StopAllShakes();

private:
    std::vector<ShakeAnimation*> Shakes() const;
    Ref<ShakeAnimation> _gridShakeAnimation;
    std::unique_ptr<LevelStartAnimation> _levelStartAnimation;
};
