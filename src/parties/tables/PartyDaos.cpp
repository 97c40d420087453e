/*
 * Stores the parties of the four kinds, one table each, through one template whose differences sit
 * in a rules record per table. Server lists enter through `UpdateEntities`, which merges them with
 * the player's stored progress instead of simply overwriting it. Play changes a row through
 * `SetProgress`, which sets `Sync` to 1; the row can then turn up in `GetNotSyncedEntries` until
 * `SyncSuccessfully` sets it back to 0. Changes to a single stored row by id go through `Change`.
 */
#include "parties/tables/PartyDaos.h"

#include "app/time/TimeService.h"

/// All that differs between the four tables.
struct PartyTableRules {
    const char* name;
    const char* definition;
    // Takes one parameter, the time after which a party must finish to be listed.
    const char* activeCondition;
    /// Adjusts the progress of the server's row before it replaces the stored one.
    void (*merge)(AbstractPartyEntity& incoming, AbstractPartyEntity& stored);
    // For a missing row. {0} is the id, {1} the progress.
    const char *progressError, *seenError, *syncError;
};

static constexpr int Completed = -1;
// A party that finishes at 1000 is still listed at 1599, where the limit is 999, but no longer at
// 1600, since the comparison is strict.
static constexpr int SecondsActiveAfterFinish = 600;

/// Also keeps the mark of progress that the server hasn't received yet.
static void KeepStored(AbstractPartyEntity& incoming, AbstractPartyEntity& stored) {
    incoming.Progress() = stored.Progress();
    incoming.Sync = stored.Sync;
}
// On a tie the stored progress wins too, so an unsent change with equal progress keeps its mark.
static void KeepLarger(AbstractPartyEntity& incoming, AbstractPartyEntity& stored) {
    if (incoming.Progress() <= stored.Progress()) KeepStored(incoming, stored);
}
// -1 is the final state although it is smaller than any count, so comparing sizes alone would undo
// a win. A stored -1 against an incoming 4 stays -1, an incoming -1 replaces a stored 4, and 3
// against 4 gives 4.
static void KeepCompletedOrLarger(AbstractPartyEntity& incoming, AbstractPartyEntity& stored) {
    if (stored.Progress() == Completed)
        KeepStored(incoming, stored);
    else if (incoming.Progress() != Completed)
        KeepLarger(incoming, stored);
}
// Once the stored change has been sent, the server's value stands even if it's lower: a sent 1
// becomes 0 if the server says 0, while an unsent 1 stays.
static void KeepLargerIfUnsent(AbstractPartyEntity& incoming, AbstractPartyEntity& stored) {
    if (stored.Sync) KeepLarger(incoming, stored);
}

// The three names come in the order in which the entity's `COLUMNS` list has the fields between
// Data and Sync.
#define PARTY_TABLE(first, second, third)                                                                             \
    "(id INTEGER NOT NULL PRIMARY KEY, type INTEGER NOT NULL,start_time INTEGER NOT NULL,finish_time INTEGER NOT "    \
    "NULL,data TEXT NOT NULL," first " INTEGER NOT NULL," second " INTEGER NOT NULL," third " INTEGER NOT NULL,sync " \
    "INTEGER NOT NULL);"

static constexpr PartyTableRules PuzzleRules{
    .name = "party_puzzle",
    .definition = PARTY_TABLE("state", "seen", "level"),
    .activeCondition = "where finish_time > ? and state != -1",
    .merge = KeepCompletedOrLarger,
    .progressError = "Puzzle not found with id: {0} to set state {1}",
    .seenError = "Puzzle not found with id: {0} to set seen",
    .syncError = "Puzzle not found with id: {0} to set sync",
};
static constexpr PartyTableRules CoinRules{
    .name = "party_coin",
    .definition = PARTY_TABLE("level", "try_count", "seen"),
    .activeCondition = "where finish_time > ?",
    .merge = KeepLarger,
    .progressError = "Coin party not found with id: {0} to set as claimed!",
    .seenError = "Coin party not found with id: {0} to set seen!",
    .syncError = "Coin party entry not found with id: {0} to set sync",
};
static constexpr PartyTableRules ReflexRules{
    .name = "party_reflex",
    .definition = PARTY_TABLE("state", "level", "seen"),
    .activeCondition = "where finish_time > ?",
    .merge = KeepLargerIfUnsent,
    .progressError = "Reflex party not found with id: {0} to set state {1}",
    .seenError = "Reflex party not found with id: {0} to set seen!",
    .syncError = "Reflex party entry not found with id: {0} to set sync!",
};
static constexpr PartyTableRules LabyrinthRules{
    .name = "labyrinth_puzzle",  // existing saves use this name
    .definition = PARTY_TABLE("level", "step", "seen"),
    .activeCondition = "where finish_time > ? and step != -1",
    .merge = KeepCompletedOrLarger,
    .progressError = "Labyrinth not found with id: {0} to set step",
    .seenError = "Labyrinth not found with id: {0} to set seen",
    .syncError = "Labyrinth not found with id: {0} to set sync",
};

