/*
 * Records what happens while a level is played and passes it on as analytics events. The recording
 * methods note the number of moves made at that moment, in lists for special items, shuffles,
 * boosters and the plane machine. The sending methods report the level's start, its end and the
 * use of boosters. `Initialize` ties `OnSessionEnd` to the end of the scope, where leftover
 * boosters are reported and the level strategy is called if no level end has been sent.
 */
#include "analytics/LevelStatistics.h"

#include "analytics/FPSMeter.h"
#include "analytics/events/LevelEvents.h"
#include "analytics/hosted/AppsflyerHelper.h"
#include "board/Level.h"
#include "board/goals/LevelMoveService.h"
#include "board/goals/LevelScoreService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "data/inventory/InventoryType.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

static int MovesMade() { return LevelMoveService::Instance().MovesDone; }

std::string LevelStatistics::GetInventoryItemName(InventoryType inventoryType) {
    switch (inventoryType) {
        case InventoryType::Life: return "life";
        case InventoryType::Coin: return "coin";
        case InventoryType::Star: return "star";
        case InventoryType::Hammer: return "hammer";
        case InventoryType::AnvilAndGlove: return "wreckingball";
        case InventoryType::Dice: return "dice";
        case InventoryType::Rocket: return "rocket";
        case InventoryType::Bomb: return "bomb";
        case InventoryType::Plane: return "plane";
        default: break;
    }
    if (!InventoryTypeUtil::IsUnlimited(inventoryType)) return "unknown";
    // Asks again with the limited variant and appends the suffix, so an unlimited hammer becomes
    // "hammer_unlimited". The check above keeps other unlisted types from recursing.
    return GetInventoryItemName(InventoryTypeUtil::GetVariant(inventoryType, false)) + "_unlimited";
}

// The leading `::` below is needed because the member `FPSMeter` hides the component type of the
// same name.
LevelStatistics::LevelStatistics()
    : StartTime(float(Time::Real())),
      FPSMeter(Scope()->CreateSceneObject("FPSMeterObject")->AddComponent<::FPSMeter>()) {}

void LevelStatistics::Initialize(LevelStartReason levelStartReason) {
    _levelStartReason = levelStartReason;
    // The callback captures `this`, so the object must still exist when the scope is destroyed.
    Scope()->RegisterOnDestroy([this] { OnSessionEnd(); });
}

void LevelStatistics::OnSessionEnd() {
    // `PrelevelBoosterUsed` removes each booster that is placed, so those left here were never
    // used and are sent without a move.
    for (const InventoryType type : _unusedPrelevelBoosters) SendBoosterUse(GetInventoryItemName(type), false);
    if (!_isSent) LevelStrategyService::Instance().LevelStatisticOnDestroy(_isSent);
}

// ---- sending ----

void LevelStatistics::SendLevelStart() {
    TessarAnalytics::LevelStartData(EnumName(_levelStartReason));
    AppsflyerHelper::SendRetentionEvents();
}

void LevelStatistics::SendLevelEnd(LevelEndReason levelEndReason) {
    const bool isWon = levelEndReason == LevelEndReason::Win;
    // After a win `UsedMoves` is reported, which must hold its final value by now; any other
    // ending takes the current count.
    TessarAnalytics::LevelEndData(isWon ? UsedMoves : MovesMade(), _levelStartReason, levelEndReason,
                                  PlaneMachineGeneratorService::Instance().CurrentScore,
                                  LevelScoreService::Instance().CurrentScore);
    // A league's round on the same board has a negative number, and the other modes have none.
    if (LevelStrategyService::Instance().GetLevelNoForLevelEndAnalytics() == 25) AppsflyerHelper::SendD1Level25(isWon);
    // Set last, so that an exception on the way leaves it false and `OnSessionEnd` still calls the
    // strategy.
    _isSent = true;
}

void LevelStatistics::SendBoosterUse(const std::string& boosterName, bool sendMoves) {
    // Stays empty when no move is to be sent. With 20 moves in the level data, 23 made and extra
    // moves bought, the result is 20 - 23 = "-3"; without a purchase it is the plain count.
    std::optional<std::string> usedMove;
    // Bought moves are reported as negative numbers.
    if (sendMoves) usedMove = std::to_string(EgoUsed > 0 ? Level::Instance().Data->move() - MovesMade() : MovesMade());
    TessarAnalytics::BoosterUseData(std::move(usedMove), boosterName);
}

// ---- recording ----

void LevelStatistics::SpecialItemUsed(int itemType) { SpecialItems[itemType].push_back(MovesMade()); }
void LevelStatistics::ShufflePerformed() { ShuffleMoveIndexes.push_back(MovesMade()); }
void LevelStatistics::PlaneMachineCreated() { PmReached.push_back(MovesMade()); }

// The two lists run in parallel: entry i of one belongs to entry i of the other, so they must grow
// together.
void LevelStatistics::PlaneMachineUsed(PlaneMachineItemUseType type) {
    PmUsed.push_back(MovesMade());
    PmUseType.push_back(EnumName(type));
}

void LevelStatistics::InGameBoosterUsed(InventoryType boosterType) {
    // Filed under the limited variant, so limited and unlimited uses of a booster share one list.
    _usedBoosters[InventoryTypeUtil::GetVariant(boosterType, false)].push_back(MovesMade());
}

void LevelStatistics::PrelevelBoosterUsed(InventoryType boosterType) {
    // Looks for the exact type, limited or unlimited, and removes a single entry. A type that
    // isn't waiting is ignored, so a repeated call doesn't count a booster twice.
    const auto placed = std::ranges::find(_unusedPrelevelBoosters, boosterType);
    if (placed == _unusedPrelevelBoosters.end()) return;
    _unusedPrelevelBoosters.erase(placed);
    InGameBoosterUsed(boosterType);
}

const std::map<InventoryType, std::vector<int>>& LevelStatistics::GetUsedBoosters() {
    // Boosters that were chosen but not placed get an empty list. `try_emplace` leaves a list
    // alone that is already there, so recorded moves survive and repeated calls do no harm.
    for (const InventoryType type : _unusedPrelevelBoosters)
        _usedBoosters.try_emplace(InventoryTypeUtil::GetVariant(type, false));
    return _usedBoosters;
}
