/*
 * Holds what the rescue scenes share: the one sequence that moves Orvo and the riser, and the
 * riser's loop sound. A derived scene calls `BeginRise` or `BeginEscape` first and then appends
 * its own moves, since both replace the sequence.
 */
#include "level/rescue/scene/RescueLevelContainer.h"

#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/goals/LevelGoalService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "protocol/level/LevelData.pb.h"

void RescueLevelContainer::Describe(Description<RescueLevelContainer>& d) {
    FIELDS(GoalPrefab, RiserPrefab, OrvoPrefab, OrvoAnimator, RescueLevelGoalContainer);
    FIELD(SurfaceBackgroundSprites).Optional();
}

int RescueLevelContainer::CountGoals(int goalType) {
    const int count = LevelGoalService::Instance().GetGoalCount(goalType);
    // Only logs; the count is still returned, so the caller has to handle a value below 1.
    if (count < 1) LogManager::LogError(LogTag::Level, "The rescue level has no goal of its theme's item.");
    return count;
}

float RescueLevelContainer::LevelDuration() { return float(Level::Instance().Data->rescuelevelduration()); }

void RescueLevelContainer::BeginRise() {
    // Without the kill, the old and the new rise would both move the riser.
    OrvoAndRiserSequence.Kill();
    OrvoAndRiserSequence = Sequence(this);
    OrvoAndRiserSequence.OnStart([this] { TryPlayRiserLoopAudio(); }).OnComplete([this] { TryStopRiserLoopAudio(); });
}

void RescueLevelContainer::BeginEscape() {
    OrvoAndRiserSequence.Kill();
    OrvoAndRiserSequence = Sequence(this);
    OrvoAnimator->Play("Saved");  // on a layer above the states of the climb
}

std::function<void()> RescueLevelContainer::CrossFadeOrvo(const char* state, float seconds) {
    // Keeps the pointer and not a copy of the text, so `state` has to outlive the callback, as a
    // string literal does.
    return [this, state, seconds] { OrvoAnimator->CrossFadeSeconds(state, seconds); };
}

void RescueLevelContainer::TryPlayRiserLoopAudio() {
    // A rise that replaces a running one finds the loop still playing and leaves it alone, so the
    // sound doesn't start over with each item.
    if (!_loopSound.IsStarted()) _loopSound.PlayLoop(*Object(), GetLoopAudio());
}

void RescueLevelContainer::SetSurfaceSpriteSortingLayerId(int layerId) {
    for (const Ref<SpriteRenderer>& sprite : SurfaceBackgroundSprites) sprite->SetLayerId(layerId);
}
