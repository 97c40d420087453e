#pragma once

#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"
#include "data/rewards/RewardData.h"

/// One of nine hidden rewards, once a day. The server says when; the claim is granted at once and reported until the
/// server has answered, also after a restart.
class DailyBonusService final : public ApplicationScoped<DailyBonusService> {
public:
    static constexpr int MinLevel = 17;

    bool IsLevelAvailable() const;
    /// Returns true while a claim has not reached the server.
    bool IsDailyBonusWaitingForClaim() const;
    bool IsDailyBonusAvailable() const;
    /// Returns the nine rewards in a new random order.
    RewardList GetDailyBonusRewards() const;

    /// Grants the reward and marks the claim as waiting, in one transaction. The top bar holds the reward back until
    /// its view lands.
    void ClaimDailyBonus(const std::shared_ptr<RewardData>& reward);
    /// Returns the seconds since the claim.
    int64_t GetClaimDuration() const;
    /// Reports a claim that the server doesn't know yet.
    void TryAddDailyClaimCommand(CommandList& commands) const;

    /// Takes the server's answer to a reported claim.
    void UpdateDailyBonusStatus(bool isAvailable);
    /// Takes the server's answer to a ping. It is ignored while a claim waits.
    void InformDailyBonusAvailability(bool isAvailable);

private:
    static void SetDailyWaitingClaimStatus(bool isSynced);
    static void UpdateDailyBonusIcon();

    bool _isAvailable = false;  // the server's last answer in this run
};
