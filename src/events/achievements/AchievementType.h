/*
 * Gives each achievement its number, and lists them all for loops. Append new ones at the end, so
 * that stored numbers keep their meaning.
 */
#pragma once

#include "engine/core/Describe.h"

/// Stored and sent as numbers; reported by name.
NAMED_ENUM(AchievementType,
    UltimateChampion = 1,
    CompleteXRounds,
    PersonalRecord,
    FirstXRounds,
    TrophyFirstHour,
    ConsecutiveXRounds,
    TopThreeRanking,
    PopXBalloons,
    LeaveXMoves,
);

// AchievementService creates processors from this list. For a type left out of it,
// GetAchievementProcessor throws.
inline constexpr AchievementType AllAchievementTypes[] = {
    AchievementType::UltimateChampion, AchievementType::CompleteXRounds, AchievementType::PersonalRecord,
    AchievementType::FirstXRounds,     AchievementType::TrophyFirstHour, AchievementType::ConsecutiveXRounds,
    AchievementType::TopThreeRanking,  AchievementType::PopXBalloons,    AchievementType::LeaveXMoves};
