#pragma once

#include "engine/core/SceneObject.h"

class ActionButton;
class Animator;
class DuckRaceInfoDialog;
class ParticleSystem;

/// The cup at the end of a lane, for the ranks 1 to 3. A tap shows the prize; it bursts when its duck arrives.
class DuckRaceTrophy final : public Component {
public:
    struct Change {
        bool show = true, animate = false;
    };
    static void Describe(Description<DuckRaceTrophy>& d);

    Ref<SceneObject> Trophy;
    std::vector<Ref<SceneObject>> Medals;  // by rank
    Ref<ParticleSystem> MedalExplodeParticle;
    Ref<ActionButton> TrophyButton;
    Ref<::Animator> Animator;

    void Initialize(DuckRaceInfoDialog& dialog, bool isFinished);
    void UpdateTrophy(int rank, Change change);
    void ExplodeTrophy();
    void PlayEnter();

private:
    bool HasMedal() const { return _rank >= 1 && _rank <= int(Medals.size()); }
    Routine Enter();

    Ref<DuckRaceInfoDialog> _dialog;
    int _rank = 0;
    bool _trophyExploded = false;
    RoutineHandle _enterTask;
};
