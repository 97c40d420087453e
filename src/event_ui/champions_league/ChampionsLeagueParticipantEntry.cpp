/*
 * Fills one row of the standings from a participant message and a rank that starts at 1. Names,
 * badge and score come from the message, while the reward side depends on the rank alone: a rank
 * within RankMedals gets a medal plate and a coin amount, a later one its number and, if it has
 * rewards, the secondary icon.
 */
#include "event_ui/champions_league/ChampionsLeagueParticipantEntry.h"

#include "app/ui/text/TextFitHelper.h"
#include "data/rewards/RewardDataUtils.h"
#include "home/teams/PlayerText.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "protocol/events/championsLeagueParticipantMeta.pb.h"

REGISTER_COMPONENT(ChampionsLeagueParticipantEntry);

static constexpr float EmptyBadgeAlpha = 0.2f;

void ChampionsLeagueParticipantEntry::Describe(Description<ChampionsLeagueParticipantEntry>& d) {
    d.Base<RankingEntry>();
    FIELDS(RankPlate, RankMedals, RankText, NameText, TeamText, ScoreText, TeamBadge, CoinReward, SecondaryReward,
           CoinText);
}

void ChampionsLeagueParticipantEntry::Initialize(
    int rank, const Tessar::Protobuf::Messages::ChampionsLeagueParticipantMeta& participant) {
    const bool hasTeam = !participant.teamname().empty();
    TextFitHelper::FitTextToWidth(*NameText, PlayerText::Name(participant.nickname()));
    TextFitHelper::FitTextToWidth(*TeamText, PlayerText::Name(participant.teamname()));
    TeamBadge->SetBadge(hasTeam ? participant.teambadgeid() : -1);
    // With no team line beside it, the name moves to local height 0, and the badge frame is
    // dimmed.
    if (!hasTeam) {
        NameText->Object()->SetLocalY(0);
        TeamBadge->Frame->SetAlpha(EmptyBadgeAlpha);
    }
    ScoreText->SetText(std::to_string(participant.progress()));

    const bool hasMedal = rank <= int(RankMedals.size());
    const RewardList rewards = RewardDataUtils::GetChampionsLeagueRewards(rank);
    RankText->SetText(hasMedal ? "" : std::to_string(rank));
    CoinReward->SetActive(hasMedal);
    SecondaryReward->SetActive(!hasMedal && !rewards.empty());
    // From here on the rank has a medal, so rank 1 takes RankMedals[0]. The reward list must hold
    // at least one entry for such a rank, since front() reads it.
    if (!hasMedal) return;
    RankPlate->SetSprite(RankMedals[size_t(rank - 1)]);
    CoinText->SetText(std::to_string(rewards.front()->Amount));
}
