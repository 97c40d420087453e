#pragma once

#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "items/obstacles/OwnedSound.h"
#include "level/rescue/scene/RescueLevelGoal.h"

class Animator;

/// The scene beside the board of a rescue level: a column of goal slots, Orvo, and the riser, which is the surface of
/// the lava or water. The riser is paced to reach its target exactly when the countdown ends. Lives for one attempt.
class RescueLevelContainer : public Component {
public:
    static void Describe(Description<RescueLevelContainer>& d);

    std::vector<Ref<RescueLevelGoal>> Goals;  // lowest first
    Template<RescueLevelGoal> GoalPrefab;
    Ref<SceneObject> RiserPrefab, OrvoPrefab;
    Ref<Animator> OrvoAnimator;
    std::vector<Ref<SpriteRenderer>> SurfaceBackgroundSprites;  // lit during the tutorial
    Ref<SceneObject> RescueLevelGoalContainer;

    /// Creates the slots and starts the rise.
    virtual void Initialize() = 0;
    /// Paces the rise anew, with `timeCountdown` seconds left.
    virtual void OnGoalUnlockedWithDuration(float timeCountdown) = 0;
    virtual void StartLevelWonClimb() = 0;
    /// Stops the riser where it is. Its sound goes on.
    void TimeOut() { OrvoAndRiserSequence.Kill(); }
    void SetOrvoStatus(bool isEnabled) { OrvoPrefab->SetActive(isEnabled); }

    // For the tutorial.
    void PauseSequences() { OrvoAndRiserSequence.Pause(); }
    void PlaySequences() { OrvoAndRiserSequence.Resume(); }
    void SetSurfaceSpriteSortingLayerId(int layerId);
    virtual void SetLastGoalTutorialSpriteSortingLayerId(int layerId) = 0;

    void OnDestroy() override { TryStopRiserLoopAudio(); }

protected:
    virtual AudioTag GetLoopAudio() const = 0;
    /// Returns the number of slots that the level's goal asks for, and logs an error if it asks for none.
    static int CountGoals(int goalType);
    static float LevelDuration();

    /// Replaces `OrvoAndRiserSequence` by an empty one that plays the riser's sound while it runs.
    void BeginRise();
    /// Replaces `OrvoAndRiserSequence` by an empty one, and lets Orvo show his relief.
    void BeginEscape();
    /// Returns a callback that blends Orvo into a state.
    std::function<void()> CrossFadeOrvo(const char* state, float seconds);

    Sequence OrvoAndRiserSequence;

private:
    void TryPlayRiserLoopAudio();
    void TryStopRiserLoopAudio() { _loopSound.Stop(); }

    OwnedSound _loopSound;
};