// `_rules` is a reference, so the rules must outlive the DAO, as the static records above do.
template <class TEntity>
PartyDao<TEntity>::PartyDao(DatabaseService& database, const PartyTableRules& rules)
    : DefaultCachedDao<TEntity>(database, rules.name, rules.definition), _rules(rules) {}

template <class TEntity> void PartyDao<TEntity>::UpdateEntities(const PartyRows& rows) {
    for (const auto& row : rows) {
        // Merges into a copy, so the caller's rows stay as they were. A row of another kind makes
        // the cast throw std::bad_cast.
        const auto incoming = std::make_shared<TEntity>(dynamic_cast<const TEntity&>(*row));
        const auto stored = this->FindByPrimaryKey(incoming->Id);
        if (!stored) {
            this->InsertEntity(incoming);
            continue;
        }
        // The server can't take back that a party was seen. Schedule, data and level come from the
        // incoming row as they are.
        if (stored->SeenState == IndicatorState::Seen) incoming->SeenState = IndicatorState::Seen;
        _rules.merge(*incoming, *stored);
        this->UpdateEntity(incoming);
    }
}

template <class TEntity> PartyRows PartyDao<TEntity>::GetActiveEntries() {
    const int64_t earliestFinish = TimeService::Instance().CurrentTimeInSeconds() - SecondsActiveAfterFinish;
    const auto found = this->Select(_rules.activeCondition, {earliestFinish});
    return {found.begin(), found.end()};
}

template <class TEntity> PartyRows PartyDao<TEntity>::GetNotSyncedEntries() {
    // The newest first, so that rows which the server refuses each time don't keep the others waiting.
    const auto found = this->Select("where sync == 1 order by finish_time desc limit 10");
    return {found.begin(), found.end()};
}

template <class TEntity> void PartyDao<TEntity>::SetAsSeen(int id) {
    Change(id, Format(_rules.seenError, id), [](TEntity& row) { row.SeenState = IndicatorState::Seen; });
}

template <class TEntity> void PartyDao<TEntity>::SyncSuccessfully(int id) {
    Change(id, Format(_rules.syncError, id), [](TEntity& row) { row.Sync = 0; });
}

template <class TEntity> int PartyDao<TEntity>::GetProgress(int id, int whenMissing) {
    const auto row = this->FindByPrimaryKey(id);
    return row ? row->Progress() : whenMissing;
}

template <class TEntity> void PartyDao<TEntity>::SetProgress(int id, int progress) {
    Change(id, Format(_rules.progressError, id, progress), [progress](TEntity& row) {
        row.Progress() = progress;
        row.Sync = 1;
    });
}

template <class TEntity>
void PartyDao<TEntity>::Change(int id, const std::string& errorWhenMissing,
                               const std::function<void(TEntity&)>& change) {
    const auto row = this->FindByPrimaryKey(id);
    if (!row) return LogManager::LogError(LogTag::Party, errorWhenMissing);
    change(*row);
    this->UpdateEntity(row);
}

// The template's members are defined in this file only, so a further kind of party needs its line
// here or it won't link.
template class PartyDao<PuzzlePartyEntity>;
template class PartyDao<CoinPartyEntity>;
template class PartyDao<ReflexPartyEntity>;
template class PartyDao<LabyrinthPartyEntity>;

PuzzlePartyDao::PuzzlePartyDao(DatabaseService& database) : PartyDao(database, PuzzleRules) {}
CoinPartyDao::CoinPartyDao(DatabaseService& database) : PartyDao(database, CoinRules) {}
ReflexPartyDao::ReflexPartyDao(DatabaseService& database) : PartyDao(database, ReflexRules) {}
LabyrinthPartyDao::LabyrinthPartyDao(DatabaseService& database) : PartyDao(database, LabyrinthRules) {}

// `NoLabyrinthId` and a missing row both read as completed, but only the missing row is logged as
// an error.
int LabyrinthPartyDao::GetLastLabyrinthStep(int id) {
    if (id == NoLabyrinthId) return Completed;
    if (const auto row = FindByPrimaryKey(id)) return row->Step;
    LogManager::LogError(LogTag::Party, Format("Labyrinth not found with id: {0} to get step", id));
    return Completed;
}

// Queues the row for sending without changing its step.
void LabyrinthPartyDao::SetNeedSync(int id) {
    Change(id, Format("Labyrinth not found with id: {0} to sync with db.", id), [](auto& row) { row.Sync = 1; });
}
