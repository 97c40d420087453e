#pragma once

#include "app/dialog/DialogBase.h"
#include "app/util/LockCounter.h"
#include "event_ui/duck_race/track/DuckRaceLane.h"

class AudioSource;
class CountdownLabel;
class DuckRaceClaimBanner;
class DuckRaceRewardInfoBubble;

/// The race's main screen: five lanes, the stage and its target, and the claim. Changes of the race are collected while
/// ducks swim, and then played in one go from where the player last saw them.
class DuckRaceInfoDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/DuckRace/DuckRaceInfoDialog/DuckRaceInfoDialog";
    static void Describe(Description<DuckRaceInfoDialog>& d);

    std::vector<Ref<DuckRaceLane>> Lanes;           // the player's first
    std::vector<Ref<DuckRaceLaneBody>> LaneBodies;  // the header's pond, then one for each lane
    Ref<ActionButton> InfoButton, BackgroundButton, PlayButton;
    Ref<CountdownLabel> RemainingTimeText;
    Ref<Text> CaptionText, PlayButtonText, StageText, DifficultyTargetText;
    Ref<DuckRaceClaimBanner> ClaimBanner;
    Ref<SceneObject> ConfettiParticle;
    Ref<SceneObject> PlayButtonContainer, FinishLineTransform, CloudLeft, CloudRight;
    Ref<DuckRaceSwimAudioController> SwimAudioController;

    /// Held while ducks or trophies move.
    LockCounter AnimationLock{"DuckRaceDialogAnimationLock"};

    void Initialize(bool justJoined);
    /// Puts the ducks where the player last saw them.
    void InitializeProgress(DuckRaceLaneOptions options);
    void ShowRewardInfo(int rank, Vec3 referencePosition);
    void HideRewardInfo();

    UserFlowState FlowState() const override { return UserFlowState::DuckRaceInfoDialog; }
    void Show(ShowOptions = {}) override { DialogBase::Show({.modalAlpha = 0}); }
    void PlayShowAnimation() override;
    void OnCloseButtonPressed() override;
    void OnDestroy() override;

private:
    void AdjustDialog();
    void CreateInfoBubble(int difficulty);
    void UpdateState();
    void ShowOutcome(const std::string& caption, const std::string& word);
    void UpdateRemainingTime();
    void UpdatePlayButtonState();

    Routine PlayRaceStart(bool haveOpponentsJoined);
    Routine PlayProgressesForever();
    Routine WaitAndPlayProgresses(DuckRaceProgresses newProgresses);
    Routine CelebrateFinish();
    Wait WhileAnimating();

    Routine PlayLevel();
    void ShowClaimBanner(bool isAnimated);
    void OnClaimButtonPressed();
    void OnBeforeClaim();
    static void OnClaim();
    void OnAfterClaim();

    Ref<DuckRaceRewardInfoBubble> _infoBubble;
    int _infoBubbleDifficulty = 0;
    Ref<AudioSource> _ambientAudioSource;
    std::vector<Subscription> _subscriptions;
    RoutineHandle _raceStartTask, _playLevelTask;
    DuckRaceState _currentState = DuckRaceState::None;
    bool _dataChanged = true, _didPlayShowAnimation = false;
    bool _shouldShowClaim = false;  // the player has finished in the top three
    bool _claimAvailable = false;
};
