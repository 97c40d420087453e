/*
 * Decides what happens when a level runs out of moves, and carries out the purchase. ShowEgoDialog
 * starts a delayed task that opens a dialog fitting the level type or loses the level. In a main
 * level that dialog calls TryBuyEgo, and its closing callback either releases the main-loop lock
 * or loses the level.
 */
#include "level/extra_moves/EgoService.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "items/ItemType.h"
#include "items/character/CharacterAnimationService.h"
#include "level/extra_moves/EgoDialog.h"
#include "level/parties/coin/CoinPartyRiskDialog.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/strategies/LevelStrategyService.h"

static constexpr const char* UsedFreeEgo = "user_used_free_ego";

static std::span<const EgoData> Steps() {
    // Indexed by `_egoIndex`, cheapest first; each entry holds price, moves and boosters.
    static const std::vector<EgoData> steps = {
        {900, 5, {}},
        {1200, 5, {ItemType::BombItem}},
        {2000, 5, {ItemType::PlaneMachineItem}},
        {2800, 5, {ItemType::PlaneMachineItem, ItemType::BombItem}},
        {3300, 5, {ItemType::PlaneMachineItem, ItemType::BombItem, ItemType::RocketItem}},
    };
    return steps;
}

const EgoData& EgoService::CurrentEgoData() const { return Steps()[size_t(_egoIndex)]; }

bool EgoService::CanUseFreeEgo() const {
    // Level 30 still qualifies. The key is stored with the user's properties, not in this service,
    // so the free offer does not come back with a new attempt.
    return InventoryService::Instance().CurrentLevel() <= LastFreeEgoLevel &&
           !UserPropertiesDao::Instance().HasKey(UsedFreeEgo);
}

bool EgoService::TryBuyEgo() {
    // Read once up front, because storing the key inside `buy` turns the answer to false.
    const bool isFree = CanUseFreeEgo();
    const EgoData& data = CurrentEgoData();
    const auto buy = [&] {
        // A failed payment leaves before anything is stored or given.
        if (!isFree && !InventoryService::Instance().TrySpendItemAmount(InventoryType::Coin, data.Price)) return false;
        // Like the price, this is stored before anything is given.
        if (isFree) UserPropertiesDao::Instance().SetKey(UsedFreeEgo, "1");

        CharacterAnimationService::Instance().OnEgoPurchase();
        LevelMoveService::Instance().AddEgoMoves(data.ExtraMoveCount);
        SpecialItemBoosterService::Instance().PopulateEgoBoosters(data.PrelevelBoosters);
        LevelStatistics::Instance().OnEgoUsed();
        return true;
    };
    if (!InventoryChangedData::ChangeAndReport(InventoryChangedData::EgoPurchase,
                                               LevelStatistics::GetInventoryItemName(InventoryType::Coin),
                                               isFree ? "-free-ego" : std::to_string(-data.Price), buy))
        return false;
    if (!isFree) {
        // Moves on only after a paid purchase: 900 is followed by 1200, and the last step, 3300,
        // repeats. A free one leaves the index where it is, so the price does not rise after it.
        _egoIndex = std::min(_egoIndex + 1, int(Steps().size()) - 1);
        ++_usedEgoCount;
    }
    return true;
}

// ---- the offer ----

void EgoService::ShowEgoDialog() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LevelNoMoves;
    Scope()->CreateTask(WaitAndShowEgoDialog);
}

static void LoseLevel() { Level::Instance().GameManager->LoseLevel(); }

/// Returns false if there is no offer to show.
static bool ShowMoveOffer() {
    // Remembers the attempt in which the offer was opened. If the dialog closes after that attempt
    // has ended, the callback must neither release the lock of a new one nor lose its level.
    const auto onClosed = [session = ScopeManager::GetScopeId(ServiceScopeEnum::LevelSessionScope)](bool isBought) {
        if (ScopeManager::GetScopeId(ServiceScopeEnum::LevelSessionScope) != session)
            return;  // the attempt has ended, and its lock with it
        if (isBought)
            StateService::Instance().MainLoopLock.Decrease();
        else
            LoseLevel();
    };
    return DialogService::Instance().OpenDialog<EgoDialog>(LevelStrategyService::Instance().GetEgoDialogPath(),
                                                           onClosed);
}

static bool ShowCoinRisk() {
    // The condition is tested first, so the dialog opens only when it holds.
    return LevelCoinPartyService::Instance().IsRiskConditionMet() && OpenDialog<CoinPartyRiskDialog>();
}

Routine EgoService::WaitAndShowEgoDialog() {
    co_await Seconds(EgoPopupDisplayDelay);
    const int levelType = LevelDataService::Instance().LevelType;
    // The coins of the last move count only when they have landed.
    if (levelType == LevelType::Coin)
        co_await While(
            [] { return GoalTypeCountService::Instance().GetIncomingGoalTypeAmount(GoalType::CoinGoal) > 0; });
    // Other level types, and coin levels where no risk dialog opens, come out false and lose right
    // away.
    const bool isShown =
        levelType == LevelType::Main ? ShowMoveOffer() : levelType == LevelType::Coin && ShowCoinRisk();
    if (isShown)
        LevelStatistics::Instance().OnEgoShown();
    else
        LoseLevel();
}
