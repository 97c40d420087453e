#pragma once

#include "app/scopes/ServiceScope.h"

class Cell;
class CubeMatchGroup;
class DoubleMagnetComboItem;
class ItemBase;
class MagnetItem;

/// What happens on the board, for events, parties, tutorials and statistics.
class LevelActionService final : public LevelSessionScoped<LevelActionService> {
public:
    Event<> OnLevelWinSequenceStarted;
    Event<ItemBase&> OnBeforeItemRemoved;
    Event<ItemBase&> OnAfterItemRemoved;
    Event<ItemBase&, int> OnItemReplaced;  // the removed item, the new item's type
    Event<CubeMatchGroup&, Cell&> OnBeforeCubeMatchExecuted;
    Event<CubeMatchGroup&, Cell&> OnAfterCubeMatchExecuted;
    Event<MagnetItem&> OnMagnetItemExecuted;
    Event<MagnetItem&> OnMagnetTrailStarted;
    Event<DoubleMagnetComboItem&> OnDoubleMagnetExecuted;
    Event<int> OnAfterComboMatchExecuted;  // the combo's item type
    Event<int> OnStarClaimed;
    Event<> OnMissileHit;
};
