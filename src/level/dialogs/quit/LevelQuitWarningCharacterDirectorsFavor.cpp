/*
 * Shows the reward for the state the event had before the level began, and plays an animation when
 * the player quits anyway. The wait runs as a task of the level session, which is handed the
 * callback.
 */
#include "level/dialogs/quit/LevelQuitWarningCharacterDirectorsFavor.h"

#include "app/scopes/ServiceScope.h"
#include "engine/animation/Animator.h"
#include "events/directors_favor/DirectorsFavorEventService.h"

REGISTER_COMPONENT(LevelQuitWarningCharacterDirectorsFavor);

using Character = LevelQuitWarningCharacterDirectorsFavor;

void Character::Describe(Description<LevelQuitWarningCharacterDirectorsFavor>& d) {
    d.Base<LevelQuitWarningCharacter>();
    FIELDS(Animator, RewardObjects);
}

void Character::Initialize() {
    const size_t state = size_t(DirectorsFavorEventService::Instance().CachedStateBeforeLevelStart());
    // A state past the end of the list leaves every reward hidden.
    for (size_t i = 0; i < RewardObjects.size(); ++i) RewardObjects[i]->SetActive(i == state);
}

void Character::OnQuitClick(float waitTime, std::function<void()> onComplete) {
    ScopeManager::LevelSessionScope()->CreateTask(PlayCharacterAnimation(Animator, waitTime), true,
                                                  std::move(onComplete));
}

Routine Character::PlayCharacterAnimation(Ref<::Animator> animator, float waitTime) {
    // Without an animator the wait still runs, so quitting takes just as long.
    if (animator) animator->Play("OnQuitClick");
    co_await Seconds(waitTime);
}
