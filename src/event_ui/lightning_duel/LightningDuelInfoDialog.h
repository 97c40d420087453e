#pragma once

#include "app/dialog/DialogBase.h"

class LightningDuelAvatar;
class LightningDuelBar;
class ParticleSystem;

/// Offers a duel, looks for an opponent, and then follows the two scores.
class LightningDuelInfoDialog final : public DialogBase {
public:
    enum class State {
        Join,
        Matching,  // looks for an opponent
        Found,     // introduces the opponent; the clip's end starts the duel
        Playing,
    };
    static constexpr const char* TemplatePath = "UI/LightningDuel/LightningDuelInfoDialog";
    static void Describe(Description<LightningDuelInfoDialog>& d);

    Ref<::ActionButton> ActionButton;  // joins or plays
    Ref<LightningDuelBar> DuelBar;
    Ref<LightningDuelAvatar> PlayerAvatar, OpponentAvatar;
    Ref<Text> RemainingTimeText, JoinPriceText, InfoText, PrizeText;
    Ref<Text> SearchText;  // takes the place of InfoText during a search
    Ref<SceneObject> JoinTextContainer, PlayTextContainer;
    Ref<::Animator> Animator;
    Ref<ParticleSystem> CoinParticle;

    void Initialize();
    State GetState() const { return _state; }
    UserFlowState FlowState() const override { return UserFlowState::LightningDuelInfoDialog; }
    void SetActiveState(bool state) override;
    void OnShowAnimationCompleted() override { SetInteractionsActive(!IsMatching()); }

    // ---- for the join tutorial ----
    void SetActionButtonSorting(int layerId);
    /// `tutorialAction` runs before the join.
    void AssignActionButtonActionForTutorial(std::function<void()> tutorialAction) {
        _tutorialAction = std::move(tutorialAction);
    }
    void OnTutorialEnd();

private:
    bool IsMatching() const { return _state == State::Matching || _state == State::Found; }
    void SetState(State state);
    void UpdateView();
    void UpdateDuelBar(float delay);
    int64_t GetRemainingTime() const;
    void UpdateRemainingTime();
    void ShowInfoText(bool show);
    void OnActionButtonPressed();

    void TryJoinEvent();
    void CheckProfileAndJoin();
    void JoinEvent();
    Routine Match();
    void EndMatchingAnimation(bool success);

    // Called by the clips.
    void CompleteMatchSequence();
    void PlayCoinParticle();
    void PlayCharactersAppearSfx();
    void PlayMatchFoundSfx();
    void PlayCoinAppearSfx();
    void PlayCoinCollectSfx();

    State _state = State::Join;
    int _joinPrice = 0;
    bool _opponentDataReceived = false;
    std::function<void()> _tutorialAction;
    Sequence _infoTextSequence;
};
