#pragma once

#include "data/inventory/InventoryType.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class Animator;
class ParticleSystem;
class RendererBase;
class Text;

/// One kind of pre-level booster: how many there are, or how long it stays unlimited.
class GamePlayPrelevelBoosterButton final : public Component {
public:
    static void Describe(Description<GamePlayPrelevelBoosterButton>& d);

    Ref<::ActionButton> ActionButton;
    Ref<SceneObject> IconContainer;
    Ref<SceneObject> AmountIcon;  // with the amount on it
    Ref<SceneObject> BuyIcon, InfoRibbon;
    Ref<Text> AmountText, InfoRibbonText;
    Ref<::Animator> Animator;
    Ref<ParticleSystem> AppearParticle;

    void Initialize(InventoryType inventoryType, std::function<void()> onClick);
    void UpdateAmountText();
    void EnableButton(bool enable);
    void SetSortingOrderOffset(int offset);
    void SetSortingLayerId(int layerId);
    void SetButtonDefault();
    void SetButtonFree();
    /// While the booster is unlimited it is placed automatically, so the button is inactive and shows a countdown
    /// ribbon.
    void CheckUnlimitedStatus();
    void DeregisterFromTimer(bool playDisappearSequence);

    void OnDisable() override { DeregisterFromTimer(false); }

private:
    /// True while the booster is unlimited and not placed yet.
    bool IsCountingDown() const { return bool(_secondPassed); }
    void UpdateUnlimitedAmountText();
    void ShowRibbon(const std::string& text);
    static Routine PlayRibbonDisappearSequence(Ref<GamePlayPrelevelBoosterButton> self);

    InventoryType _inventoryType = InventoryType::None;
    Subscription _secondPassed;
    std::vector<Ref<RendererBase>> _renderers;
};
