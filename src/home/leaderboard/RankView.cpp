/*
 * Picks medal or number by comparing the rank with the count of medals: rank 2 lights
 * RankMedals[1] alone.
 */
#include "home/leaderboard/RankView.h"

REGISTER_COMPONENT(RankView);

void RankView::Describe(Description<RankView>& d) { FIELDS(RankMedals, RankText); }

void RankView::SetRank(int rank) {
    for (size_t i = 0; i < RankMedals.size(); ++i) RankMedals[i]->SetActive(int(i) + 1 == rank);
    RankText->Object()->SetActive(rank > int(RankMedals.size()));
    RankText->SetText(std::to_string(rank));
}
