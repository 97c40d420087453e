#pragma once

#include "event_ui/EventDisplayBase.h"

class ActionButton;

/// The tournament's button in the left panel, with the player's rank. It removes itself when the tournament is over.
class TrophyTournamentEventDisplay final : public EventDisplayBase {
public:
    static constexpr const char* TemplatePath = "UI/TrophyTournament/TrophyTournamentEventDisplay";
    static void Describe(Description<TrophyTournamentEventDisplay>& d);
    static bool ShouldBeShown();

    Ref<ActionButton> DisplayButton;
    Ref<::Animator> Animator;
    Ref<SceneObject> RankBadge;
    Ref<Text> RankText;

    void Initialize() override;
    bool CheckRewardStatus() const override;
    /// Flies the trophies of a won level into the display.
    Routine DoProgress(int progressAmount);
    void OnDestroy() override;

private:
    void UpdateState();
    void UpdateRankText();
    void OnActionButtonClick();
    /// Called by the clips when a trophy lands.
    void OnProgressAnimationHit();
};
