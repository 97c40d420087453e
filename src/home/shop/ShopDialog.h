#pragma once

#include "app/dialog/DialogBase.h"

class ShopInnerView;
class SpriteRenderer;
class Text;
enum class ShopTrigger;

/// The shop over the whole screen, for a player who lacks coins. Open it with `ShopService::TriggerShopDialog`.
class ShopDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/ShopDialog/ShopDialog";

    static void Describe(Description<ShopDialog>& d);

    Ref<SceneObject> TopBarTransform;
    Ref<SpriteRenderer> TopBarBackgroundSpriteRenderer;
    Ref<SpriteRenderer> Shade;  // darkens the backdrop further, since the scene shows between the entries
    Ref<Text> CurrentCoinsText;
    float TopBarHeight = 0;  // from the bar's origin down to where the list begins

    /// `onClose` hears whether the player now has what the shop was opened for.
    void Initialize(ShopTrigger shopTrigger, std::function<void(bool)> onClose);

    UserFlowState FlowState() const override { return UserFlowState::ShopDialog; }
    void Show(ShowOptions options = {}) override;
    void SetSortingOrder(int dialogOrder) override;
    void PlayShowAnimation() override;
    void Close(CloseOptions options = {}) override;
    void PlayCloseAnimation(bool changeUserFlowState) override;
    void OnCloseAnimationCompleted(bool changeUserFlowState) override;

private:
    void AdjustDialogTransforms();
    void UpdateCurrentCoinsText();

    std::function<void(bool)> _onClose;
    Ref<ShopInnerView> _shopInnerView;
    float _topBarY = 0;
};
