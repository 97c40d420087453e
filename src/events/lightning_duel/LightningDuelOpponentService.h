#pragma once

#include "app/scopes/ServiceScope.h"

struct LightningDuelMetaEntity;

/// The opponent of one duel: a recording of the score that another player gained in an hour.
struct LightningDuelOpponent {
    /// Reads the text of a duel's record. Returns nullopt if it is empty or damaged.
    static std::optional<LightningDuelOpponent> Read(const std::string& opponentData);
    int GetProgressAfter(int64_t seconds) const;

    int Id = 0, AvatarId = 0;
    std::string Nickname;
    std::vector<int> Intervals;   // seconds from one step to the next
    std::vector<int> Progresses;  // the score gained at each step
};

/// Replays the opponent's recording against the clock, in any scene.
class LightningDuelOpponentService final : public ApplicationScoped<LightningDuelOpponentService> {
public:
    /// Raised when `Progress` rises.
    Event<> OnProgressUpdated;

    /// Returns false, and has no opponent then, if the record holds no usable one.
    bool Initialize(const LightningDuelMetaEntity& meta);
    void Reset();
    void Destroy() override { _tick.End(); }

    const std::optional<LightningDuelOpponent>& CurrentOpponent() const { return _opponent; }
    std::string Nickname() const { return _opponent ? _opponent->Nickname : "Opponent"; }
    int AvatarId() const { return _opponent ? _opponent->AvatarId : 0; }
    /// The score of the last tick. It stands still while the device is offline.
    int Progress() const { return _progress; }
    int CalculateCurrentProgress() const;
    /// The seconds left of the duel; 0 without one.
    int64_t RemainingTime() const;

private:
    void Simulate();

    std::optional<LightningDuelOpponent> _opponent;
    int _startTime = 0, _finishTime = 0;
    int _progress = 0;
    Subscription _tick;
};
