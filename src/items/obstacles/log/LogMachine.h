#pragma once

#include "app/ui/Sorting.h"
#include "app/util/Direction.h"
#include "engine/core/SceneObject.h"
#include "items/obstacles/OwnedSound.h"

class Animator;
class ParticleSystem;

/// The saw at the start of a log: its animation, its chips, its looping sound and its haptics.
class LogMachine final : public Component {
public:
    static void Describe(Description<LogMachine>& d);

    void Initialize(Direction direction);
    void ChangeSorting(Sorting sorting) { sorting.ApplyTo(*_sortingGroup); }

    void OnExecute();
    void OnStartShrink();
    void OnShrink(int nextLength);
    void OnEndShrink(int layerCount);
    void OnExplode();

    // Called by the animator's clips.
    void PlayShrinkParticle();
    void StopShrinkParticle();

    void OnDestroy() override { _loopSound.Stop(); }

private:
    void SetShrinkCount(int count);
    void StopFeedback();
    static Routine HapticFeedbackLoop();

    Ref<Animator> _animator;
    Ref<SceneObject> _machineParent;
    Ref<SortingGroup> _sortingGroup;
    Ref<ParticleSystem> _layerExplodeParticle;
    int _shrinkCount = 0;
    OwnedSound _loopSound;
    RoutineHandle _hapticFeedbackTask;
};
