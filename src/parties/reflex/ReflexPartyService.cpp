/*
 * Runs the reflex parties, recording only whether each has been won: 0 while open, 1 after the
 * win. The state is read from `ReflexPartyDao` on each call, and a missing row reads as 1, so such
 * a party counts as completed. `PlayReflexParty` selects the party that `ClaimCurrentParty` later
 * completes.
 */
#include "parties/reflex/ReflexPartyService.h"

#include "device/notifications/NotificationService.h"
#include "parties/tables/PartyDaos.h"
#include "parties/tables/PartyMappingDaos.h"

static constexpr int Levels[] = {1,  3,  10, 31, 34, 15, 32, 5,  8,  13, 16, 33, 35, 18, 37, 42, 44, 40, 41, 47, 43, 39,
                                 45, 49, 36, 48, 46, 50, 7,  4,  11, 30, 38, 19, 6,  22, 21, 2,  20, 26, 27, 28, 29, 14,
                                 25, 9,  17, 12, 24, 23, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62, 63, 64, 65};

int ReflexParty::State() const { return ReflexPartyDao::Instance().GetReflexPartyState(Id); }
bool ReflexParty::IsAvailable() const { return State() == ReflexPartyService::AvailableState; }
bool ReflexParty::IsCompleted() const { return State() == ReflexPartyService::CompletedState; }
void ReflexParty::Claim() { SetState(ReflexPartyService::CompletedState); }

void ReflexParty::SetState(int value) {
    // Keeps a won party won: a later `PlayReflexParty` would otherwise write 0 over the 1.
    if (IsCompleted())
        return LogManager::LogWarning(LogTag::Party, Format("Reflex party {0} is already completed.", Id));
    // Marks the row as unsent even when the value stays the same, so the sync that follows has
    // something to send.
    ReflexPartyDao::Instance().SetReflexPartyState(Id, value);
    ReflexPartyService::Instance().SyncWaitingCommands();
}

ReflexPartyService::ReflexPartyService()
    : BasePlayablePartyService({.type = PartyType::Reflex,
                                .requiredLevel = 15,
                                .blockKey = "first_reflex_party_block_time",
                                .timerId = "ReflexParty{0}",
                                .logName = "reflex party",
                                .levels = Levels}) {}

RewardList ReflexPartyService::RewardData() {
    return {MakeUnlimitedReward(RewardType::Life, 15), MakeUnlimitedReward(RewardType::Bomb, 15)};
}

bool ReflexPartyService::PlayReflexParty(const std::shared_ptr<ReflexParty>& party) {
    // If the level can't be selected, the previous selection stays and no state is written.
    if (!SelectLevelOf(*party, party->LevelIndex)) return false;
    CurrentReflexParty = party;
    party->SetState(AvailableState);  // tells the server that the level has been seen
    return true;
}

void ReflexPartyService::ClaimCurrentParty() {
    if (CurrentReflexParty) CurrentReflexParty->Claim();
    // Runs even if no party is selected.
    NotificationService::Instance().ClearScheduledNotificationsByCategory(NotificationCategory::ColorCatch);
}

// These overrides tell the shared base class where this kind keeps its rows and level mappings,
// and which object stands for a party.
IPartyTable& ReflexPartyService::Table() const { return ReflexPartyDao::Instance(); }
DefaultPartyMappingDao& ReflexPartyService::MappingTable() const { return ReflexPartyMappingDao::Instance(); }
std::shared_ptr<PartyBase> ReflexPartyService::MakeParty(const AbstractPartyEntity& row, int levelNo) const {
    return std::make_shared<ReflexParty>(row, levelNo);
}
// The party tutorial presents this one, so it needs no reveal.
void ReflexPartyService::PrepareFirstParty(AbstractPartyEntity& row) const { row.SeenState = IndicatorState::Seen; }
