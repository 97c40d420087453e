#pragma once

#include "app/dialog/DialogBase.h"

class Text;

/// Base of the two dialogs that may follow a coin party's last move. The music pauses while one is shown.
class CoinPartyOutOfMovesDialog : public DialogBase {
public:
    void Show(ShowOptions options = {}) override;
    void Close(CloseOptions options = {}) override;

protected:
    virtual void PlayOpeningSound() = 0;
};

/// Asks whether to take the collected coins or to stake them for more moves. It can't be dismissed.
class CoinPartyRiskDialog final : public CoinPartyOutOfMovesDialog {
public:
    static constexpr const char* TemplatePath = "UI/Party/Coin/CoinPartyRiskDialog";
    static void Describe(Description<CoinPartyRiskDialog>& d);

    Ref<Text> InfoRewardCoinText, RiskMoveText, RiskCoinText;
    Ref<ActionButton> ClaimButton, RiskButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::CoinShowerRiskDialog; }

private:
    void PlayOpeningSound() override;
    void OnClaimButtonClicked();
    void OnRiskButtonClicked();
};

/// Says that the round's target was missed and the coins are gone.
class CoinPartyRiskLostDialog final : public CoinPartyOutOfMovesDialog {
public:
    static constexpr const char* TemplatePath = "UI/Party/Coin/CoinPartyRiskLostDialog";
    static void Describe(Description<CoinPartyRiskLostDialog>& d);

    Ref<ActionButton> QuitButton;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::CoinShowerRiskLostDialog; }

private:
    void PlayOpeningSound() override;
};
