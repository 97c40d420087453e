#pragma once

#include "level/dialogs/AbstractLevelWonDialog.h"

class TeleTypeTextAnimation;

/// Base of the parties' won dialogs: a typed title, a line below it, and the prize.
class PartyLevelWonDialog : public AbstractLevelWonDialog {
public:
    static void Describe(Description<PartyLevelWonDialog>& d);

    std::vector<Ref<TeleTypeTextAnimation>> TeleTypeTextAnimations;
    Ref<Text> InfoText;

protected:
    /// Plays the animator's state and fades the texts in; the continue prompt follows after that many frames.
    void PlayReward(const char* state, int continueFrameCount);
    Routine AnimateTeletypeText() override;
};

/// For the parties that pay in coins.
class CoinPrizeWonDialog : public PartyLevelWonDialog {
public:
    static void Describe(Description<CoinPrizeWonDialog>& d);

    Ref<Text> CoinCountText;

protected:
    virtual int CoinsWon() const = 0;
    void AnimateReward() override;
};
