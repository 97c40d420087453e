#pragma once

#include "app/dialog/DialogBase.h"

class LightningDuelAvatar;
class LightningDuelBar;

/// The outcome of a duel. A winner may close it and claim later, unless a newer event has started.
class LightningDuelResultDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/LightningDuel/LightningDuelResultDialog";
    static void Describe(Description<LightningDuelResultDialog>& d);

    Ref<ActionButton> ClaimButton;
    Ref<LightningDuelBar> DuelBar;
    Ref<LightningDuelAvatar> PlayerAvatar, OpponentAvatar;
    Ref<Text> InfoText, ActionButtonText;
    Ref<::Animator> Animator;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::LightningDuelResultDialog; }
    void OnCloseButtonPressed() override;

private:
    void ClaimWithReward();
    void ContinueWithoutReward();
    // Called by the clips.
    void PlayWinSfx();
    void PlayLoseSfx();

    bool _isWon = false;
};
