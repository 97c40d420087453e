#pragma once

#include "app/dialog/DialogOptions.h"
#include "app/scopes/ServiceScope.h"
#include "engine/animation/Tween.h"
#include "engine/render/SpriteRenderer.h"

class ModalBackdropInteractable;

/// The one sprite that dims the screen and keeps touches from what lies below it. The dialog stack places it; other
/// flows may place it themselves, or lock it so that dialogs leave it alone.
class ModalBackdropService final : public ApplicationScoped<ModalBackdropService> {
public:
    static constexpr float DefaultAlpha = ModalDefaults::Alpha;
    static constexpr float DefaultDuration = ModalDefaults::Duration;
    static constexpr float DefaultDelay = ModalDefaults::Delay;
    static constexpr Color Dusk = Color::Hex(0x1A1240, 0);  // of whatever dims the screen

    ModalBackdropService();
    void Destroy() override;

    void SetSorting(int layerId, int order);
    int GetSortingOrder() const { return _modalBackdrop->Order(); }
    void SetMaskInteraction(MaskInteraction interaction) { _modalBackdrop->SetMaskInteraction(interaction); }
    /// To the screen and a little more.
    void ScaleModalBackdrop();

    /// While locked it takes no fades and no actions.
    void Lock(bool value);
    /// None clears it.
    void AssignOnClickAction(Callback<> onClick);
    /// The duration is that of the whole way from clear to `DefaultAlpha`; what is already dimmed takes less.
    void FadeIn(float targetDuration = DefaultDuration, float modalAlpha = DefaultAlpha, float delay = DefaultDelay);
    void FadeOut(float targetDuration = DefaultDuration, float delay = DefaultDelay,
                 std::function<void()> onFadeOutComplete = {});
    // At once, also while locked; both clear the action.
    void Hide();
    void ShowInstant(Color color);
    /// Colours the screen and fades, with touches passing through. Gives way to whoever dims the screen for longer.
    void Flash(Color color, float fadeDuration, int layerId, int order);

private:
    void StopFade();

    Ref<SpriteRenderer> _modalBackdrop;
    Ref<ModalBackdropInteractable> _modalInteractable;
    Sequence _modalSequence;
    bool _lock = false;
    Subscription _cameraSizeChanged;
};
