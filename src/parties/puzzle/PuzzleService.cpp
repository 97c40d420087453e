/*
 * Runs the puzzle parties: picks the level, counts attempts and records the win. Progress isn't
 * held in the objects but read from `PuzzlePartyDao` each time, so all `PuzzleParty` objects with
 * the same id agree. `PlayPuzzleParty` must come first, because `RetryCurrentPuzzle` and
 * `ClaimCurrentParty` act on the party it selects and do nothing without one.
 */
#include "parties/puzzle/PuzzleService.h"

#include "parties/tables/PartyDaos.h"
#include "parties/tables/PartyMappingDaos.h"

static constexpr int Levels[] = {
    138, 153, 142, 139, 140, 141, 144, 145, 146, 147, 148, 149, 150, 151, 143, 154, 155, 156, 157, 158, 159,
    160, 32,  101, 3,   68,  80,  63,  10,  102, 27,  103, 104, 105, 106, 107, 108, 59,  110, 111, 112, 113,
    114, 73,  42,  136, 71,  8,   47,  64,  66,  77,  58,  1,   33,  4,   52,  21,  61,  44,  35,  115, 116,
    117, 118, 119, 120, 121, 122, 38,  12,  17,  6,   53,  62,  43,  23,  123, 124, 125, 126, 128, 129, 130,
    131, 132, 78,  24,  37,  14,  39,  137, 22,  40,  74,  161, 162, 163, 164, 165, 166, 167, 168, 169, 170,
    171, 172, 173, 174, 175, 176, 177, 178, 179, 180, 181, 182, 183, 184, 29,  185, 186, 187, 188, 189};

int PuzzleParty::State() const { return PuzzlePartyDao::Instance().GetPuzzleState(Id); }
bool PuzzleParty::IsCompleted() const { return State() == PuzzleService::ClaimedState; }
void PuzzleParty::Claim() { SetState(PuzzleService::ClaimedState); }

void PuzzleParty::SetState(int value) {
    // Without this check an attempt after the win would turn -1 into 0 and reopen the party. A
    // missing row also reads as -1 and is refused here.
    if (IsCompleted())
        return LogManager::LogWarning(LogTag::Party, Format("Puzzle party {0} is already completed.", Id));
    PuzzlePartyDao::Instance().SetState(Id, value);
    // Must follow the store, which marks the row as waiting to be sent.
    PuzzleService::Instance().SyncWaitingCommands();
}

std::span<const int> PuzzleService::AllLevels() { return Levels; }

PuzzleService::PuzzleService()
    : BasePlayablePartyService({.type = PartyType::Puzzle,
                                .requiredLevel = 23,
                                .blockKey = "first_puzzle_party_block_time",
                                .timerId = "PuzzleParty{0}",
                                .logName = "hard puzzle party",
                                .levels = Levels}) {}

RewardList PuzzleService::PuzzleRewardData() {
    return {MakeUnlimitedReward(RewardType::Life, 15), MakeUnlimitedReward(RewardType::Rocket, 15)};
}

bool PuzzleService::PlayPuzzleParty(const std::shared_ptr<PuzzleParty>& party) {
    // On failure nothing is selected or counted here. On success the attempt counts at once,
    // before it is played: 0 becomes 1, and a retry makes it 2.
    if (!SelectLevelOf(*party, party->LevelIndex)) return false;
    CurrentPuzzle = party;
    party->IncreaseState();
    return true;
}

void PuzzleService::RetryCurrentPuzzle() {
    if (CurrentPuzzle) CurrentPuzzle->IncreaseState();
}
void PuzzleService::ClaimCurrentParty() {
    if (CurrentPuzzle) CurrentPuzzle->Claim();
}

IPartyTable& PuzzleService::Table() const { return PuzzlePartyDao::Instance(); }
DefaultPartyMappingDao& PuzzleService::MappingTable() const { return PuzzlePartyMappingDao::Instance(); }
std::shared_ptr<PartyBase> PuzzleService::MakeParty(const AbstractPartyEntity& row, int levelNo) const {
    return std::make_shared<PuzzleParty>(row, levelNo);
}
