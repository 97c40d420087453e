#pragma once

#include "data/inventory/InventoryType.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class InGameBoosterButton;
class ParticleSystem;
class PlaneProgressBarController;
class SettingsMenuController;
class ShakeAnimation;
class SpriteRenderer;
class Text;

/// The strip at the bottom of a level: boosters, plane progress, settings. Booster types are inventory types.
class AbstractBottomPanelController : public Component {
public:
    /// Shown instead of an amount of zero, when the button opens the purchase dialog.
    static constexpr const char* ZeroBoosterText = "<size=120%>+</size>";

    static void Describe(Description<AbstractBottomPanelController>& d);

    Ref<SceneObject> PlaneProgressContainer;
    Ref<SettingsMenuController> SettingsMenu;
    Ref<::PlaneProgressBarController> PlaneProgressBarController;
    Ref<::ShakeAnimation> ShakeAnimation;
    Ref<SceneObject> BoosterContainer;
    Ref<InGameBoosterButton> HammerButton, AnvilAndGloveButton, DiceButton;
    Ref<Text> HammerText, AnvilAndGloveText, DiceText;
    Ref<ParticleSystem> HighlightParticle;
    std::vector<Ref<SpriteRenderer>> BackgroundSpriteRenderers;

    void Initialize();
    /// Call again when the camera's size changes.
    void AnchorToBottom();

    /// Call once the level is built. Hides the plane bar in levels without planes.
    void AdjustPanels();
    void MoveBoosterPanelToCenter() { BoosterContainer->SetLocalX(0); }
    void ShowPlaneProgressPanel(bool show) { PlaneProgressContainer->SetActive(show && _hasPlaneProgress); }
    void ShowBoosterPanel(bool show) { BoosterContainer->SetActive(show); }
    void ShowBoosterAndPlaneProgressPanels(bool show);
    void ShowSettingsButton(bool show);
    /// For modes that need the whole height of the screen.
    void HideFloor();
    void PlayPanelHideAnimation();
    void PlayPanelShowAnimation(float delay);

    /// At the start of an attempt: early levels lock boosters, and each comes free on the level that introduces it.
    void InitializeBoosterButtonStates();
    void SetBoosterToFree(InventoryType boosterType, bool free);
    Vec3 GetBoosterButtonPosition(InventoryType boosterType) const;
    void HighlightBooster(InventoryType boosterType);
    void StopBoosterHighlight();
    /// Lifts the button above the dimmed screen until `EndBoosterTutorialMode`.
    void HighlightBoosterButtonForTutorial(InventoryType boosterType);
    /// Lowers the button and its glow again. The booster stays free.
    void EndBoosterTutorialMode(InventoryType boosterType);
    void SetHighlightParticleSortingLayer(int layerId);
    void SetSortingLayerId(int layerId);

    void OnDestroy() override { _moveTweener.Kill(); }

private:
    void AssignButtonActions();
    void UpdateBoosterText();
    static std::string GetAmountText(InventoryType boosterType);
    InGameBoosterButton* Button(InventoryType boosterType) const;
    std::vector<InGameBoosterButton*> Buttons() const;

    Tween _moveTweener;
    bool _hasPlaneProgress = true;  // the level makes planes
};
