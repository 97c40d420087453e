#include "data/inventory/LifeService.h"

#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Format.h"
#include "engine/util/Numbers.h"

// An hour that the clock was set back by only delays the next life. A clock that was further ahead by mistake must not,
// as with tomorrow's date or AM for PM.
static constexpr int LongestClockDelay = 3600;

static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }

LifeService::LifeService() {
    ReadInventory();
    _onSecondPass = TimeService::Instance().OnSecondPass.Subscribe([this] { UpdateCurrentLife(); });
    _onUserChanged = DatabaseHelperService::Instance().OnUserChanged.Subscribe([this](UserChange) {
        _incomingUnlimitedLivesAmount = 0;
        ReadInventory();
    });
}

void LifeService::Destroy() {
    _onSecondPass.End();
    _onUserChanged.End();
}

void LifeService::ReadInventory() {
    const auto life = InventoryService::Instance().GetItemData(InventoryType::Life);
    const int before = std::exchange(_currentLifeAmount, life->Amount);
    SetCurrentLifeAmount(life->Amount);  // writes only what was out of range
    _currentLifeUnlimitedEndTime = life->EndTime;
    if (_currentLifeAmount != before) OnCurrentLifeChanged.Raise();
    UpdateCurrentLife();
}

void LifeService::SetCurrentLifeAmount(int amount) {
    amount = std::clamp(amount, 0, MaxLifeAmount);
    if (amount == _currentLifeAmount) return;
    InventoryService::Instance().SetItemAmount(InventoryType::Life, amount);
    _currentLifeAmount = amount;  // after it is stored
}

// ---- taking and giving ----

bool LifeService::TryUseLife() {
    if (_state == LifeState::Unlimited) {
        LogManager::LogInfo(LogTag::Life,
                            Format("Unlimited life active, current life amount: {0}, current remaining time: {1}",
                                   _currentLifeAmount, _remainingTimeText));
        return true;
    }
    if (_currentLifeAmount < 1) {
        LogManager::LogInfo(LogTag::Life, "Out of lives!");
        return false;
    }
    UseLife();
    return true;
}

void LifeService::UseLife() {
    // The clock starts with the first life that is missing; further ones don't restart it.
    if (_currentLifeAmount == MaxLifeAmount) {
        InventoryService::Instance().SetLastLifeUsedTime(Now());
        _nextRefillTime = Now() + DefaultRefillTime;
    }
    SetCurrentLifeAmount(_currentLifeAmount - 1);
    LogManager::LogInfo(LogTag::Life, Format("Used life. Current life amount: {0}.", _currentLifeAmount));
    OnCurrentLifeChanged.Raise();
}

void LifeService::AddLives(int amount) {
    SetCurrentLifeAmount(_currentLifeAmount + std::clamp(amount, -MaxLifeAmount, MaxLifeAmount));
    LogManager::LogInfo(LogTag::Life, Format("Added {0} {1}. Current life amount: {2}.", amount,
                                             amount == 1 ? "life" : "lives", _currentLifeAmount));
    OnCurrentLifeChanged.Raise();
}

void LifeService::AddUnlimitedLives(int durationInSeconds) {
    InventoryService& inventory = InventoryService::Instance();
    inventory.AddUnlimitedAmount(InventoryType::UnlimitedLife, durationInSeconds);
    _currentLifeUnlimitedEndTime = inventory.GetItemLongAmount(InventoryType::UnlimitedLife);
}

void LifeService::AddIncomingUnlimitedLives(int amount) {
    _incomingUnlimitedLivesAmount = std::max(0, _incomingUnlimitedLivesAmount + amount);
    UpdateCurrentLife();
}

// ---- the clock ----

void LifeService::UpdateCurrentLife() {
    if (_currentLifeAmount < MaxLifeAmount) {
        InventoryService& inventory = InventoryService::Instance();
        if (inventory.LastLifeUsedTime() > Now() + LongestClockDelay) inventory.SetLastLifeUsedTime(Now());
        _nextRefillTime = inventory.LastLifeUsedTime() + DefaultRefillTime;
        while (Now() >= _nextRefillTime) {
            LogManager::LogInfo(
                LogTag::Life,
                Format("Ready to restore life. Current Time: {0}, Target Refill Time: {1}", Now(), _nextRefillTime));
            // In one step, or a killed game would add the life again.
            inventory.ChangeTogether([&] {
                // Use the due time, so that the time since then counts towards the next life.
                inventory.SetLastLifeUsedTime(_nextRefillTime);
                AddLife();
                return true;
            });
            if (_currentLifeAmount == MaxLifeAmount) break;
            _nextRefillTime += DefaultRefillTime;
        }
    }
    UpdateCurrentLifeStates();
}

void LifeService::UpdateCurrentLifeStates() {
    const LifeState previous = _state;
    if (_currentLifeAmount == MaxLifeAmount) {
        _state = LifeState::Full;
        _remainingTimeText = FullText;
    } else {
        _state = LifeState::Filling;
        const int seconds = RemainingTimeToNextLifeInSeconds();
        _remainingTimeText =
            // Shows 0 in the second in which a life arrives.
            TimeUtils::ToMinutes(seconds == DefaultRefillTime ? 0 : seconds);
    }
    _visualState = _state;

    if (const int left = UnlimitedLivesRemainingTimeInSeconds(); left > 0) {
        _state = LifeState::Unlimited;
        _unlimitedTimeText = left < Constants::OneHourInSeconds ? TimeUtils::ToMinutes(left) : TimeUtils::ToHours(left);
        if (const int landed = left - _incomingUnlimitedLivesAmount; landed > 0) {
            _visualState = LifeState::Unlimited;
            _visualUnlimitedTimeText = landed < Constants::OneHourInSeconds ? TimeUtils::ToMinutes(landed)
                                                                            : TimeUtils::ToHoursForLifePanel(landed);
        }
    }
    if (previous != LifeState::Full || _state != LifeState::Full) OnRemainingTimeChanged.Raise();
}

int LifeService::RemainingTimeToNextLifeInSeconds() const { return int(_nextRefillTime - Now()); }

int LifeService::RemainingTimeToFullLifeInSeconds() const {
    if (_currentLifeAmount == MaxLifeAmount) return 0;
    return (MaxLifeAmount - _currentLifeAmount - 1) * DefaultRefillTime + RemainingTimeToNextLifeInSeconds();
}

int LifeService::UnlimitedLivesRemainingTimeInSeconds() const {
    return ClampToInt(_currentLifeUnlimitedEndTime - Now());
}
