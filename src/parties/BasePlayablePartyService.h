#pragma once

#include <map>
#include <span>

#include "backend/channel/Command.h"
#include "engine/core/Event.h"
#include "parties/PartyBase.h"

class DefaultPartyMappingDao;
class IPartyTable;

/// The constants of a party kind.
struct PartyKind {
    PartyType type{};
    int requiredLevel = 15;
    const char* blockKey = "";       // the user property that holds the end of the first-party block
    const char* timerId = "";        // {0} is the party's id
    const char* logName = "";        // "Seen ... index is not matching."
    std::span<const int> levels;     // in the order in which they are given out
    bool migratesLastIndex = false;  // the migration also assigns the highest listed index
    bool indicatesUnavailable = false;
};

/// The rules that all four kinds share: the list of parties, the choice of their levels, the first party, the indicator
/// on the party button, and synchronisation.
class BasePlayablePartyService {
public:
    /// The id of the first party of a kind, which the game makes itself when the player reaches the kind's level.
    static constexpr int DialogTriggerPartyId = 0;
    using Rows = std::vector<std::shared_ptr<AbstractPartyEntity>>;

    explicit BasePlayablePartyService(const PartyKind& kind);
    virtual ~BasePlayablePartyService() = default;

    int RequiredLevelCountToEnter() const { return _kind.requiredLevel; }
    bool IsPartyModeAvailable() const;
    /// For about two days after a first party was made, the server's parties of that kind stay hidden.
    bool IsFirstPartyTimeLimitPassed() const;

    // ---- lists ----
    /// Merges rows from the server and rebuilds the list.
    void UpdatePartyList(const Rows& rows);
    void PreparePartyList();
    const PartyList<>& Parties() const { return _parties; }
    PartyList<> UpcomingParties() const;
    bool IsAnyActivePartyExist() const;
    bool IsAnyUpcomingPartyExist() const { return !UpcomingParties().empty(); }

    /// Fills the next two members.
    void PrepareDialogLists();
    PartyList<> PartyListToShow;
    std::shared_ptr<PartyBase> UpcomingParty;  // the earliest; may be null

    /// Makes the kind's first party if the player is exactly at its level. Returns whether it did.
    bool TryTriggerPartyDialog();
    void SetupPartyButtonIndicatorTriggers();
    bool IsEventSeen(int id) const;
    void SetEventAsSeen(int id);
    /// Forgets the party that is being played.
    virtual void ClearSelection() = 0;

    // ---- synchronisation ----
    CommandList GetSyncCommands() const;
    void SyncWaitingCommands();
    /// The server has stored `sentProgress`. The row stays marked if it has changed since then.
    void SyncSuccessfully(int id, int sentProgress);

    /// Every level that the kind can give out; for labyrinths, their first steps.
    std::span<const int> LevelIndexes() const { return _kind.levels; }

protected:
    virtual IPartyTable& Table() const = 0;
    virtual DefaultPartyMappingDao& MappingTable() const = 0;
    /// May return null for a level number that the kind doesn't have.
    virtual std::shared_ptr<PartyBase> MakeParty(const AbstractPartyEntity& row, int levelNo) const = 0;
    virtual void PrepareFirstParty(AbstractPartyEntity& row) const {}

    /// Selects the party's level and fixes it for its index. Returns false, and changes nothing, if the level can't be
    /// played.
    bool SelectLevelOf(const PartyBase& party, int levelOrder);

private:
    void InitializeMappingDatabase(const Rows& rows);
    /// Returns -1 if all levels are taken.
    int LookupLevel(int levelIndex);
    void SaveSeenParty(int levelIndex, int levelNo);
    void ForgetPlayer();

    const PartyKind _kind;
    PartyList<> _parties;
    std::map<int, int> _playedLevelCache, _preparedLevelCache;  // level numbers by index
    bool _isMigrationChecked = false;
    Subscription _onUserChanged;
};
