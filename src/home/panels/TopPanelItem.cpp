/*
 * Holds what the items of the top bar share: the shift on wide screens, the change of sorting
 * layer, the button's lock check and the pulse when something lands. An item calls
 * ShiftOnWideScreen before it stores InitialPosition, and GatherRenderers before
 * ChangeSortingLayer can have any effect.
 */
#include "home/panels/TopPanelItem.h"

#include "app/camera/CameraService.h"
#include "app/ui/Sorting.h"
#include "app/ui/touch/ActionButton.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "home/panels/Panels.h"

static constexpr float PressedScale = 0.9f, PressDuration = 0.1f;
static constexpr float GlowAlpha = 0.3f, GlowOutDuration = 0.2f;

void TopPanelItem::ShiftOnWideScreen(float offset, bool onlyRatio3x4) {
    const AspectRatio ratio = CameraService::Instance().Ratio;
    // The offset is added to the current position, so a second call would move the item twice.
    if (ratio == AspectRatio::Ratio3x4 || (ratio == AspectRatio::RatioLow && !onlyRatio3x4))
        Object()->SetLocalX(Object()->LocalPosition().x + offset);
}

Vec3 TopPanelItem::GetRestPosition(Vec2 place) const {
    // InitialPosition is in world units, while the place is in units of the parent. Under a parent
    // scaled by 1.276, a place at x = 2 lies 2.552 from the initial position.
    return InitialPosition + Vec3(place * Object()->Parent()->Scale());
}  // wide screens enlarge the bar

void TopPanelItem::GatherRenderers(Inactive inactive) {
    // The list is filled once and added to, not rebuilt, so renderers created later are not moved
    // with the item.
    for (RendererBase* const renderer : Object()->GetComponentsBelow<RendererBase>(inactive))
        _allRenderer.emplace_back(renderer);
}

void TopPanelItem::ChangeSortingLayer(bool bringForward, int sortingOrder) {
    const int layer = bringForward ? SortingLayerUtils::DialogLayerId : SortingLayerUtils::UiLayerId;
    for (const auto& renderer : _allRenderer) {
        // A gathered renderer may have been destroyed since.
        if (!renderer) continue;
        // A renderer already on the wanted layer means that the item has been moved, so repeating
        // a call doesn't shift the orders twice.
        if (renderer->LayerId() == layer) break;
        renderer->SetLayerId(layer);
        renderer->ShiftOrder(sortingOrder);
    }
}

void TopPanelItem::AssignButton(ActionButton& button, std::function<void()> action) {
    button.AssignAction(std::move(action));
    button.AssignLockCheck(Panels::ButtonDefaultLockCheck);
}

void TopPanelItem::PlayHitPulse(const std::vector<SpriteRenderer*>& glows, int haptic, ParticleSystem& hitParticle,
                                std::function<void()> onComplete) {
    for (SpriteRenderer* const glow : glows) {
        glow->SetEnabled(true);
        glow->SetColor({1, 1, 1, 0});
    }
    // A pulse cut short may have left the item anywhere between 0.9 and 1, so each one starts from
    // full size.
    Object()->SetLocalScale(1);
    _hitSequence.Kill();
    _hitSequence = Sequence(this);
    _hitSequence.Insert(0, ScaleTo(Object(), PressedScale, PressDuration));
    // The item shrinks to 0.9 and is back at 0.2 seconds. The glow peaks with the shrinking at 0.1
    // and fades until 0.3, which is when the sequence ends and onComplete runs.
    _hitSequence.Insert(PressDuration, ScaleTo(Object(), 1, PressDuration));
    for (SpriteRenderer* const glow : glows) {
        _hitSequence.Insert(0, FadeTo(glow, GlowAlpha, PressDuration));
        _hitSequence.Insert(PressDuration, FadeTo(glow, 0, GlowOutDuration));
    }
    if (onComplete) _hitSequence.OnComplete(std::move(onComplete));
    HapticFeedbackService::Instance().PlayHapticFeedback(haptic);
    // Stopped before it is played, so that hits in quick succession each start the effect anew.
    hitParticle.Stop(StopMode::StopEmitting);
    hitParticle.Play();
}
