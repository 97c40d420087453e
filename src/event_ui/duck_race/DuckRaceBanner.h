#pragma once

#include "engine/core/SceneObject.h"
#include "events/duck_race/DuckRaceProgress.h"

class ActionButton;
class Text;

/// One racer on the banner.
class DuckRaceBannerUser final : public Component {
public:
    static void Describe(Description<DuckRaceBannerUser>& d);

    /// Each holds the plate, the duck and the two texts of its kind.
    Ref<SceneObject> Player, Opponent;
    Ref<Text> PlayerNameText, OpponentNameText, PlayerProgressText, OpponentProgressText;
    std::vector<Ref<SceneObject>> Ranks;

    void Initialize(const DuckRaceProgress& progress);
};

/// The strip below a level's retry dialog: an invitation to the race, or its standing.
class DuckRaceBanner final : public Component {
public:
    static constexpr const char* TemplatePath = "UI/DuckRace/DuckRaceBanner/DuckRaceBanner";
    static void Describe(Description<DuckRaceBanner>& d);

    Ref<SceneObject> RelativeContainer, PlayingState, WaitingForJoinState;
    std::vector<Ref<DuckRaceBannerUser>> Users;  // from left to right; the leader is nearest the finish
    Ref<ActionButton> StartButton;

    void Initialize(DuckRaceState eventState, std::function<void()> onStartButtonClick);

private:
    void ShowStanding();
};
