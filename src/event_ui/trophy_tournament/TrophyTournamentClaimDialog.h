#pragma once

#include "data/rewards/RewardData.h"
#include "event_ui/trophy_tournament/TrophyTournamentScrollableDialog.h"
#include "home/rewards/IClaimAnimation.h"

class ClaimStage;
class JapaneseSunShaderController;
class TappableReward;

/// The final standings with the player's reward. The reward is stored when "Claim" is pressed; then it flies to the
/// middle of the screen while the dialog fades, and opens on a tap. A rank without a reward is claimed as soon as the
/// list has arrived.
class TrophyTournamentClaimDialog final : public TrophyTournamentScrollableDialog, public IClaimAnimation {
public:
    static constexpr const char* TemplatePath = "UI/TrophyTournament/TrophyTournamentClaimDialog";
    static void Describe(Description<TrophyTournamentClaimDialog>& d);

    Ref<ActionButton> ClaimButton;
    Ref<Text> ClaimButtonText, RankText;
    Ref<SceneObject> NoRewardText;
    Ref<SceneObject> RewardPlace;  // where the reward waits in the header
    Ref<JapaneseSunShaderController> JapaneseSunController;
    Ref<ClaimStage> Stage;

    void Initialize() override;
    void Show(ShowOptions options = {}) override;
    UserFlowState FlowState() const override { return UserFlowState::TrophyTournamentClaimDialog; }
    void OnCloseButtonPressed() override;

    Sorting GetSortingOffset() const override;
    void PlayFadeOutText() override;
    void PlayFadeOutAnimation() override;
    void OnAnimationFinished(bool animationFinished) override;
    SceneObject* GetTransform() const override { return Object(); }

private:
    void PrepareScrollableList() override;
    void ShowResult(int rank);
    void PrepareReward();
    void OnClaimButtonPressed();
    void PlayClaimAnimation();

    int _rank = 0;  // 0 while unknown
    bool _isRankFinal = false;
    RewardList _rewardData;
    Ref<TappableReward> _reward;
    bool _claimed = false;
};
