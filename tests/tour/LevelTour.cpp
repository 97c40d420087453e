/*
 * Shows levels of the main game: their start, the boosters and their shop, the menus, and the ways
 * a level can end. OpenLevel comes first in nearly all tests, and shortcuts such as Win, Lose and
 * RunOutOfMoves then bring about the ending without playing it out. Several tests stop as soon as
 * their dialog is open, without a look of their own.
 */
#include "app/dialog/DialogService.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "items/ItemBase.h"
#include "level/dialogs/BuyBoosterDialog.h"
#include "level/dialogs/LevelWonDialog.h"
#include "level/dialogs/NoPossibleMovesDialog.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/dialogs/quit/LevelQuitDialog.h"
#include "level/extra_moves/EgoDialog.h"
#include "protocol/level/ItemData.pb.h"
#include "tour/Tour.h"

// These are level numbers, passed to OpenLevel as they stand, and not grades of difficulty.
static constexpr int HardLevel = 20, SuperHardLevel = 30;

TEST_F(Tour, Level_First) { OpenAsNewPlayer(); }

TEST_F(Tour, Level_PrelevelBoosters) { OpenLevel(HardLevel); }

TEST_F(Tour, Level_SelectedBooster) {
    OpenLevel(SuperHardLevel);
    PlayMove();
    engine->StepSeconds(2);
    Tap("Hammer");
    engine->StepSeconds(1);
    Look();
    Tap("Hammer");
}

TEST_F(Tour, Level_SettingsMenu) {
    OpenLevel(7);
    Tap("Settings/Button");
    engine->StepSeconds(1);
    Look();
    TapBackdrop();
}

TEST_F(Tour, Level_BuyBooster) {
    OpenLevel(33);
    OpenDialog<BuyBoosterDialog>(InventoryType::Hammer, nullptr);
}

TEST_F(Tour, Level_BuyBoosterWithTwoLines) {
    OpenLevel(33);
    OpenDialog<BuyBoosterDialog>(InventoryType::AnvilAndGlove, nullptr);
}

TEST_F(Tour, Level_BuyOtherBoosters) {
    OpenLevel(39);  // its board is so high that short phones enlarge the dialogs
    using enum InventoryType;
    // The first entry spells out std::pair to fix the element type, and the braces after it
    // convert to that type. Each dialog is closed before the next opens, so they do not pile up.
    for (const auto [type, name] :
         {std::pair{Dice, "dice"}, {Rocket, "rocket"}, {Bomb, "bomb"}, {Plane, "plane"}, {AnvilAndGlove, "ball"}}) {
        OpenDialog<BuyBoosterDialog>(type, nullptr);
        engine->StepSeconds(0.5f);
        Look(name);
        Tap("CloseButton");
    }
}

TEST_F(Tour, LevelEnd_Won) {
    OpenLevel(7);
    Win();
    engine->StepSeconds(1);
    Look("Celebration");
    // The celebration has to play out before this dialog opens, hence the explicit limit.
    WaitForDialog<LevelWonDialog>(60);
    engine->StepSeconds(4);
    Look("Dialog");
    Tap("ContinueButton");
    engine->StepSeconds(3);  // the rewards land at home
}

TEST_F(Tour, LevelEnd_FreeExtraMoves) {
    OpenLevel(7);
    RunOutOfMoves();
    WaitForDialog<EgoDialog>();
}

TEST_F(Tour, LevelEnd_PaidExtraMoves) {
    OpenLevel(HardLevel);
    RunOutOfMoves();
    WaitForDialog<EgoDialog>();
    Tap("BuyButton");
    engine->StepSeconds(3);
    // The bought moves are used up as well, which must bring the offer back a second time.
    RunOutOfMoves();
    WaitForDialog<EgoDialog>();
}

TEST_F(Tour, LevelEnd_ExtraMovesWithBoosters) {
    OpenLevel(33);
    // The loop buys five times in one level, so the coins are stocked up first. A purchase that
    // failed would leave no running level for the next pass. The order of the labels matters too,
    // since each belongs to one offer in the sequence.
    InventoryService::Instance().AddItemAmount(InventoryType::Coin, 10'000, {.forced = true});
    for (const char* const moment : {"none", "bomb", "plane", "two", "three"}) {
        RunOutOfMoves();
        WaitForDialog<EgoDialog>();
        engine->StepSeconds(1.2f);
        Look(moment);
        Tap("BuyButton");
        engine->StepSeconds(3);
    }
}

TEST_F(Tour, LevelEnd_Retry) {
    OpenLevel(7);
    Lose();
}

TEST_F(Tour, LevelEnd_RetryWithUnlimitedLives) {
    OpenLevel(SuperHardLevel);
    // This amount, 7200, lies above 3600, while the next test adds 1800 and stays below it.
    LifeService::Instance().AddUnlimitedLives(2 * 3600);
    Lose();
}

TEST_F(Tour, LevelEnd_RetryInTheLastHourOfUnlimitedLives) {
    OpenLevel(HardLevel);
    LifeService::Instance().AddUnlimitedLives(1800);
    Lose();
}

TEST_F(Tour, LevelEnd_Quit) {
    OpenLevel(7);
    engine->PressBack();
    WaitForDialog<LevelQuitDialog>();
}

TEST_F(Tour, LevelEnd_QuitHardLevel) {
    OpenLevel(HardLevel);
    engine->PressBack();
    WaitForDialog<LevelQuitDialog>();
}

TEST_F(Tour, LevelEnd_NoPossibleMoves) {
    OpenLevel(7);
    // The dialog is opened directly, so the board itself need not be out of moves.
    OpenDialog<NoPossibleMovesDialog>();
    engine->StepSeconds(1);
    Look();
    Tap("RestartButton");
}

TEST_F(Tour, Lives_OutOfLivesInLevel) {
    OpenLevel(7);
    // The condition does the work: each call spends a life, and the first refusal ends the loop.
    // The lives must be gone before the retry button is tapped, or the dialog awaited below would
    // not come.
    while (LifeService::Instance().TryUseLife()) {
    }
    Lose();
    Tap("RetryButton");
    WaitForDialog<OutOfLivesDialog>();
}

TEST_F(Tour, Level_SpecialItems) {
    OpenLevel(7);
    const Grid& grid = *Level::Instance().Grid;
    int x = 0;
    for (const int type :
         {ItemType::RocketItem, ItemType::BombItem, ItemType::MagnetItem, ItemType::PlaneMachineItem}) {
        // The four items stand two columns apart in alternating rows: x = 0, 1, 2, 3 gives columns
        // 1, 3, 5, 7, and with a height of 9 the rows 7, 6, 7, 6. The board must therefore be at
        // least eight cells wide.
        Cell& cell = *grid.Item(2 * x + 1, grid.Height - 2 - x % 2);
        Data::Level::ItemData record;
        record.set_itemtype(type);
        record.set_color(int(MatchType::Red));
        // The old item makes room before the new one is built in the same cell. The cell must hold
        // an item at this point, since the result is used unchecked.
        cell.LogicalItem()->Remove();
        ItemBuilder::Instance().CreateItemInCell(cell, record);
        ++x;
    }
}
