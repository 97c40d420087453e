#pragma once

#include "data/rewards/RewardData.h"
#include "parties/BasePlayablePartyService.h"

/// "Party Hard": one hard level, which may be tried any number of times and won once.
class PuzzleParty final : public PartyBase {
public:
    using PartyBase::PartyBase;

    /// The number of attempts started, or `PuzzleService::ClaimedState`.
    int State() const;
    bool IsCompleted() const;
    bool IsAvailable() const override { return !IsCompleted(); }
    /// Stores and sends it. Refused once the party is completed.
    void SetState(int value);
    void IncreaseState() { SetState(State() + 1); }
    void Claim();
};

class PuzzleService final : public BasePlayablePartyService, public ApplicationScoped<PuzzleService> {
public:
    static constexpr int ClaimedState = -1;
    static RewardList PuzzleRewardData();

    /// The level numbers, in the order in which they are given out.
    static std::span<const int> AllLevels();

    PuzzleService();

    std::shared_ptr<PuzzleParty> CurrentPuzzle;  // null at home

    /// Selects its level, which the caller then opens. Returns false if the level can't be played.
    bool PlayPuzzleParty(const std::shared_ptr<PuzzleParty>& party);
    void RetryCurrentPuzzle();
    void ClaimCurrentParty();
    void ClearSelection() override { CurrentPuzzle = nullptr; }

private:
    IPartyTable& Table() const override;
    DefaultPartyMappingDao& MappingTable() const override;
    std::shared_ptr<PartyBase> MakeParty(const AbstractPartyEntity& row, int levelNo) const override;
};
