#pragma once

#include "data/rewards/RewardData.h"
#include "parties/BasePlayablePartyService.h"

/// "Color Catch": one reflex level, which may be tried any number of times and won once.
class ReflexParty final : public PartyBase {
public:
    using PartyBase::PartyBase;

    int State() const;
    bool IsAvailable() const override;
    bool IsCompleted() const;
    /// Stores and sends it. Refused once the party is completed.
    void SetState(int value);
    void Claim();
};

class ReflexPartyService final : public BasePlayablePartyService, public ApplicationScoped<ReflexPartyService> {
public:
    static constexpr int AvailableState = 0, CompletedState = 1;
    static RewardList RewardData();

    ReflexPartyService();

    std::shared_ptr<ReflexParty> CurrentReflexParty;  // null at home

    /// Selects its level, which the caller then opens. Returns false if the level can't be played.
    bool PlayReflexParty(const std::shared_ptr<ReflexParty>& party);
    void ClaimCurrentParty();
    void ClearSelection() override { CurrentReflexParty = nullptr; }

private:
    IPartyTable& Table() const override;
    DefaultPartyMappingDao& MappingTable() const override;
    std::shared_ptr<PartyBase> MakeParty(const AbstractPartyEntity& row, int levelNo) const override;
    void PrepareFirstParty(AbstractPartyEntity& row) const override;
};
