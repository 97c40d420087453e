/*
 * Turns an item's fall events into short scale and move sequences on its container. The base class
 * subscribes to the events and forwards them to virtual methods, which the variants override. The
 * default and balloon variants complete the running sequence before starting another, whereas the
 * bubble lets its wobble finish and ignores new hits meanwhile.
 */
#include "items/effects/FallDeformAnimation.h"

#include "items/FloorItem.h"

// The callbacks call virtual methods, so an event reaches the override of the variant that was
// built. Removal of the item ends its motion through `StopAnimations`.
FallDeformAnimation::FallDeformAnimation(ItemBase& item)
    : _item(item),
      _fallStarted(item.ItemFall->OnFallStarted.Subscribe([this] { PlayFallStartedAnimation(); })),
      _fallEnded(item.ItemFall->OnFallEnded.Subscribe([this](float strength) { PlayFallEndedAnimation(strength); })),
      _hitFromTop(item.ItemFall->OnHitFromTop.Subscribe([this](float strength) { PlayHitFromTopAnimation(strength); })),
      _removed(item.OnRemove.Subscribe([this] { StopAnimations(); })) {}

// ---- default ----

DefaultFallDeformAnimation::DefaultFallDeformAnimation(ItemBase& item)
    : FallDeformAnimation(item), _target(item.RelativeContainer()) {}
DefaultFallDeformAnimation::~DefaultFallDeformAnimation() {
    _fallSequence.Kill();
    if (_target) _target->SetLocalScale(1);  // an item removed in mid-fall is still stretched
}

void DefaultFallDeformAnimation::PlayFallStartedAnimation() {
    // Completes the previous motion, so the stretch starts from that motion's end pose.
    StopAnimations();
    if (!_target) return;
    _fallSequence = Sequence(_target.Get());
    _fallSequence.Append(ScaleTo(_target, Vec2(0.99f, 1.02f), 0.17f).SetEase(Ease::Linear));
}

void DefaultFallDeformAnimation::PlayFallEndedAnimation(float strength) {
    StopAnimations();
    if (!_target) return;
    // Read after `StopAnimations`: a position taken in the middle of a hop would become the new
    // rest and the item would drift.
    const Vec2 rest = _target->LocalPosition().XY();
    const float sink = 0.00025f * strength;
    _fallSequence = Sequence(_target.Get());
    _fallSequence.Append(
        ScaleTo(_target, Vec2(1 + 0.0003f * strength, 1 - 0.0005f * strength), 0.017f).SetEase(Ease::OutQuad));
    _fallSequence.Join(MoveTo(_target, rest + Vec2(0, sink), 0.017f).SetEase(Ease::OutQuad));
    // The scale returns in 0.017 s while the joined move takes 0.08 s; the final move back to rest
    // follows both.
    _fallSequence.Append(ScaleTo(_target, 1, 0.017f).SetEase(Ease::Linear));
    _fallSequence.Join(MoveTo(_target, rest + Vec2(0, 0.003f * strength + sink), 0.08f).SetEase(Ease::OutCubic));
    _fallSequence.Append(MoveTo(_target, rest, 0.08f).SetEase(Ease::InSine));
}

// ---- balloons ----

/// A soft wobble in three steps (flat, tall, at rest) that keeps the area constant. `foot` is how far the centre
/// follows the height.
static void AppendWobble(Sequence& sequence, const Ref<SceneObject>& target, float foot) {
    struct Beat {
        float height, seconds;
        Ease ease;
    };
    for (const auto& [height, seconds, ease] :
         {Beat{0.97f, 0.04f, Ease::OutQuad}, Beat{1.05f, 0.08f, Ease::OutQuad}, Beat{1, 0.08f, Ease::InQuad}}) {
        // Width is the inverse of height: at 0.97 the width is about 1.031, and the product stays
        // 1.
        sequence.Append(ScaleTo(target, Vec2(1 / height, height), seconds).SetEase(ease));
        // The target is an absolute y, so rest is y = 0. With `foot` 0.6 the beats go to -0.018,
        // 0.03 and 0.
        if (foot != 0) sequence.Join(MoveYTo(target, (height - 1) * foot, seconds).SetEase(ease));
    }
}

void BalloonFallDeformAnimation::PlayFallEndedAnimation(float) {
    StopAnimations();
    if (!_target) return;
    _fallSequence = Sequence(_target.Get());
    AppendWobble(_fallSequence, _target, 0.6f);
}

// ---- bubbles ----

BubbleFallDeformAnimation::BubbleFallDeformAnimation(FloorItem& item)
    : DefaultFallDeformAnimation(item),
      _itemEntered(item.OnItemEnterCell.Subscribe([this] { PlayHitFromTopAnimation(0); })) {}

void BubbleFallDeformAnimation::PlayHitFromTopAnimation(float) {
    // A running wobble is left alone, so a stream of hits does not keep restarting it.
    if (_fallSequence.IsActive() || !_target) return;
    _fallSequence = Sequence(_target.Get());
    AppendWobble(_fallSequence, _target, 0);
}
