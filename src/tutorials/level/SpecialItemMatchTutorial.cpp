/*
 * Runs a lesson in two steps from a Script of cells and texts. The constructor shows the first
 * text, HighlightArea marks the cells, and its callback starts PlayStep2, which waits for the
 * move, changes the text and lets a tap on the new item end the tutorial. The last two scripts are
 * copied from earlier ones while the program starts, so they must stay below them.
 */
#include "tutorials/level/SpecialItemMatchTutorial.h"

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"

using Script = SpecialItemMatchTutorial::Script;

// The hand goes to the first cell, so the list must not be empty, and it is read before the move
// takes the list away.
static Script OnOtherCells(Script script, LevelTutorial::Cells cells) {
    script.handCell = cells.front();
    script.cells = std::move(cells);
    return script;
}

const Script SpecialItemMatchTutorial::RocketBlueMatchTutorial{
    .name = "Rocket Tutorial",
    .itemType = ItemType::RocketItem,
    .cells = Block({2, 3}, {2, 7}),
    .handCell = {2, 3},
    .step1Text = "Match a group of 5 or 6 cubes to create a ROCKET!",
    .step2Text = "Great! Now tap the ROCKET to see what it does!",
};
// A T is no single block, so its cells are written out: five in a line from {3, 2} to {7, 2} and
// two beside its middle, where the hand points. That makes seven, the least that the text asks
// for.
const Script SpecialItemMatchTutorial::BlueMatchBombMatchTutorial{
    .name = "Bomb Tutorial",
    .itemType = ItemType::BombItem,
    .cells = {{3, 2}, {4, 2}, {5, 2}, {5, 3}, {5, 4}, {6, 2}, {7, 2}},
    .handCell = {5, 2},
    .step1Text = "Match a group of 7 or 8 cubes to create a BOMB!",
    .step2Text = "Fantastic! Now tap the BOMB to see what it does!",
};
const Script SpecialItemMatchTutorial::MagnetSquareMatchTutorial{
    .name = "Magnet Tutorial",
    .itemType = ItemType::MagnetItem,
    .cells = Block({3, 3}, {5, 5}),
    .handCell = {4, 4},
    .step1Text = "Match 9 or more \nsame colored cubes\nto create a MAGNET!",
    .step2Text = "Cool! Now tap the MAGNET to see what it does!",
};
const Script SpecialItemMatchTutorial::RocketYellowMatchTutorial =
    OnOtherCells(RocketBlueMatchTutorial, Block({2, 5}, {2, 9}));
const Script SpecialItemMatchTutorial::YellowMatchBombMatchTutorial =
    OnOtherCells(BlueMatchBombMatchTutorial, Block({5, 2}, {6, 5}));

SpecialItemMatchTutorial::SpecialItemMatchTutorial(DefaultTutorialDialog& dialog, Script script)
    : GameTutorial(dialog, TutorialSizeState::NormalSpeech), _script(std::move(script)) {
    dialog.SetTutorialText(_script.step1Text);
}

void SpecialItemMatchTutorial::HighlightArea() {
    HighlightCells(_script.cells, [this] { Run(PlayStep2()); });
    ShowHandOn(_script.handCell);
}

Routine SpecialItemMatchTutorial::PlayStep2() {
    co_await WatchMoveAndSay(_script.step2Text);
    // Looked up after the wait, because the item doesn't exist until the match has been made.
    const GridPoint cell = GetStep2TargetCell();
    ShowHandOn(cell);
    // The fallback cell may be empty. The hand and the touches work without an item, so the
    // tutorial can still be ended.
    if (ItemBase* const item = ItemAt(cell)) LiftItem(*item);
    PassTouches(cell, [this] { End(); });
}

GridPoint SpecialItemMatchTutorial::GetStep2TargetCell() const {
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (cell->LogicalItem() && cell->LogicalItem()->ItemType == _script.itemType) return cell->Coordinate;
    return {4, 4};
}
