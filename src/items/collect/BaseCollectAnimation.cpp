/*
 * Starts and ends the flight of a collected item, while subclasses supply the movement.
 * TryPlayCollectAnimation stores the callbacks, and PlayCollectAnimation takes the logic lock and
 * joins the level's list, both of which OnComplete undoes.
 */
#include "items/collect/BaseCollectAnimation.h"

#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"

void BaseCollectAnimation::TryPlayCollectAnimation(Vec3 endPosition, std::function<void()> onComplete,
                                                   std::function<void()> onStop) {
    _onComplete = std::move(onComplete);
    _onStop = std::move(onStop);
    if (endPosition == LevelGoalService::InvalidGoalTargetPosition) return StopAnimation();
    PlayCollectAnimation(endPosition);
}

void BaseCollectAnimation::PlayCollectAnimation(Vec3) {
    _logicHold = StateService::Instance().LogicLock.Hold();
    Level::Instance().CollectAnimationList.push_back(shared_from_this());
}

void BaseCollectAnimation::OnComplete() {
    const auto self = shared_from_this();  // the list may hold the last reference
    // Both callbacks are cleared before the call, so neither can run again if onComplete stops
    // this animation.
    const auto onComplete = std::exchange(_onComplete, nullptr);
    _onStop = nullptr;
    if (onComplete && ScopeManager::IsLevelSessionExists()) onComplete();
    _logicHold.Release();
    if (Level* const level = Level::Find()) level->CollectAnimationList.remove(self);
}

void BaseCollectAnimation::StopAnimation() {
    _onComplete = nullptr;
    // The exchange makes a second stop do nothing.
    if (const auto onStop = std::exchange(_onStop, nullptr)) onStop();
}
