#pragma once

#include "engine/core/Describe.h"

/// Stored and sent as numbers; reported by name.
NAMED_ENUM(TeamQuestQuestType,
    None, ShootTheMovie, Help, Task, BlueCube, RedCube, GreenCube, Bomb, Rocket, Magnet, Plane, BombRocket, BombBomb, MagnetRocket, MagnetBomb, MagnetMagnet, PlaneRocket, PlaneBomb, PlaneMagnet, PartyLevel, HardLevel, ConsecutiveWin, RemainingMoves, Star, Balloon, Bird, DuckRace,
);

enum class TeamQuestQuestState { Available, Reserved, Done };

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
