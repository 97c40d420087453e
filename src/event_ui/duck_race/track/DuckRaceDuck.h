#pragma once

#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"
#include "events/duck_race/DuckRaceProgress.h"

class DuckRaceInfoDialog;
class ParticleSystem;
class Text;

/// One swim sound for all ducks; it plays while any of them moves.
class DuckRaceSwimAudioController final : public Component {
public:
    static void Describe(Description<DuckRaceSwimAudioController>&) {}

    void TryPlaySwimLoop();
    void TryStopSwimLoop();
    void SetSwimLoopMute(bool isMuted);

    void OnCreate() override;
    void OnDestroy() override { Stop(); }

private:
    void Stop();

    Ref<AudioSource> _source;
    int _swimmers = 0;
};

/// A racer's duck with its step counter. It holds the dialog's `AnimationLock` while it moves.
class DuckRaceDuck final : public Component {
public:
    static void Describe(Description<DuckRaceDuck>& d);

    Ref<SceneObject> RelativeContainer;  // moves along the lane
    Ref<SceneObject> SpeedUpContainer;   // adds the dash past the finish line
    Ref<SceneObject> PlayerDuckBody, PlayerLevelIndicator, OpponentDuckBody, OpponentLevelIndicator;
    Ref<Text> PlayerLevelText, OpponentLevelText;
    Ref<::Animator> Animator;
    Ref<ParticleSystem> BubbleParticle, IdleParticle;

    /// Returns the x of a step, in the lane's space.
    static float GetDuckXPosition(int step, int maxStep);

    void Initialize(DuckRaceInfoDialog& dialog, const DuckRaceProgress& progress, int maxStep, int animationOrder);
    /// Swims in from the edge of the screen, then plays `nameEntry`.
    void PlayRaceStartSequence(const Tween& nameEntry, float delay);
    /// Ducks only swim forward; any other call does nothing.
    void ProgressTo(const DuckRaceProgress& newProgress, std::function<void()> onComplete);

private:
    Routine DoProgressTo(int previous, int logicalTarget, int visualTarget, std::function<void()> onComplete);
    Routine DashPastFinish();
    Wait UntilStatePlayed();
    void SetLevel(int step);

    Ref<DuckRaceInfoDialog> _dialog;
    int _step = 0, _maxStep = 0;
    Sequence _progressSequence;
    LockHold _startHold;
};
