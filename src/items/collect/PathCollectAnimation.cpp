/*
 * Runs a planned flight as a coroutine in the level session's scope: it waits, moves and scales
 * the target once per frame, then completes.
 */
#include "items/collect/PathCollectAnimation.h"

#include "app/scopes/ServiceScope.h"
#include "engine/core/Time.h"

void PathCollectAnimation::PlayCollectAnimation(Vec3 endPosition) {
    BaseCollectAnimation::PlayCollectAnimation(endPosition);
    _task = ScopeManager::LevelSessionScope()->CreateTask(Fly(PlanFlight(endPosition)), false);
    _task->Start();
}

Routine PathCollectAnimation::Fly(Flight flight) {
    // OnComplete takes this off the level's list, so the routine keeps its own reference.
    const auto self = shared_from_this();
    const Ref<SceneObject> target = Target;
    if (flight.startDelay > 0)
        co_await Seconds(flight.startDelay);
    else
        co_await NextFrame();
    float elapsed = 0;
    // The wait also runs after the last step, so the end position stays for a frame before
    // OnComplete.
    for (bool isOver = false; !isOver; co_await NextFrame()) {
        isOver = flight.path.Update();
        elapsed += Time::Delta();
        target->SetPosition(flight.path.CurrentPosition().XY());
        target->SetLocalScale(Lerp(1, flight.endScale, std::min(elapsed / flight.scaleDuration, 1.f)));
    }
    OnComplete();
}

void PathCollectAnimation::StopAnimation() {
    if (_task) _task->Destroy();
    BaseCollectAnimation::StopAnimation();
}
