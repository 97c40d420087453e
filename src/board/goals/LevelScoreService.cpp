/*
 * Works out the coins for a win from the level's difficulty, the moves left and the special items
 * on the board or on their way. Each calculation starts afresh, so repeating it doesn't add up. A
 * base of 20 with 5 moves, 2 special items and an upcoming plane gives 28.
 */
#include "board/goals/LevelScoreService.h"

#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "engine/util/Format.h"
#include "items/ItemBase.h"

int LevelScoreService::BaseCoinReward() {
    const auto& rewards = CoinAbTestService::Instance().RewardController();
    switch (LevelDataService::Instance().LevelDifficulty) {
        case LevelDifficulty::SuperHard: return rewards.BaseCoinRewardForSuperHardLevel();
        case LevelDifficulty::Hard: return rewards.BaseCoinRewardForHardLevel();
        default: return rewards.BaseCoinRewardForNormalLevel();
    }
}

int LevelScoreService::GetCoinRewardForSpecialItem(int itemType) {
    return ItemTypeExtensions::IsSpecialItem(itemType) ? 1 : 0;
}

void LevelScoreService::CalculateCoinReward() {
    // The moves left can be negative where the strategy doesn't check them, and must not reduce
    // the base reward.
    CoinReward = BaseCoinReward() + std::max(LevelMoveService::Instance().MovesLeft(), 0);
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells) {
        // Tested before the item, so a reserved cell adds exactly one coin whatever it holds.
        if (cell->Reserved)
            ++CoinReward;  // the last move's cubes are still merging into a special item
        else if (const ItemBase* const item = cell->LogicalItem())
            CoinReward += GetCoinRewardForSpecialItem(item->ItemType);
    }
    if (PlaneMachineGeneratorService::Instance().IsThereAnyUpcomingPlane()) ++CoinReward;
    LogManager::LogInfo(LogTag::Level, Format("Coin reward for level calculated as: {0}", CoinReward));
}
