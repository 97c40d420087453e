#pragma once

#include "home/pages/StateViews.h"
#include "protocol/Messages.h"

class LeaderboardPage;
class PoolableScrollContent;

/// One ranking as a pooled list. It is rebuilt whenever `LeaderboardService` has data, also while it is hidden.
class LeaderboardBaseView : public InnerView {
public:
    static void Describe(Description<LeaderboardBaseView>& d);

    Ref<class VerticalScrollableArea> VerticalScrollableArea;
    Ref<PoolableScrollContent> ScrollContent;

    void Initialize() override;

protected:
    virtual void RegisterLeaderboardDataUpdate() = 0;
    /// Replaces the rows with those that `addRows` adds.
    void UpdateLeaderboardList(const std::function<void()>& addRows);
    void ShowInternal(bool show) override;
    LeaderboardPage& Page() const;
};

class UsersGlobalLeaderboardView final : public LeaderboardBaseView {
public:
    static void Describe(Description<UsersGlobalLeaderboardView>& d) { d.Base<LeaderboardBaseView>(); }
    /// Moves the player into the ranking, or up in it, if they have passed its last entry since it was made.
    static void TryUpdateUserState(Tessar::Protobuf::Messages::UsersDetailMetaData& ranking);

private:
    void RegisterLeaderboardDataUpdate() override;
};

class TeamsGlobalLeaderboardView final : public LeaderboardBaseView {
public:
    static void Describe(Description<TeamsGlobalLeaderboardView>& d) { d.Base<LeaderboardBaseView>(); }

private:
    void RegisterLeaderboardDataUpdate() override;
};

class AchievementsGlobalLeaderboardView final : public LeaderboardBaseView {
public:
    static void Describe(Description<AchievementsGlobalLeaderboardView>& d) { d.Base<LeaderboardBaseView>(); }

private:
    void RegisterLeaderboardDataUpdate() override;
};

class NoConnectionLeaderboardView final : public NetworkCheckView {
public:
    static void Describe(Description<NoConnectionLeaderboardView>& d) { d.Base<NetworkCheckView>(); }
    NoConnectionLeaderboardView()
        : NetworkCheckView(LogTag::Leaderboard, "Sent GetLeaderboardCommand after focus out & in.") {}

private:
    void Reload() override;
};
