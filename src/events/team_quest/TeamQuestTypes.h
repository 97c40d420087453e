#pragma once

#include "engine/core/Describe.h"

/// Stored and sent as numbers; reported by name.
NAMED_ENUM(TeamQuestQuestType,
    None, ShootTheMovie, Help, Task, BlueCube, RedCube, GreenCube, Bomb, Rocket, Magnet, Plane, BombRocket, BombBomb, MagnetRocket, MagnetBomb, MagnetMagnet, PlaneRocket, PlaneBomb, PlaneMagnet, PartyLevel, HardLevel, ConsecutiveWin, RemainingMoves, Star, Balloon, Bird, DuckRace,
);

class QuestTypeExtension {
public:
    /// False for `None`, and for the kinds of a later server.
    static bool IsKnown(TeamQuestQuestType type) {
        return type > TeamQuestQuestType::None && type <= TeamQuestQuestType::DuckRace;
    }
    /// "{}" stands for the target. Empty for an unknown kind.
    static std::string GetQuestDescription(TeamQuestQuestType type);
};

enum class TeamQuestQuestState { Available, Reserved, Done };

NAMED_ENUM(TeamQuestServiceState, NotAvailable, RequirementsNotMet, Playing, WaitingForClaim);

/// The status of every team-quest reply. `NoAnswer` stands for a request that failed before there was one.
NAMED_ENUM(TeamQuestCommandStatus,
    NoAnswer = -1, Success = 0, Throttle, Error, AlreadySame, UserNotEligible, TeamNotEligible, OperationNotEligible, Restrained, Retry,
);

/// What the server did with the player's quest.
NAMED_ENUM(TeamQuestOperationType, None = -1, Reserve = 0, Cancel = 1, Switch = 2, Claim = 3);

/// One kind of quest that an event offers.
struct TeamQuestQuestData {
    int QuestType = 0;  // a `TeamQuestQuestType`
    int Target = 0;
    int Coin = 0;
};

/// One of the team's slots for a kind of quest.
struct TeamQuestQuestModel {
    TeamQuestQuestType QuestType = TeamQuestQuestType::None;
    int64_t UserId = 0;  // 0 for a free slot
    TeamQuestQuestState QuestState = TeamQuestQuestState::Available;
};

/// The held quest at some moment, for analytics.
struct TeamQuestProgressData {
    TeamQuestQuestType Type = TeamQuestQuestType::None;
    int Progress = 0;
};
