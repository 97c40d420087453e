#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace StandIn {

constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

/// The values of the live events are their `type` on the wire.
enum class EventKind {
    DirectorsFavor = 1,
    DuckRace,
    Marathon,
    TrophyTournament,
    ChampionsLeague,
    LightningDuel,
    TeamQuest,
    ReflexParty = 101,
    PuzzleParty,
    CoinParty,
    LabyrinthParty,
};

/// One run of an event or party. Times are Unix seconds.
struct ScheduledEvent {
    int64_t id = 0;
    int64_t start = 0;
    int64_t end = 0;
};

/// Every kind always runs: when one event ends, the next begins.
class Calendar {
public:
    struct Schedule {
        int64_t period = Day;
        /// Events begin this much before the multiples of their period.
        int64_t lead = 0;
        /// The JSON that the list of events carries. The feature of that kind sets it; a test may replace it.
        std::string data;
        /// A test switches a kind off to keep its dialogs out of the way.
        bool isListed = true;
    };

    Schedule& operator[](EventKind kind) { return _schedules.at(kind); }
    const Schedule& operator[](EventKind kind) const { return _schedules.at(kind); }
    /// Whether the list of live events may ask for this kind. Parties have messages of their own.
    bool IsLiveEvent(int type) const {
        return type < int(EventKind::ReflexParty) && _schedules.contains(EventKind(type));
    }
    /// Lists these kinds and no others.
    void ListOnly(const std::vector<EventKind>& kinds);
    void ListAll();

    ScheduledEvent WithId(EventKind kind, int64_t id) const;
    ScheduledEvent Running(EventKind kind, int64_t now) const;
    /// The running event and the next one; empty for a kind that is not listed.
    std::vector<ScheduledEvent> Listed(EventKind kind, int64_t now) const;

private:
    // Each end leaves a result and the next announcement for the morning. The leads keep tournament and quest from
    // ending on the same nights as the race.
    std::map<EventKind, Schedule> _schedules = {
        {EventKind::DirectorsFavor, {3 * Day}},  {EventKind::DuckRace, {2 * Day}},
        {EventKind::Marathon, {3 * Day}},        {EventKind::TrophyTournament, {2 * Day, Day}},
        {EventKind::ChampionsLeague, {7 * Day}}, {EventKind::LightningDuel, {Day}},
        {EventKind::TeamQuest, {4 * Day, Day}},  {EventKind::ReflexParty, {Day}},
        {EventKind::PuzzleParty, {Day}},         {EventKind::CoinParty, {Day}},
        {EventKind::LabyrinthParty, {Day}},
    };
};

}  // namespace StandIn
