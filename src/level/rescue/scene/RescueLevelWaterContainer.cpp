/*
 * Sets up a vertical row of locks and drives two moving objects, Orvo and the riser, with one
 * tween sequence. Initialize fits the background, builds the locks, remembers how far Orvo starts
 * below the riser, and then starts the first rise itself. Each later rise is planned from the
 * current world positions, so it continues from wherever the last one stopped. The final climb
 * uses the stored height of the last lock.
 */
#include "level/rescue/scene/RescueLevelWaterContainer.h"

#include "app/AudioTag.h"
#include "app/camera/CameraService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/goals/GoalType.h"
#include "engine/render/SpriteRenderer.h"
#include "level/rescue/RescueLevelService.h"

REGISTER_COMPONENT(RescueLevelWaterContainer);

static constexpr float CatchUpSeconds = 0.5f;
// Depths below a lock.
static constexpr float OrvoDepthAtTimeOut = 1.6f, OrvoDepthWhenSaved = 2.45f, RiserDepthWhenSaved = 1.5f;

void RescueLevelWaterContainer::Describe(Description<RescueLevelWaterContainer>& d) {
    d.Base<RescueLevelContainer>();
    FIELDS(WaterBubbleParticles, GroundRight, FullWidthSprites);
}

AudioTag RescueLevelWaterContainer::GetLoopAudio() const { return AudioTag::Rescue_Level_1_Water_Loop; }

void RescueLevelWaterContainer::Initialize() {
    FitBackground();
    const int count = CountGoals(GoalType::KeyGoal);
    // Without key goals there is nothing to climb towards, and BuildLocks needs at least one lock
    // because it reads Goals.back().
    if (count < 1) return;
    BuildLocks(count);
    // Must be measured before the first rise starts, since OnGoalUnlockedWithDuration subtracts it
    // to find out how far Orvo has sunk.
    _initialOrvoAndRiserOffset = RiserPrefab->Position().y - OrvoPrefab->Position().y;
    OnGoalUnlockedWithDuration(LevelDuration());
    WaterBubbleParticles->Play();
}

void RescueLevelWaterContainer::FitBackground() {
    const float width = CameraService::Instance().ScreenWidth;
    if (width <= DefaultSkySize) return;
    // The ground grows only by the extra width: on a screen 16 wide it gains 1.67 and keeps its
    // height.
    GroundRight->SetSize(GroundRight->Size() + Vec2(width - DefaultSkySize, 0));
    for (const Ref<SpriteRenderer>& sprite : FullWidthSprites) sprite->SetSize({width, sprite->Size().y});
}

void RescueLevelWaterContainer::BuildLocks(int count) {
    for (int i = 0; i < count; ++i) {
        // A single lock sits in the middle, which also avoids dividing by zero. Three locks get
        // shares 0, 0.5 and 1, so local heights -4.475, 0 and 4.475.
        const float share = count == 1 ? 0.5f : float(i) / float(count - 1);
        Goals.push_back(Instantiate(GoalPrefab, RescueLevelGoalContainer.Get()));
        Goals.back()->Object()->SetLocalPosition(Vec3(0, (share - 0.5f) * TotalSize, 0));
    }
    if (auto* const last = dynamic_cast<RescueLevelGiantKeyGoal*>(Goals.back().Get())) last->PrepareForTheSurface();
    _lastLockY = Goals.back()->Object()->Position().y;
}

/// The water reaches the next lock when the time is up. Orvo rises more slowly, in three ever more frantic stages.
void RescueLevelWaterContainer::OnGoalUnlockedWithDuration(float timeCountdown) {
    const RescueLevelGoal* const goal = RescueLevelService::Instance().GetCurrentGoal();
    // The check on the time also protects the division by timeCountdown below.
    if (!goal || timeCountdown <= 0) return;
    BeginRise();
    const float lockY = goal->Object()->Position().y;
    const float riserY = RiserPrefab->Position().y, orvoY = OrvoPrefab->Position().y;
    const float rise = lockY - riserY;

    // If he has sunk since the start, he first comes up for air.
    const float sunk = riserY - orvoY - _initialOrvoAndRiserOffset;
    // A countdown shorter than half a second is used up entirely by the catch-up.
    const float catchUpSeconds = sunk > 0 ? std::min(CatchUpSeconds, timeCountdown) : 0;
    // The riser's share of the way at its average speed: a rise of 6 in 30 seconds gives 0.1 for
    // half a second.
    const float catchUpRise = rise / timeCountdown * catchUpSeconds;
    if (sunk > 0) {
        OrvoAndRiserSequence.Append(MoveBy(OrvoPrefab, {0, sunk}, catchUpSeconds));
        OrvoAndRiserSequence.Join(MoveBy(RiserPrefab, {0, catchUpRise}, catchUpSeconds));
    }

    // When no catch-up is needed, the three swims fill the countdown exactly and end 1.6 below the
    // lock. With a rise of 6, Orvo 1 below the riser and 30 seconds, he swims 1.8 in the first 10
    // seconds, then (7 - 1.6 - 1.8) / 2 = 1.8 in each later stage of 10 seconds.
    const float firstDistance = (rise - catchUpRise) * 0.3f;
    const float firstSeconds = std::max(0.0f, timeCountdown / 3 - catchUpSeconds);
    const float laterDistance = (lockY - OrvoDepthAtTimeOut - orvoY - firstDistance - 2 * catchUpRise) / 2;
    const float laterSeconds = (timeCountdown - firstSeconds) / 2;
    AppendSwim("OrvoWaterLoop01", firstDistance, firstSeconds);
    AppendSwim("OrvoWaterLoop02", laterDistance, laterSeconds);
    AppendSwim("OrvoWaterLoop03", laterDistance, laterSeconds);
    // Inserted at a fixed time instead of appended, so that the riser moves alongside the swims
    // and arrives when the countdown ends.
    OrvoAndRiserSequence.Insert(catchUpSeconds,
                                MoveWorldYTo(RiserPrefab, lockY, timeCountdown - catchUpSeconds).SetEase(Ease::Linear));
}

// The animation change is queued before its move, so it happens when the previous stage ends, not
// when the sequence is built.
void RescueLevelWaterContainer::AppendSwim(const char* state, float distance, float seconds) {
    OrvoAndRiserSequence.AppendCallback(CrossFadeOrvo(state, 0.2f));
    OrvoAndRiserSequence.Append(MoveBy(OrvoPrefab, {0, distance}, seconds));
}

void RescueLevelWaterContainer::StartLevelWonClimb() {
    BeginEscape();
    OrvoAndRiserSequence.AppendCallback(CrossFadeOrvo("OrvoWaterLoop01", 0.1f));
    // Both moves share the same second. Orvo ends 0.95 below the riser, 2.45 against 1.5 under the
    // last lock.
    OrvoAndRiserSequence.Append(MoveWorldYTo(OrvoPrefab, _lastLockY - OrvoDepthWhenSaved, 1));
    OrvoAndRiserSequence.Join(MoveWorldYTo(RiserPrefab, _lastLockY - RiserDepthWhenSaved, 1));
}

void RescueLevelWaterContainer::SetLastGoalTutorialSpriteSortingLayerId(int layerId) {
    // The list is empty when Initialize found no key goals, and an opened lock leaves an empty
    // reference behind.
    if (!Goals.empty() && Goals.back()) Goals.back()->SetTutorialSpriteSortingLayerId(layerId);
}
