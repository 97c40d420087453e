#pragma once

#include "app/scopes/ServiceScope.h"
#include "events/duck_race/DuckRaceProgress.h"

struct DuckRaceEventEntity;
struct DuckRaceMetaEntity;
namespace Tessar::Protobuf::Messages {
class DuckRaceOpponentMeta;
class DuckRaceOpponentsMeta;
}  // namespace Tessar::Protobuf::Messages

/// Replays the opponents' timetables against the clock, once a second while online. Ranks the ducks and detects the
/// end of the race.
class DuckRaceProgressService final : public ApplicationScoped<DuckRaceProgressService> {
public:
    static constexpr int MaxOpponents = 4;

    DuckRaceProgresses CurrentProgresses;
    /// The copies that the interface animates from.
    DuckRaceProgresses LastSeenProgresses, LevelStartProgresses;

    Event<> OnSimulationStarted;
    Event<> OnSimulationProgressed;          // a duck has moved
    Event<> OnSimulationUpdated;             // after every ranking
    Callback<int64_t> OnSimulationFinished;  // with the time at which the race was decided
    Event<> OnFinishedForPlayer;             // on every tick once the player's duck or the race has finished

    /// Rebuilds the lanes of the try that was last started; without one they are placeholders.
    void Initialize();
    void StartSimulation(std::shared_ptr<DuckRaceEventEntity> event, std::shared_ptr<DuckRaceMetaEntity> meta);
    void Simulate();
    /// Follows records that were read again, since the server may move the race's end. Those of another race are
    /// ignored.
    void UpdateRecords(std::shared_ptr<DuckRaceEventEntity> event, std::shared_ptr<DuckRaceMetaEntity> meta);
    void Clear();

    bool IsPlayerFinished() const;
    bool IsOthersFinished() const;
    const DuckRaceProgress& GetCurrentPlayerProgress() const { return CurrentProgresses.at(0); }
    const DuckRaceProgress& GetPlayerProgressOnLevelStart() const {
        return LevelStartProgresses.empty() ? GetCurrentPlayerProgress() : LevelStartProgresses.front();
    }
    void UpdateLastSeenProgresses() { LastSeenProgresses = CurrentProgresses; }
    void UpdateLevelStartProgresses() { LevelStartProgresses = CurrentProgresses; }
    /// In seconds of the game's clock, or -1 if nobody will pass the player.
    int64_t GetNextPassingOpponentTime() const;

private:
    using Opponent = Tessar::Protobuf::Messages::DuckRaceOpponentMeta;
    using Opponents = Tessar::Protobuf::Messages::DuckRaceOpponentsMeta;

    /// Returns null unless there is at least one.
    std::shared_ptr<const Opponents> GetOpponents() const;
    static std::string GetOpponentNickname(const Opponent& opponent);
    int GetOpponentStep(const Opponent& opponent, int64_t time) const;
    int64_t GetSimulationTime() const;
    bool HasFinished(const DuckRaceProgress& lane) const { return lane.currentStep >= _maxStep; }

    void InitializeProgresses();
    void AddOpponentLanes(const Opponents& opponents);
    Routine SimulateEverySecond();
    void KillProgressTask();
    /// These return whether a duck has moved.
    bool UpdateCurrentProgresses();
    bool MovePlayer();
    bool MoveOpponents(const Opponents& opponents);
    void Rank();
    /// Returns true if the simulation should stop.
    bool UpdateFinishStates();
    void CheckAndRewindTime();

    std::shared_ptr<DuckRaceEventEntity> _currentEvent;
    std::shared_ptr<DuckRaceMetaEntity> _currentMeta;
    int _maxStep = 0;
    int64_t _lastSimulationTime = 0;
    int _lastDuckFinishTime = 0;  // the simulation never runs past it
    std::shared_ptr<Task> _raceSimulationTask;
};
