/*
 * Declares the quit and won dialogs of a coin level, which fill in the hooks of the shared dialog
 * bases.
 */
#pragma once

#include "level/dialogs/quit/ModeQuitDialog.h"
#include "level/parties/PartyLevelWonDialog.h"

class Text;

class CoinPartyQuitDialog final : public ModeQuitDialog {
public:
    static void Describe(Description<CoinPartyQuitDialog>& d);

    Ref<Text> Question;

    void Initialize() override;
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
    /* Reads the session's counter, so the amount on the dialog and the amount given to the flow
       task have one source. */
    int CoinsWon() const override;
    void AssignContinueAction() override;
};
