#include "board/boosters/DiceBooster.h"

#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Cell.h"
#include "board/match/ShuffleManager.h"
#include "device/AudioService.h"
#include "items/ItemBase.h"

REGISTER_COMPONENT(DiceBooster);

static constexpr float LockDuration = 0.95f;

bool DiceBooster::DoesWorkOnTargetCell(const Cell& cell) const {
    const ItemBase* const item = cell.LogicalItem();
    return item && item->CanBeUsedDiceBooster() && ShuffleManager::CanShuffle();
}

void DiceBooster::SetBoosterLock(bool state) {
    Hold(_shuffleAnimationHold, state, &StateService::ShuffleAnimationActiveLock);
}

Routine DiceBooster::BoosterRoutine(Cell*) {
    SetAllLocks(true);
    AudioService::Instance().Play(AudioTag::Gameplay_Booster_Dice);
    if (Level::Instance().GameManager->TryShuffle(true)) {
        LogManager::LogInfo(LogTag::Booster, "Dice booster used.");
        co_await Seconds(LockDuration);
    } else {
        LogManager::LogInfo(LogTag::Booster, "Tried to use dice booster but there are no possible shuffles!");
    }
    SetAllLocks(false);
}
