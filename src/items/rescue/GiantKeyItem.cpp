/*
 * Animates a collected key from the board to its lock. The start callback frees the cells and
 * attaches the trail, the arrival callback detaches the trail and reports the key, and a shared
 * hold on the collect animation lock spans the time between. The animation class below builds the
 * movement as one sequence: a short straight move, a curve, a draw back and a slide in.
 */
#include "items/rescue/GiantKeyItem.h"

#include "app/curves/BezierFunctions.h"
#include "app/ui/effects/ParticleController.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "level/rescue/RescueLevelService.h"
#include "level/rescue/scene/RescueLevelGoal.h"

REGISTER_COMPONENT(GiantKeyItem);

void GiantKeyItem::PlayCollectSequence(RescueLevelGoal& goal) {
    const auto flight = RescueLevelService::Instance().ItemCollectAnimationLock.HoldShared();
    const ::Sorting sorting = SortingService::Instance().GetSortingForCollection();
    const auto onStart = [this, sorting] {
        ChangeSorting(sorting);
        PlayTrailParticle();
        SetLogicalCell(nullptr);
        AudioService::Instance().Play(AudioTag::Rescue_Level_1_Key_Fly);
    };
    const auto onArrived = [this, flight, goal = Ref<RescueLevelGoal>(&goal)] {
        // The trail must go first, since Arrive removes the key that carries it. The lock is
        // released last, after the progress has been reported.
        ReleaseTrailParticle();
        Arrive(goal.Get());
        flight->Release();
    };
    std::make_shared<GiantKeyItemCollectAnimation>(Object(), sorting.Order, onStart)
        ->TryPlayCollectAnimation(goal.TargetTransform->Position() - Vec3(1, 0, 0), onArrived,
                                  [this] { DestroyItem(); });
}

void GiantKeyItem::PlayTrailParticle() {
    _trail = SpawnParticle(TrailParticle);
    if (!_trail) return;
    _trail->Object()->SetParent(Object(), Keep::Nothing);
    _trail->Object()->SetLocalPosition(Vec3(0, 1, 0));
    _trail->Play();
}

/// The trail outlives the key, fades and returns to its pool.
void GiantKeyItem::ReleaseTrailParticle() {
    if (!_trail) return;
    _trail->Object()->SetParent(Level::Instance().Grid->ParticleContainer.Get(), Keep::World);
    // The key has shrunk in flight and keeping the world transform preserves that size, so the
    // scale is reset.
    _trail->Object()->SetLocalScale(1);
    _trail->StopEmitting();
}

// ---- the flight ----

void GiantKeyItemCollectAnimation::AppendAnimation(Vec3 endPosition) {
    constexpr float leastBend = 0.6f, slideSeconds = 0.2f;
    const Vec3 start = Target->Position();
    const float distance = start.x - endPosition.x;
    // From (8, 8) to (0, 0) the straight part ends at (6, 7) after 0.09 seconds, and the curve's
    // control point is (4.5, 5.5).
    const Vec3 first = start - Vec3(distance / 4, distance / 8, 0);
    const float quarter = (first.x - endPosition.x) / 4;
    // Keeps the sign while enforcing the least bend: 0.2 becomes 0.6 and -0.2 becomes -0.6.
    const float bend = std::copysign(std::max(std::abs(quarter), leastBend), quarter);
    const Vec3 control = first - Vec3(bend, distance / 8 + 0.5f, 0);
    const float firstSeconds = std::max(0.0f, distance / 8 * 0.09f);
    // The two legs through the control point stand in for the curve's length, which they never
    // fall short of.
    const float curveSeconds = ((control - first).XY().Length() + (endPosition - control).XY().Length()) * SpeedEffect;
    const float turnSeconds = firstSeconds + 0.9f * curveSeconds;
    const auto placeOnCurve = [=, this](float t) {
        Target->SetPosition(BezierFunctions::GetQuadraticBezierPosition(first, control, endPosition, t));
    };

    CollectSequence.InsertCallback(0, _onStart);
    CollectSequence.Insert(0, MoveWorldTo(Target, first, firstSeconds));
    CollectSequence.Insert(0, ScaleTo(Target, 0.5f, turnSeconds));
    CollectSequence.Insert(0, RotateTo(Target, -270, turnSeconds));
    CollectSequence.Insert(firstSeconds,
                           TweenValue(0.0f, 1.0f, curveSeconds, placeOnCurve, Target).SetEase(Ease::OutQuad));

    // Appended steps wait for the curve, as the turn and the shrinking end at nine tenths of it.
    CollectSequence.Append(MoveWorldTo(Target, endPosition - Vec3(0.2f, 0, 0), slideSeconds));
    CollectSequence.Join(ScaleTo(Target, Vec2(0.7f, 0.3f), slideSeconds).SetEase(Ease::OutQuint));
    CollectSequence.Append(MoveWorldTo(Target, endPosition + Vec3(0.9f, 0, 0), slideSeconds).SetEase(Ease::InQuint));
    CollectSequence.Join(ScaleTo(Target, 0.5f, slideSeconds));
}
