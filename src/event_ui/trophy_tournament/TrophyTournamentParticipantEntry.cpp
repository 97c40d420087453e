/*
 * Fills one row of the ranking from a participant and a rank. Initialize sets the names and the
 * badge, then the medal or number with the matching reward, then the score, and colours the
 * player's own row. A press on the reward goes back to the dialog that owns the list.
 */
#include "event_ui/trophy_tournament/TrophyTournamentParticipantEntry.h"

#include "app/ui/text/TextFitHelper.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "event_ui/trophy_tournament/TrophyTournamentScrollableDialog.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/teams/PlayerText.h"
#include "home/teams/badges/TeamBadgeView.h"

REGISTER_COMPONENT(TrophyTournamentParticipantEntry);

static constexpr float EmptyBadgeAlpha = 0.2f;

void TrophyTournamentParticipantEntry::Describe(Description<TrophyTournamentParticipantEntry>& d) {
    d.Base<RankingEntry>();
    FIELDS(RankMedals, RankText, NameText, TeamText, ScoreText, RewardSprite, RewardSprites, SecondaryReward,
           RewardInfoButton, TeamBadge, BackgroundSpriteRenderer, NumberBackgroundSpriteRenderer, GreenBackgroundSprite,
           GreenNumberSprite);
}

void TrophyTournamentParticipantEntry::Initialize(int rank, const TrophyTournamentParticipant& participant,
                                                  TrophyTournamentScrollableDialog& dialog) {
    SetNames(participant);
    SetRankVisual(rank);
    ScoreText->SetText(std::to_string(participant.Progress));
    // Expects a fresh row: the green sprites set here, and the moved name and faint badge from
    // SetNames, are not put back for another participant.
    if (participant.UserId == UserService::Instance().UserId()) {
        BackgroundSpriteRenderer->SetSprite(GreenBackgroundSprite);
        NumberBackgroundSpriteRenderer->SetSprite(GreenNumberSprite);
    }
    // The dialog is held by reference and has to outlive the row. The position is read at the
    // press, because the row may have been scrolled since.
    RewardInfoButton->AssignAction(
        [this, rank, &dialog] { dialog.ShowRewardInfo(rank, RewardSprite->Object()->Position()); });
}

void TrophyTournamentParticipantEntry::SetNames(const TrophyTournamentParticipant& participant) {
    const bool hasTeam = !participant.TeamName.empty();
    TextFitHelper::FitTextToWidth(*NameText, PlayerText::Name(participant.Nickname));
    TextFitHelper::FitTextToWidth(*TeamText, PlayerText::Name(participant.TeamName));
    // Without a team the badge gets -1 in place of an id.
    TeamBadge->SetBadge(hasTeam ? participant.TeamBadgeId : -1);
    if (hasTeam) return;
    // With no team name to share the row with, the name moves to local height 0 and the badge's
    // frame is dimmed.
    NameText->Object()->SetLocalY(0);
    TeamBadge->Frame->SetAlpha(EmptyBadgeAlpha);
}

void TrophyTournamentParticipantEntry::SetRankVisual(int rank) {
    const int medalCount = int(RankMedals.size());
    // With three medals, rank 2 shows the second medal and no number, while rank 5 shows its
    // number and no medal. Rank 0 shows neither.
    const bool hasMedal = rank >= 1 && rank <= medalCount;
    for (int i = 0; i < medalCount; ++i) RankMedals[size_t(i)]->SetActive(rank == i + 1);
    RankText->SetText(rank > medalCount ? std::to_string(rank) : "");
    RewardInfoButton->Object()->SetActive(hasMedal);
    // The index is bounded by the number of medals, so RewardSprites needs at least as many
    // entries as RankMedals.
    if (hasMedal) RewardSprite->SetSprite(RewardSprites[size_t(rank - 1)]);
    // Medal ranks have their own reward sprite, so this is left for the rewarded ranks below them.
    SecondaryReward->SetActive(!hasMedal && TrophyTournamentEventService::IsRewardedRank(rank));
}
