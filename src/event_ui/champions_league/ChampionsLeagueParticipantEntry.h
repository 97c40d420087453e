#pragma once

#include "event_ui/ranking/RankingEntry.h"

class TeamBadgeView;
namespace Tessar::Protobuf::Messages {
class ChampionsLeagueParticipantMeta;
}

/// One player in the league's standings, with the reward of that rank.
class ChampionsLeagueParticipantEntry final : public RankingEntry {
public:
    static void Describe(Description<ChampionsLeagueParticipantEntry>& d);

    Ref<SpriteRenderer> RankPlate;
    std::vector<Asset<Sprite>> RankMedals;  // ranks 1 to 3
    Ref<Text> RankText, NameText, TeamText, ScoreText;
    Ref<TeamBadgeView> TeamBadge;
    Ref<SceneObject> CoinReward, SecondaryReward;
    Ref<Text> CoinText;

    void Initialize(int rank, const Tessar::Protobuf::Messages::ChampionsLeagueParticipantMeta& participant);
};
