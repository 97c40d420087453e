#pragma once

#include "app/scopes/ServiceScope.h"

/// `None` is for displays that show no state at all.
enum class LifeState { Filling, Full, Unlimited, None };

/// The player's lives and their refill timer. It updates every second; lives that came due while the game was closed
/// are added in the first update. Rereads the inventory when the player changes or the server changes it.
class LifeService final : public ApplicationScoped<LifeService> {
public:
    static constexpr int MaxLifeAmount = 5;
    static constexpr int DefaultRefillTime = 1800;  // seconds
    static constexpr const char* FullText = "Full";

    LifeService();
    void Destroy() override;

    int CurrentLifeAmount() const { return _currentLifeAmount; }
    /// For starting a level. Costs nothing while lives are unlimited.
    bool TryUseLife();
    void AddLives(int amount);
    void AddLife() { AddLives(1); }
    void AddUnlimitedLives(int durationInSeconds);
    /// Adds seconds that are already owned but still flying to the panel. The panel subtracts them when they land.
    void AddIncomingUnlimitedLives(int amount);
    /// Call when the flights are cancelled.
    void ClearIncomingUnlimitedLives() { AddIncomingUnlimitedLives(-_incomingUnlimitedLivesAmount); }
    void UpdateCurrentLifeStates();
    /// Reloads the state from the inventory.
    void ReadInventory();

    int RefillTimeInSeconds() const { return DefaultRefillTime; }
    int RemainingTimeToNextLifeInSeconds() const;
    int RemainingTimeToFullLifeInSeconds() const;
    /// Below zero once they have ended.
    int UnlimitedLivesRemainingTimeInSeconds() const;
    int64_t CurrentLifeUnlimitedEndTime() const { return _currentLifeUnlimitedEndTime; }

    LifeState State() const { return _state; }
    /// The state that the panel shows, which excludes lives still in flight.
    LifeState VisualState() const { return _visualState; }
    const std::string& RemainingTimeText() const { return _remainingTimeText; }
    const std::string& UnlimitedTimeText() const { return _unlimitedTimeText; }
    const std::string& VisualUnlimitedTimeText() const { return _visualUnlimitedTimeText; }

    /// Raised every second, except while the lives are full.
    Event<> OnRemainingTimeChanged;
    Event<> OnCurrentLifeChanged;

private:
    void SetCurrentLifeAmount(int amount);
    void UseLife();
    void UpdateCurrentLife();

    int _currentLifeAmount = 0;
    int64_t _nextRefillTime = 0;  // only meaningful while lives are missing
    int _incomingUnlimitedLivesAmount = 0;
    int64_t _currentLifeUnlimitedEndTime = 0;
    LifeState _state = LifeState::Filling;
    LifeState _visualState = LifeState::Filling;
    std::string _remainingTimeText, _unlimitedTimeText, _visualUnlimitedTimeText;
    Subscription _onSecondPass, _onUserChanged;
};
