#include "home/pages/LeaderboardPage.h"

#include "app/NotBuiltYet.h"

REGISTER_COMPONENT(LeaderboardPage);

void LeaderboardPage::Describe(Description<LeaderboardPage>& d) {
    NOT_BUILT_YET("leaderboards");
    d.Base<MainScenePage>();
}
