#pragma once

#include "event_ui/EventDisplayBase.h"

class ActionButton;
class Animator;

/// The league's button in the right panel, with the player's rank. It starts the result flow when the time runs out.
class ChampionsLeagueEventDisplay final : public EventDisplayBase {
public:
    static constexpr const char* TemplatePath = "UI/ChampionsLeague/ChampionsLeagueEventDisplay";
    static void Describe(Description<ChampionsLeagueEventDisplay>& d);
    static bool ShouldBeShown();

    Ref<ActionButton> DisplayButton;
    Ref<Text> RankText, RemainingTimeText;
    Ref<SceneObject> RankBadge;
    Ref<::Animator> Animator;

    void Initialize() override;
    /// Flies the trophies of a won round into the display.
    Routine PlayProgressSequence(int trophies);

private:
    void OnRankUpdate(int rank);
    void OnSecondPass();
    void ShowDialog();
    /// Called by the clips when a trophy lands.
    void OnProgressAnimationHit();

    bool _isFinished = false;
};
