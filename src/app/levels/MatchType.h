#pragma once

#include "engine/core/NamedEnum.h"

/// A cube's colour, which also decides what matches with what.
NAMED_ENUM(MatchType, None, Yellow, Red, Blue, Green, Purple, Orange, Special);

/// Flags for the kinds of moves that the board still has.
namespace MatchState {
enum : int { None = 0, CubeItemMatchExist = 1, SpecialItemExist = 2, SpecialItemComboExist = 4 };
}

/// How a special item came onto the board.
NAMED_ENUM(PopulateType, Match, PrelevelSelection, EGO, DirectorsFavor, RemainingMove);
