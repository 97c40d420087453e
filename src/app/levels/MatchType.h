#pragma once

#include "engine/core/Describe.h"

/// A cube's colour, which also decides what matches with what.
enum class MatchType { None, Yellow, Red, Blue, Green, Purple, Orange, Special };
DESCRIBE_ENUM(MatchType, None, Yellow, Red, Blue, Green, Purple, Orange, Special);

/// Flags for the kinds of moves that the board still has.
namespace MatchState {
enum : int { None = 0, CubeItemMatchExist = 1, SpecialItemExist = 2, SpecialItemComboExist = 4 };
}

/// How a special item came onto the board.
enum class PopulateType { Match, PrelevelSelection, EGO, DirectorsFavor, RemainingMove };
DESCRIBE_ENUM(PopulateType, Match, PrelevelSelection, EGO, DirectorsFavor, RemainingMove);
