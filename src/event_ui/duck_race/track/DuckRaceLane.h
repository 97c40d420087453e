#pragma once

#include "event_ui/duck_race/track/DuckRaceDuck.h"
#include "event_ui/duck_race/track/DuckRaceTrophy.h"

struct DuckRaceLaneOptions {
    bool playRaceStartSequence = false;  // the trophy stays hidden until it enters
    bool animateTrophies = false;
    bool hideDuck = false;
};

/// One racer in the info dialog: name plate, duck and trophy. The lane of an unknown racer is empty and ignores all
/// calls.
class DuckRaceLane final : public Component {
public:
    static void Describe(Description<DuckRaceLane>& d);

    Ref<Text> PlayerName, OpponentName;
    Ref<DuckRaceDuck> Duck;
    Ref<DuckRaceTrophy> Trophy;
    Ref<SceneObject> NameContainer, TrophyContainer;

    void Initialize(DuckRaceInfoDialog& dialog, const DuckRaceProgress& progress, int maxStep, int animationOrder,
                    DuckRaceLaneOptions options);
    /// Plays at most once, and only for a duck that has not moved yet.
    void PlayRaceStartSequence(float delay);
    void ProgressTo(const DuckRaceProgress& newProgress);
    void UpdateTrophy(int rank);
    void PlayTrophyEnter();
    void ExplodeTrophy() { Trophy->ExplodeTrophy(); }

private:
    void SetName(const std::string& name);

    int _maxStep = 0;
    bool _active = false, _startAnimationNeed = true;
};

/// The waves of one strip of water.
class DuckRaceLaneBody final : public Component {
public:
    static void Describe(Description<DuckRaceLaneBody>& d);

    Ref<Animator> FinishPart;  // optional
    std::vector<Ref<Animator>> BodyParts;

    /// Strips with different orders wave out of step.
    void PlayIdleAnimation(int animationOrder);
};
