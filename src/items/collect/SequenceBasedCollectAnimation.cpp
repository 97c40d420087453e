/*
 * Plays a tween sequence that AppendAnimation fills and whose end calls OnComplete; the default is
 * a single move to the goal.
 */
#include "items/collect/SequenceBasedCollectAnimation.h"

void SequenceBasedCollectAnimation::PlayCollectAnimation(Vec3 endPosition) {
    BaseCollectAnimation::PlayCollectAnimation(endPosition);
    // Must come before AppendAnimation, which adds to it.
    CollectSequence = Sequence(Target.Get());
    AppendAnimation(endPosition);
    CollectSequence.OnComplete([this] { OnComplete(); });
}

void SequenceBasedCollectAnimation::AppendAnimation(Vec3 endPosition) {
    CollectSequence.Append(MoveWorldTo(Target, endPosition, 0.65f).SetEase(Ease::InBack));
}

void SequenceBasedCollectAnimation::StopAnimation() {
    BaseCollectAnimation::StopAnimation();
    CollectSequence.Kill();
}
