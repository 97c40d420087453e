#pragma once

#include "home/pages/MainScenePage.h"

/// The best players and teams.
class LeaderboardPage final : public MainScenePage {
public:
    static void Describe(Description<LeaderboardPage>& d);

    /// Shows the loading view and requests the leaderboard again.
    void ReloadPage() {}
};
