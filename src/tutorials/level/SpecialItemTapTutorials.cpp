/*
 * Two lessons that look for their special items on the board instead of relying on fixed cells.
 * Both are marked as shown in Begin, before their delay, so leaving the level during it doesn't
 * bring them back. HighlightArea then lifts what was found and lets a tap on it call End.
 */
#include "tutorials/level/SpecialItemTapTutorials.h"

#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/ItemType.h"
#include "items/specials/SpecialItem.h"
#include "tutorials/GameTutorialService.h"

// ---- combo ----

SpecialComboTutorial::SpecialComboTutorial(DefaultTutorialDialog& dialog)
    : GameTutorial(dialog, TutorialSizeState::NormalSpeech) {
    dialog.SetTutorialText("Tap connected power-ups to make a powerful explosion!");
    dialog.SetTutorialTextFontSize(4.4f);
    dialog.SetTutorialTextYPosition(0.035f);
}

void SpecialComboTutorial::Begin() {
    MarkShown(GameTutorialService::DidShowComboTutorialKey);
    Run(WaitAndStartTutorial(1));
}

// Collects the special items that carry a hint. An empty cell is passed over, since a dynamic_cast
// of null gives null. FitsLevel uses the same search, so a board without a hinted pair is turned
// down.
LevelTutorial::Cells SpecialComboTutorial::FindComboCells() {
    Cells cells;
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (const auto* const item = dynamic_cast<const SpecialItem*>(cell->LogicalItem()); item && item->IsHinted)
            cells.push_back(cell->Coordinate);
    return cells;
}

void SpecialComboTutorial::HighlightArea() {
    // Searches again instead of keeping the result of FitsLevel, as the board may have changed
    // during the delay. A tap on any of these cells ends the tutorial.
    for (const GridPoint cell : FindComboCells()) {
        LiftItem(*ItemAt(cell));
        PassTouches(cell, [this] { End(); });
    }
}

// ---- one special item ----

SpecialItemTriggerTutorial::SpecialItemTriggerTutorial(DefaultTutorialDialog& dialog)
    : GameTutorial(dialog, TutorialSizeState::LongSpeech) {
    dialog.SetTutorialText("Great! Now tap the power-up to see what it does!");
}

void SpecialItemTriggerTutorial::Begin() {
    MarkShown(GameTutorialService::DidShowSpecialItemTutorialKey);
    Run(WaitAndStartTutorial(0.85f));
}

// Picks the target before the base class shows anything, because HighlightArea dereferences the
// item on _targetCell. The first fitting cell in grid order wins.
void SpecialItemTriggerTutorial::Show() {
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells) {
        const ItemBase* const item = cell->LogicalItem();
        if (!item || !ItemTypeExtensions::IsSpecialItem(item->ItemType) || item->ItemType == ItemType::PlaneMachineItem)
            continue;
        _targetCell = cell->Coordinate;
        return GameTutorial::Show();
    }
    LogManager::LogError(LogTag::Tutorial, "Could not found cell with special item, skipping tutorial!");
    // Without a target the base Show is skipped, and End closes the tutorial instead of leaving it
    // pending.
    End();
}

void SpecialItemTriggerTutorial::HighlightArea() {
    LiftItem(*ItemAt(_targetCell));
    ShowHandOn(_targetCell);
    PassTouches(_targetCell, [this] { End(); });
}
