#pragma once

#include "event_ui/ranking/RankingEntry.h"

class ActionButton;
class TeamBadgeView;
class TrophyTournamentScrollableDialog;
struct TrophyTournamentParticipant;

/// One player in the tournament's ranking. The player's own row is green.
class TrophyTournamentParticipantEntry final : public RankingEntry {
public:
    static void Describe(Description<TrophyTournamentParticipantEntry>& d);

    std::vector<Ref<SceneObject>> RankMedals;  // ranks 1 to 3
    Ref<Text> RankText, NameText, TeamText, ScoreText;
    Ref<SpriteRenderer> RewardSprite;
    std::vector<Asset<Sprite>> RewardSprites;  // ranks 1 to 3
    Ref<SceneObject> SecondaryReward;          // the other rewarded ranks
    Ref<ActionButton> RewardInfoButton;
    Ref<TeamBadgeView> TeamBadge;
    Ref<SpriteRenderer> BackgroundSpriteRenderer, NumberBackgroundSpriteRenderer;
    Asset<Sprite> GreenBackgroundSprite, GreenNumberSprite;

    /// Rank 0 is unknown.
    void Initialize(int rank, const TrophyTournamentParticipant& participant, TrophyTournamentScrollableDialog& dialog);

private:
    void SetNames(const TrophyTournamentParticipant& participant);
    void SetRankVisual(int rank);
};
