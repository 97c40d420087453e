#pragma once

#include "app/util/LockCounter.h"
#include "data/inventory/InventoryType.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class GamePlayPrelevelBoosterButton;
class SpriteRenderer;
class Text;
class VignetteEffectBase;

/// Offers the boosters that are placed before the first move. Rises over the bottom panel when a level opens, and
/// closes on the first move, on a tap outside it, or when no cell is left for another booster.
class GamePlayPrelevelBoosterPanelController final : public Component {
public:
    static void Describe(Description<GamePlayPrelevelBoosterPanelController>& d);

    Ref<SceneObject> BackgroundTransform;
    Ref<ActionButton> BackgroundClickListener;  // covers the screen
    Ref<SpriteRenderer> BackgroundClickRenderer;
    Ref<GamePlayPrelevelBoosterButton> RocketButton, BombButton, PlaneButton;
    Ref<Text> ActionText;

    void Initialize();
    /// Called at the start of every attempt.
    void OnLevelStart();
    void ShowPanel();
    void HidePanel();
    bool IsPlayingPanelSequence() const { return _sequence.IsActive(); }
    /// Where a placed special item flies from. Takes an item type.
    Vec3 GetButtonPosition(int itemType) const;
    /// Call once the unlimited boosters are placed; their buttons then offer single ones.
    void DisableTimersForUnlimitedItems();

    // Used by the tutorial about these boosters.
    void EnableBackgroundClickListener(bool enable);
    void SetTutorialMode(bool enable, std::function<void()> onTryPopulate);
    void EnableButtons(bool enable);
    void SetPlaneButtonFreeForTutorial();
    void SetPlaneButtonDefaultForTutorial();

    void OnDestroy() override { _sequence.Kill(); }

private:
    std::vector<GamePlayPrelevelBoosterButton*> Buttons() const;
    void Anchor();
    void InitializeButtons();
    void InitializeVignetteEffect();
    void InitializeBackgroundClickListener();
    void AdjustTextPosition();
    void PlayPanelShowAnimation();
    void PlayPanelHideAnimation();
    void SetTransformPositions(bool shown);
    void PopulateLevelStartBoosters();
    void TryPopulatePrelevelBooster(InventoryType inventoryType);
    void OnPrelevelBoosterPopulated();
    void UpdateAllBoosterAmounts();

    bool _isActive = false;
    LockHold _inputHold;
    bool _tutorialMode = false;
    bool _isPrelevelBoosterTutorialLevel = false;
    Sequence _sequence;
    Ref<VignetteEffectBase> _vignetteEffect;
    std::function<void()> _onTryPopulate;
    float _buttonLocalPositionY = 0;
    Subscription _beforeValidMove, _populationCompleted;
};
