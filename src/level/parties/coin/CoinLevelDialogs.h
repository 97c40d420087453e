#pragma once

#include "level/dialogs/quit/ModeQuitDialog.h"
#include "level/parties/PartyLevelWonDialog.h"

class CoinPartyQuitDialog final : public ModeQuitDialog {
public:
    static void Describe(Description<CoinPartyQuitDialog>& d) { d.Base<AbstractLevelQuitDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::CoinShowerLevelQuitDialog; }

private:
    void AfterQuit() override;
};

class CoinLevelWonDialog final : public CoinPrizeWonDialog {
public:
    static constexpr const char* TemplatePath = "UI/Party/Coin/CoinLevelWonDialog";
    static void Describe(Description<CoinLevelWonDialog>& d) { d.Base<CoinPrizeWonDialog>(); }
    UserFlowState FlowState() const override { return UserFlowState::CoinShowerLevelWonDialog; }

private:
    int CoinsWon() const override;
    void AssignContinueAction() override;
};
