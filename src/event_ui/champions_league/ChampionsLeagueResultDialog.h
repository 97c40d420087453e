#pragma once

#include "event_ui/champions_league/ChampionsLeagueScrollableDialog.h"
#include "home/rewards/IClaimAnimation.h"

class ClaimStage;
class RewardBase;

/// The final standings with the player's reward. The reward is stored when "Claim" is pressed; then it flies to the
/// middle of the screen while the dialog fades, and leaves on a tap. A rank without a reward is claimed at once.
class ChampionsLeagueResultDialog final : public ChampionsLeagueScrollableDialog, public IClaimAnimation {
public:
    static constexpr const char* TemplatePath = "UI/ChampionsLeague/ChampionsLeagueResultDialog";
    static void Describe(Description<ChampionsLeagueResultDialog>& d);

    Ref<ActionButton> ClaimButton;
    Ref<Text> ClaimButtonText, RankText;
    Ref<SceneObject> NoReward;
    Ref<SceneObject> RewardPlace;  // where the reward waits in the header
    Ref<ClaimStage> Stage;
    std::vector<Template<RewardBase>> CoinRewards;  // ranks 1 to 3
    Template<RewardBase> DefaultReward;

    using ChampionsLeagueScrollableDialog::Initialize;
    /// The result's rank must be 1 or more.
    void Initialize(const InfoMeta& result);
    void Show(ShowOptions options = {}) override;
    UserFlowState FlowState() const override { return UserFlowState::ChampionsLeagueResultDialog; }
    void OnCloseButtonPressed() override;

    Sorting GetSortingOffset() const override;
    void PlayFadeOutText() override;
    void PlayFadeOutAnimation() override;
    void OnAnimationFinished(bool animationFinished) override;
    SceneObject* GetTransform() const override { return Object(); }

private:
    void UpdateRemainingTimeText() override;
    bool WinsCoins() const;
    void PrepareReward();
    void OnClaimButtonPressed();
    void PlayClaimAnimation();

    Ref<RewardBase> _reward;
    bool _claimed = false;
};
