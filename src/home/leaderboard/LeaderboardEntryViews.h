#pragma once

#include "app/ui/scroll/PoolableScrollEntryData.h"
#include "app/ui/scroll/PoolableScrollEntryView.h"
#include "protocol/core/teamMetaData.pb.h"
#include "protocol/core/userDetailMetaData.pb.h"

class ActionButton;
class RankView;
class TeamBadgeView;

template <class Message> struct LeaderboardEntryData final : PoolableScrollEntryData {
    LeaderboardEntryData(int rank, Message item) : Rank(rank), Item(std::move(item)) {}

    int Rank;  // from 1
    Message Item;
};
using UserLeaderboardEntryData = LeaderboardEntryData<Tessar::Protobuf::Messages::UserDetailMetaData>;
using TeamLeaderboardEntryData = LeaderboardEntryData<Tessar::Protobuf::Messages::TeamMetaData>;

/// What all rows have: a rank, and a team that a tap offers to open.
class LeaderboardEntryViewBase : public PoolableScrollEntryViewBase {
public:
    static void Describe(Description<LeaderboardEntryViewBase>& d);

    Ref<RankView> Rank;
    Ref<TeamBadgeView> TeamBadge;
    Ref<Text> TeamNameText;
    Ref<::ActionButton> ActionButton;

protected:
    /// The team's id is 0 for a player without one.
    void SetRankAndTeam(int rank, const Tessar::Protobuf::Messages::TeamMetaData& team);
};

class IndividualLeaderboardEntryViewBase : public LeaderboardEntryViewBase {
public:
    static void Describe(Description<IndividualLeaderboardEntryViewBase>& d);

    Ref<Text> NicknameText;

    virtual void Initialize(const std::shared_ptr<UserLeaderboardEntryData>& data);
};

class UserLeaderboardEntryView final : public IndividualLeaderboardEntryViewBase {
public:
    static void Describe(Description<UserLeaderboardEntryView>& d);

    Ref<SceneObject> TrophyContainer;
    Ref<Text> CLProgressText, LevelText;

    void Initialize(const std::shared_ptr<UserLeaderboardEntryData>& data) override;
};

class AchievementLeaderboardEntryView final : public IndividualLeaderboardEntryViewBase {
public:
    static void Describe(Description<AchievementLeaderboardEntryView>& d);

    Ref<Text> AchievementText;

    void Initialize(const std::shared_ptr<UserLeaderboardEntryData>& data) override;
};

class TeamLeaderboardEntryView final : public LeaderboardEntryViewBase {
public:
    static void Describe(Description<TeamLeaderboardEntryView>& d);

    Ref<Text> MembersText, ScoreText;

    void Initialize(const std::shared_ptr<TeamLeaderboardEntryData>& data);
};
