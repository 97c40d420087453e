#pragma once

#include "data/database/DefaultCachedDao.h"
#include "events/EventStates.h"

namespace Tessar::Protobuf::Messages {
class TrophyTournamentParticipantMeta;
}

/// Stored and sent as numbers.
enum class TrophyTournamentState { None = -1, Error, Open, Joined, Claimed, Throttled };

/// One row of a group's ranking.
struct TrophyTournamentParticipant {
    TrophyTournamentParticipant() = default;
    explicit TrophyTournamentParticipant(const Tessar::Protobuf::Messages::TrophyTournamentParticipantMeta& message);
    /// Negative if `a` ranks ahead: by more trophies, then by the later update, then by the smaller user id.
    static int Compare(const TrophyTournamentParticipant& a, const TrophyTournamentParticipant& b);

    int64_t UserId = 0;
    std::string Nickname;
    int Progress = 0;
    int64_t UpdateTime = 0;
    std::string TeamName;  // empty without a team
    int TeamBadgeId = 0;
};

struct TrophyTournamentMetaEntity final : EntityBase<int> {
    using Participants = std::vector<TrophyTournamentParticipant>;
    static constexpr int InitialProgress = 0, InitialTryCount = 0;

    TrophyTournamentMetaEntity() = default;
    TrophyTournamentMetaEntity(int id, int64_t groupId, TrophyTournamentState state, int rank, SyncState sync)
        : GroupId(groupId), Rank(rank), State(state), Sync(sync) {
        Id = id;
    }
    /// Compares the columns only.
    bool operator==(const TrophyTournamentMetaEntity& other) const { return ToString() == other.ToString(); }

    /// Ranks the group, raises `Progress` to the player's row, and takes an unknown `Rank` from there. For a reply's
    /// list, pass `Participants(list.begin(), list.end())`.
    void UpdateParticipantList(Participants participants);
    /// Returns null until a list was received. The list is not stored.
    const Participants* GetParticipantsOrdered() const { return _participants ? &*_participants : nullptr; }

    int64_t GroupId = 0;             // 0 until known
    int Progress = InitialProgress;  // trophies
    int Rank = 0;                    // from 1; 0 until known
    int TryCount = InitialTryCount;  // levels started since the last trophy
    TrophyTournamentState State = TrophyTournamentState::None;
    SyncState Sync = SyncState::Synced;
    COLUMNS(GroupId, Progress, Rank, TryCount, State, Sync);

private:
    std::optional<Participants> _participants;
};

/// The player's record in each trophy tournament.
class TrophyTournamentMetaDao final : public DefaultCachedDao<TrophyTournamentMetaEntity>,
                                      public UserDatabaseAccess<TrophyTournamentMetaDao> {
public:
    explicit TrophyTournamentMetaDao(DatabaseService& database);

    /// Returns the newest tournament that is joined and not claimed, or null.
    Entity GetLastJoinedEntry();
    /// Returns the record of the running tournament, or null.
    Entity GetActiveEntry();
};
