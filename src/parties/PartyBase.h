#pragma once

#include <memory>
#include <string>
#include <vector>

#include "parties/PartyType.h"

struct AbstractPartyEntity;

/// One running or upcoming party. Its service builds new records whenever the list is refreshed.
class PartyBase {
public:
    PartyBase(const AbstractPartyEntity& row, int levelNo);
    virtual ~PartyBase() = default;

    const int Id;
    const PartyType Type;
    const int StartTime, FinishTime;  // Unix seconds
    const std::string Data;
    const int LevelIndex;  // the server's slot
    const int LevelNo;     // the file that this player plays in that slot

    /// Whether the player has neither completed it nor used up its tries.
    virtual bool IsAvailable() const = 0;
    /// In its first second a party is neither upcoming nor active.
    bool IsPartyActive() const;
    bool IsUpcoming() const;
    std::string GetRemainingTime() const;
    virtual bool Equals(const PartyBase& other) const;
};

template <class T = PartyBase> using PartyList = std::vector<std::shared_ptr<T>>;
