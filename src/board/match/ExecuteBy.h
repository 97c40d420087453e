#pragma once

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"

class MatchGroup;

/// The role of a hit.
enum class ExecuteClass { Automated, Match, Booster, User };
DESCRIBE_ENUM(ExecuteClass, Automated, Match, Booster, User);

/// What hit.
enum class ExecuteType {
    Unknown,
    Self,
    Touch,
    Forced,
    MatchYellow,
    MatchRed,
    MatchBlue,
    MatchGreen,
    MatchPurple,
    MatchOrange,
    Rocket,
    Bomb,
    Magnet,
    Plane,
    DoubleRocket,
    BombRocket,
    DoubleBomb,
    MagnetRocket,
    MagnetBomb,
    DoubleMagnet,
    PlaneRocket,
    PlaneBomb,
    PlaneMagnet,
    DoublePlane,
    BottomTouch,
    ComboLaunch,
    MagnetTrigger,
    PlaneMachineTrigger,
    HammerBooster,
    AnvilAndGloveBooster,
    Collect,
    Glove,
};
DESCRIBE_ENUM(ExecuteType, Unknown, Self, Touch, Forced, MatchYellow, MatchRed, MatchBlue, MatchGreen, MatchPurple,
              MatchOrange, Rocket, Bomb, Magnet, Plane, DoubleRocket, BombRocket, DoubleBomb, MagnetRocket, MagnetBomb,
              DoubleMagnet, PlaneRocket, PlaneBomb, PlaneMagnet, DoublePlane, BottomTouch, ComboLaunch, MagnetTrigger,
              PlaneMachineTrigger, HammerBooster, AnvilAndGloveBooster, Collect, Glove);

/// One wave of hits: made once, delivered to every item the wave reaches. An item takes each wave at most once.
struct ExecuteBy {
    /// Takes the next wave id of the level session.
    ExecuteBy(::ExecuteType executeType, ::ExecuteClass executeClass,
              std::shared_ptr<::MatchGroup> matchGroup = nullptr);

    /// What obstacles of one colour answer to: special items, boosters, and matches of that colour beside them.
    bool BreaksColor(MatchType color) const;

    ::ExecuteClass ExecuteClass;
    ::ExecuteType ExecuteType;
    std::shared_ptr<::MatchGroup> MatchGroup;  // set for the neighbour hits of cube and magnet groups
    int ExecuteId;
};

/// Hands out wave ids, from 1 in every attempt.
class ExecutionService final : public LevelSessionScoped<ExecutionService> {
public:
    int GetNextId() { return ++_id; }
    static ExecuteType GetMatchExecuteType(MatchType matchType);
    static ExecuteType GetMagnetExecuteType(int comboType);
    static bool IsMagnetRelated(ExecuteType executeType);

private:
    int _id = 0;
};
