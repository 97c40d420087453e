#pragma once

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"

class MatchGroup;

/// The category of a hit.
NAMED_ENUM(ExecuteClass, Automated, Match, Booster, User);

/// What caused a hit.
NAMED_ENUM(ExecuteType,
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
);

/// One wave of hits: created once and delivered to every item that it reaches. An item takes each wave at most once.
struct ExecuteBy {
    /// Takes the next wave id of the level session.
    ExecuteBy(::ExecuteType executeType, ::ExecuteClass executeClass,
              std::shared_ptr<::MatchGroup> matchGroup = nullptr);

    /// True if the hit breaks an obstacle of that colour: special items, boosters and adjacent matches of that colour
    /// do.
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
