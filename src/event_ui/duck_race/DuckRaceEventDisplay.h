#pragma once

#include "engine/animation/Tween.h"
#include "event_ui/EventDisplayBase.h"
#include "events/duck_race/DuckRaceBubbleProcessorService.h"
#include "events/duck_race/DuckRaceProgress.h"

class ActionButton;
class Animator;
class DuckRaceEventDisplay;

/// Moves the display's duck.
class DuckRaceEventDisplayAnimationController final : public Component {
public:
    static void Describe(Description<DuckRaceEventDisplayAnimationController>& d);

    Ref<DuckRaceEventDisplay> EventDisplay;
    Ref<::Animator> Animator;
    /// Delays the start of the idle loop. A loop that has begun goes on.
    bool IsIdleAnimationLocked = false;

    /// The routine may outlive the display.
    Routine DoProgress();
    void OnStart() override;

private:
    Routine PlayIdleAnimations();
    void OnProgressAnimationHit();
};

/// The display's speech bubble. Its object is inactive between messages.
class DuckRaceEventDisplayInfoBubble final : public Component {
public:
    static void Describe(Description<DuckRaceEventDisplayInfoBubble>& d);

    Ref<SceneObject> RelativeContainer;
    Ref<Text> MessageText;
    std::vector<Ref<SpriteRenderer>> Sprites;

    Wait PlayAnimation(DuckRaceBubbleType type);

private:
    Sequence _animationSequence;
};

/// The race in the home scene's left panel: the player's rank, and the time left or the outcome. It removes itself when
/// there is no race to show.
class DuckRaceEventDisplay final : public EventDisplayBase {
public:
    static constexpr const char* TemplatePath = "UI/DuckRace/DuckRaceEventDisplay";
    static void Describe(Description<DuckRaceEventDisplay>& d);
    static bool ShouldBeShown();
    /// Returns the display of the open home scene, or null.
    static DuckRaceEventDisplay* Find();

    Ref<SceneObject> Counter;
    Ref<Text> CounterText;
    Ref<ActionButton> DisplayButton;
    Ref<DuckRaceEventDisplayAnimationController> AnimationController;
    Ref<DuckRaceEventDisplayInfoBubble> InfoBubble;

    void Initialize() override;
    bool CheckRewardStatus() const override;
    void UpdateState();
    void UpdateState(DuckRaceState state, const DuckRaceProgresses& progresses);
    /// While stopped, it ignores changes of the race.
    void StopUpdate() { _updating = false; }
    void ResumeUpdate() { _updating = true; }
    void LockIdleAnimation(bool isLocked) { AnimationController->IsIdleAnimationLocked = isLocked; }
    Routine DoProgress() { return AnimationController->DoProgress(); }
    Wait PlayBubbleAnimation(DuckRaceBubbleType type) { return InfoBubble->PlayAnimation(type); }

    void OnDestroy() override;

private:
    void OnSecondPass();
    void OnActionButtonClick();
    void UpdateCounter(const DuckRaceProgress& player);
    void UpdateTimer();
    void SetPlateText(const std::string& text);
    bool CanShowOutcome() const;
    void UpdateShowClaimDataAndCache();

    bool _updating = true, _hasNetworkConnection = false;
    DuckRaceState _currentState = DuckRaceState::None;
    int _lastClaimedShownEventIdCache = 0;
};
