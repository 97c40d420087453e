/*
 * Copies a table row into constant fields and works out the party's phase by comparing them with
 * the game's clock at each call, so nothing needs updating as time passes. The level number comes
 * separately because the row holds only the slot.
 */
#include "parties/PartyBase.h"

#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "parties/tables/PartyEntities.h"

static int64_t Now() { return TimeService::Instance().CurrentTimeInSeconds(); }

PartyBase::PartyBase(const AbstractPartyEntity& row, int levelNo)
    : Id(row.Id),
      Type(row.Type),
      StartTime(row.StartTime),
      FinishTime(row.FinishTime),
      Data(row.Data),
      LevelIndex(row.Level),
      LevelNo(levelNo) {}

// Both bounds are exclusive: with a start of 100 and a finish of 200, it is active from 101 to
// 199.
bool PartyBase::IsPartyActive() const { return Now() > StartTime && Now() < FinishTime; }
bool PartyBase::IsUpcoming() const { return Now() < StartTime; }
std::string PartyBase::GetRemainingTime() const { return TimeUtils::ToShortTimeFormat(FinishTime - Now()); }

// Compares the base fields only; a subclass with more state adds its own, as `CoinParty` does.
bool PartyBase::Equals(const PartyBase& other) const {
    const auto fields = [](const PartyBase& p) {
        return std::tie(p.Id, p.Type, p.StartTime, p.FinishTime, p.Data, p.LevelIndex, p.LevelNo);
    };
    return fields(*this) == fields(other);
}
