/*
 * Builds a totem pole with Orvo on it and lets the lava rise from below. The lava is timed to
 * arrive at his feet when the countdown ends. Each totem that lands raises his target by up to one
 * totem, and the lava is paced anew for the higher target and the time left. `_orvoTarget` is the
 * height he is heading for and not where he is, so a climb cut short by the next totem isn't lost.
 */
#include "level/rescue/scene/RescueLevelLavaContainer.h"

#include "app/AudioTag.h"
#include "app/ui/Sorting.h"
#include "board/goals/GoalType.h"
#include "board/grid/BorderBuilder.h"
#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(RescueLevelLavaContainer);

static constexpr int BaseTotems = 2;  // stand from the start
static constexpr int BorderOrderOffset = 300;
static constexpr float TotemOverlap = 0.07f;
static constexpr float LavaStartDepth = 3, CloudTravel = -5;
static constexpr float FullClimbSeconds = 2, LavaFillInterval = 5;

void RescueLevelLavaContainer::Describe(Description<RescueLevelLavaContainer>& d) {
    d.Base<RescueLevelContainer>();
    FIELDS(LavaFillParticleControllers, OrvoFeet, Clouds);
}

AudioTag RescueLevelLavaContainer::GetLoopAudio() const { return AudioTag::Rescue_Level_2_Lava_Loop; }

void RescueLevelLavaContainer::Initialize() {
    StartRoutine(PlayLavaFill());
    BorderBuilder::Instance().SetBorderSortingLayerAndOffset(SortingLayerUtils::BackgroundLayerId, BorderOrderOffset);
    const int goalCount = CountGoals(GoalType::TotemGoal);
    // `Goals` stays empty then, which `StartLevelWonClimb` checks for.
    if (goalCount < 1) return;
    BuildPole(goalCount);

    _orvoOffset = OrvoPrefab->Position().y - OrvoFeet->Position().y;
    // `Goals` starts with the lowest slot still to be filled, so one totem below it is the upper
    // of the two that stand from the start.
    _orvoTarget = Goals.front()->Object()->Position().y - _totemHeight;
    OrvoPrefab->SetY(_orvoTarget);
    RiserPrefab->SetY(_orvoTarget - LavaStartDepth);
    StartLavaMovement(LevelDuration());
    // A tween of its own, outside `OrvoAndRiserSequence`, so the clouds drift on when the rise is
    // paused or stopped.
    MoveBy(Clouds, {CloudTravel, 0}, LevelDuration());
}

Routine RescueLevelLavaContainer::PlayLavaFill() {
    while (true) {
        for (const Ref<ParticleSystem>& particles : LavaFillParticleControllers) particles->Play();
        co_await Seconds(LavaFillInterval);
    }
}

void RescueLevelLavaContainer::BuildPole(int goalCount) {
    // The pole has a fixed size, shared by the goals and the two base totems. Four goals make six
    // totems, each a sixth of `TotalSize` high, with centres from -5/12 to +5/12 of it around the
    // container's origin.
    const float step = TotalSize / float(goalCount + BaseTotems);
    for (int i = 0; i < goalCount + BaseTotems; ++i) {
        RescueLevelGoal* const totem = Instantiate(GoalPrefab, RescueLevelGoalContainer.Get());
        SceneObject& object = *totem->Object();
        object.SetLocalPosition(Vec3(0, step * (float(i) + 0.5f) - TotalSize / 2, 0));
        object.SetLocalScale(object.LocalScale() * (step / TotemSize + TotemOverlap));
        totem->SetSortingOffset(i);
        // Only the base totems are visible at first. The others are hidden and become the goals,
        // added from the bottom up, which keeps `Goals` in the order in which the slots are taken.
        object.SetActive(i < BaseTotems);
        if (i >= BaseTotems) Goals.push_back(totem);
    }
    // The step is in the container's local units, but Orvo and the lava move in world units.
    _totemHeight = step * RescueLevelGoalContainer->Scale().y;
}

void RescueLevelLavaContainer::StartLavaMovement(float seconds) {
    BeginRise();
    OrvoAndRiserSequence.AppendCallback(CrossFadeOrvo("LavaOrvoIdle", 0.2f));
    OrvoAndRiserSequence.Append(MoveWorldYTo(RiserPrefab, OrvoFeetTarget(), seconds));
}

void RescueLevelLavaContainer::OnGoalUnlockedWithDuration(float timeCountdown) {
    BeginRise();
    // With less than 2 seconds left, Orvo climbs only part of a totem, so that he finishes no
    // later than the lava: 1 second left gives half a totem in 1 second, while 30 seconds left
    // give a whole one in 2.
    const float climbSeconds = std::min(timeCountdown, FullClimbSeconds);
    // Has to change before `OrvoFeetTarget` is asked for the lava's new goal.
    _orvoTarget += climbSeconds / FullClimbSeconds * _totemHeight;
    OrvoAndRiserSequence.Append(MoveWorldYTo(RiserPrefab, OrvoFeetTarget(), timeCountdown));
    // Joined and not appended, or he would start to climb only after the lava had arrived.
    OrvoAndRiserSequence.Join(Climb(_orvoTarget, climbSeconds));
}

void RescueLevelLavaContainer::StartLevelWonClimb() {
    if (Goals.empty()) return;
    BeginEscape();
    OrvoAndRiserSequence.Append(Climb(Goals.back()->Object()->Position().y, 1));
}

// `y` is a world height for Orvo's own position, not for his feet.
Tween RescueLevelLavaContainer::Climb(float y, float seconds) {
    return MoveWorldYTo(OrvoPrefab, y, seconds)
        .OnStart(CrossFadeOrvo("LavaOrvoClimb2", 0.1f))
        .OnComplete(CrossFadeOrvo("LavaOrvoIdle", 0.1f));
}
