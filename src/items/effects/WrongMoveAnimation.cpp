/*
 * Plays an item's refusal as a rotation and scale sequence with sound and haptics. The base class
 * stops the animation when the item is removed; the default variant completes a running shake
 * before a new one.
 */
#include "items/effects/WrongMoveAnimation.h"

#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "items/ItemBase.h"

WrongMoveAnimation::WrongMoveAnimation(ItemBase& item)
    : _item(item), _removed(item.OnRemove.Subscribe([this] { StopAnimations(); })) {}

DefaultWrongMoveAnimation::DefaultWrongMoveAnimation(ItemBase& item, float shakeStrength, float durationMultiplier)
    : WrongMoveAnimation(item),
      _target(item.RelativeContainer()),
      _shakeStrength(shakeStrength),
      _durationMultiplier(durationMultiplier) {}
DefaultWrongMoveAnimation::~DefaultWrongMoveAnimation() { _wrongMoveSequence.Kill(); }

void DefaultWrongMoveAnimation::PlayWrongMoveAnimation() {
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceWrongMove);
    AudioService::Instance().Play(AudioTag::UI_WrongMove);
    // Feedback comes before the target check, so it plays even without a container.
    StopAnimations();
    if (!_target) return;
    // With both factors at 1, the angle is 15, a swing 0.07 s and a half swing 0.035 s.
    const float angle = 15 * _shakeStrength, swing = 0.07f * _durationMultiplier, half = swing / 2;
    _wrongMoveSequence = Sequence(_target.Get());
    _wrongMoveSequence.Append(RotateTo(_target, angle, half)).Join(ScaleTo(_target, 0.93f, half));
    // Three full swings between two halves take 0.28 s in total and end on the negative side.
    for (const float next : {-angle, angle, -angle}) _wrongMoveSequence.Append(RotateTo(_target, next, swing));
    _wrongMoveSequence.Append(RotateTo(_target, 0, half)).Join(ScaleTo(_target, 1, half));
}
