#pragma once

#include "level/dialogs/AbstractLevelWonDialog.h"

class NumberLabel;
class TeleTypeTextAnimation;

/// The won dialog of a main level: shows the star and counts up the coins.
class LevelWonDialog : public AbstractLevelWonDialog {
public:
    static void Describe(Description<LevelWonDialog>& d);

    std::vector<Ref<TeleTypeTextAnimation>> TeleTypeTextAnimations;
    Ref<NumberLabel> CoinRewardText;

    void Initialize() override;
    UserFlowState FlowState() const override { return UserFlowState::LevelWonDialog; }
    /// A new player goes on from level 1 to level 2.
    bool CanOpenMainScene() const override;
    void OnCloseAnimationCompleted(bool changeUserFlowState) override;
    void OnDestroy() override;

protected:
    void AnimateReward() override;
    Routine AnimateTeletypeText() override;
    void AssignContinueAction() override;
    virtual void PlayPrimaryRewardAnimation();
    virtual int CoinReward() const;
    virtual Wait TeletypeDelay() const { return Seconds(119 / 60.0f); }
    /// Opens the rescue level that is due, or else the player's current main level.
    static void OpenNextLevel();

private:
    void StartCoinRewardSequence(float waitFrameCount);
    Sequence _coinRewardSequence;
};
