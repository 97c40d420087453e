#pragma once

#include "home/rewards/claim/ClaimDialog.h"

/// The steps of a claim that belong to the info dialog.
struct DuckRaceClaimActions {
    std::function<void()> onBeforeClaim;
    /// Ends the try; it is stored in one transaction with the rewards.
    std::function<void()> onClaim;
    /// Runs when the rewards start to leave.
    std::function<void()> onAfterClaim;
};

/// Brings the rank's chest to the middle of the screen, over the info dialog, and gives its contents as it arrives.
class DuckRaceClaimDialog final : public ClaimDialog {
public:
    static constexpr const char* TemplatePath = "UI/DuckRace/DuckRaceClaimDialog/DuckRaceClaimDialog";
    static void Describe(Description<DuckRaceClaimDialog>& d) { d.Base<ClaimDialog>(); }

    void Initialize(int rank, std::shared_ptr<RewardData> chest, Vec3 from, DuckRaceClaimActions actions);
    UserFlowState FlowState() const override { return UserFlowState::DuckRaceClaimDialog; }
    void Show(ShowOptions = {}) override { ClaimDialog::Show({.overlay = true}); }
    void PlayFadeOutAnimation() override;

private:
    void OnRewardArrived() override;

    std::shared_ptr<RewardData> _chest;
    DuckRaceClaimActions _actions;
};
