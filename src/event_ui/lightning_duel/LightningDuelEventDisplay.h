#pragma once

#include "event_ui/EventDisplayBase.h"

class ActionButton;

/// The duel's button in the left panel. Its clock is what moves the duel's state on while the player is at home.
class LightningDuelEventDisplay final : public EventDisplayBase {
public:
    static constexpr const char* TemplatePath = "UI/LightningDuel/LightningDuelEventDisplay";
    static void Describe(Description<LightningDuelEventDisplay>& d);
    static bool ShouldBeShown();

    Ref<ActionButton> DisplayButton;
    Ref<Text> ProgressText;
    Ref<::Animator> Animator;

    void Initialize() override;
    bool CheckRewardStatus() const override;
    void UpdateView();
    /// Shows the score of a won level.
    Routine PlayProgressSequence(int progress);

private:
    void OnSecondPass();
    void OnClick();
    void ShowResult();
};
