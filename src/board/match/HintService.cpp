/*
 * Stores the result of each board scan as the match state while hints are on, and blanks the hints
 * when they are turned off.
 */
#include "board/match/HintService.h"

#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchService.h"
#include "items/ItemBase.h"

void HintService::Update() {
    if (_enabled) StateService::Instance().MatchState = MatchService::Instance().UpdateMatchHintsAndMatchState();
}

void HintService::DisableHints(bool includeSpecialItems) {
    // Cleared first, so that Update can't bring the hints back.
    _enabled = false;
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells) {
        ItemBase* const item = cell->LogicalItem();
        if (!item || item->MatchType == MatchType::None) continue;
        if (includeSpecialItems || !ItemTypeExtensions::IsSpecialItem(item->ItemType)) item->UpdateHint(0);
    }
}
