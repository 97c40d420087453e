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
    static constexpr Color Dusk = Color::Hex(0x1A1240, 0);  // the colour of everything that dims the screen

    ModalBackdropService();
    void Destroy() override;

    void SetSorting(int layerId, int order);
    int GetSortingOrder() const { return _modalBackdrop->Order(); }
    void SetMaskInteraction(MaskInteraction interaction) { _modalBackdrop->SetMaskInteraction(interaction); }
    /// Scales it to slightly more than the screen.
    void ScaleModalBackdrop();

    /// While locked, it ignores fades and new actions.
    void Lock(bool value);
    /// An empty callback clears the action.
    void AssignOnClickAction(Callback<> onClick);
    /// `targetDuration` is for a full fade from transparent to `DefaultAlpha`; a partial fade takes less.
    void FadeIn(float targetDuration = DefaultDuration, float modalAlpha = DefaultAlpha, float delay = DefaultDelay);
    void FadeOut(float targetDuration = DefaultDuration, float delay = DefaultDelay,
                 std::function<void()> onFadeOutComplete = {});
    /// Fades out over the scene that comes next, and lets touches through from then on. The dialogs that close with
    /// this scene don't shorten it, but one that opens in the next scene takes over from the alpha that it has reached.
    void FadeOutOverNextScene(float targetDuration, float delay);
    // These two act immediately, even while locked, and clear the action.
    void Hide();
    void ShowInstant(Color color);
    /// Unlocks and hides it and closes its holes, so that nothing of a scene that ends covers the next one. A fade over
    /// the next scene goes on.
    void Reset();
    /// Tints the screen and fades out without blocking touches. Any lasting use of the backdrop takes priority. More
    /// than three flashes a second over a quarter of the screen can cause epileptic seizures, so one that still fades
    /// is not started anew. Keep to that limit wherever large areas change their brightness.
    void Flash(Color color, float fadeDuration, int layerId, int order);

private:
    void StopFade();

    Ref<SpriteRenderer> _modalBackdrop;
    Ref<ModalBackdropInteractable> _modalInteractable;
    Sequence _modalSequence;
    bool _lock = false;
    bool _isFadingOverNextScene = false;
    Subscription _cameraSizeChanged;
};
