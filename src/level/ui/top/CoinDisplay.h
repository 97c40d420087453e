#pragma once

#include "engine/text/Text.h"
#include "level/ui/top/CollectDisplay.h"

/// The coin counter of the top panel: the reward of a won level, or what a party collects.
class CoinDisplay : public CollectDisplay {
public:
    static void Describe(Description<CoinDisplay>& d);
    CoinDisplay() : CollectDisplay(0.9f) {}

    Ref<Text> CurrentAmountText;

    /// Where coins fly, in the world.
    virtual Vec3 GoalPosition() const { return Object()->Position(); }
    void SetText(const std::string& text, Vec2 position, TextAlignment alignment, float fontSize);
    std::string GetCurrentAmountText() const { return CurrentAmountText->GetText(); }
    /// Plays only once until the display is reset.
    void PlayGoalCheckAnimation();
    void ResetGoalCheckAnimation();
    void PlayFadeInAnimation(float delay, float fadeDuration);
    /// Sets the coin's resting scale.
    void UpdateCoinSpriteScale(float scale);
    void UpdateCoinSpritePosition(Vec3 position);

    void OnDestroy() override;

protected:
    void PlayStars() override;

private:
    bool _isGoalCheckPlayed = false;
    Sequence _goalFadeInSequence;
};
