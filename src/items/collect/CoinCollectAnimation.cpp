/*
 * Builds the coin's tween sequence: a short draw-back, then a longer flight that shrinks the coin
 * to 0.8, with ticks along the way.
 */
#include "items/collect/CoinCollectAnimation.h"

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"

static void PlayTick() { AudioService::Instance().Play(AudioTag::Item_Coin_Raise_Single, AudioPlayMode::Frame, 3); }

void CoinCollectAnimation::AppendAnimation(Vec3 endPosition) {
    constexpr float DrawBack = 0.13333334f, TickInterval = 0.2f, FlyingSpeed = 1.4f;
    const Grid& grid = *Level::Instance().Grid;
    const Vec3 nearest = grid.Item(0, grid.Height - 1)->FixedPosition,
               farthest = grid.Item(grid.Width - 1, 0)->FixedPosition;
    // A board of one cell has size 0; the share is then 0 instead of a division by zero. A coin
    // halfway gets 0.5 and flies 0.7 s with the default limits.
    const float size = Distance(nearest, farthest),
                share = size > 0 ? std::min(Distance(Target->LocalPosition(), nearest) / size, 1.f) : 0;
    const float duration = Lerp(MinDuration, MaxDuration, share);

    PlayTick();
    const Vec3 start = Target->Position();
    // Moves 1/25 of the height away from the goal, while x already goes 1/20 of the way towards
    // it.
    CollectSequence.Append(
        MoveWorldYTo(Target, start.y + (endPosition.y - start.y) / -25, DrawBack).SetEase(Ease::OutSine));
    CollectSequence.Join(
        MoveWorldXTo(Target, start.x + (endPosition.x - start.x) / 20, DrawBack).SetEase(Ease::OutSine));
    CollectSequence.AppendCallback([animator = _animator] {
        if (animator) animator->SetSpeed(FlyingSpeed);
    });
    CollectSequence.Append(MoveWorldXTo(Target, endPosition.x, duration).SetEase(Ease::InOutSine));
    CollectSequence.Join(MoveWorldYTo(Target, endPosition.y, duration).SetEase(Ease::InOutSine));
    CollectSequence.Join(ScaleTo(Target, 0.8f, duration).SetEase(Ease::InSine));
    // A flight of 0.7 s makes 0.83 s in all, hence 4 ticks, at 0, 0.2, 0.4 and 0.6 s.
    for (int tick = 0, count = int(CollectSequence.Duration() / TickInterval); tick < count; ++tick)
        CollectSequence.InsertCallback(float(tick) * TickInterval, PlayTick);
}
