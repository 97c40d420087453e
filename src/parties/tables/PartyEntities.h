#pragma once

#include "data/database/EntityBase.h"
#include "events/EventStates.h"
#include "parties/PartyType.h"

/// One party: its schedule as the server sent it, and the player's progress in it. Id 0 is the first party of a kind,
/// which the game makes itself.
struct AbstractPartyEntity : EntityBase<int> {
    PartyType Type{};
    int StartTime = 0, FinishTime = 0;  // Unix seconds
    std::string Data;                   // JSON; its keys depend on the kind
    int Level = 0;                      // a slot, not a file: see `DefaultPartyMappingDao`
    IndicatorState SeenState = IndicatorState::Indicate;
    int Sync = 0;  // 1 while a change waits to be sent

    /// The state, try count or step.
    virtual int& Progress() = 0;
    std::string ToString() const override;
};
using PartyRows = std::vector<std::shared_ptr<AbstractPartyEntity>>;

struct PuzzlePartyEntity final : AbstractPartyEntity {
    int State = 0;  // attempts started; -1 once won
    PuzzlePartyEntity() { Type = PartyType::Puzzle; }
    int& Progress() override { return State; }
    COLUMNS(Type, StartTime, FinishTime, Data, State, SeenState, Level, Sync);
};

struct CoinPartyEntity final : AbstractPartyEntity {
    int TryCount = 0;
    CoinPartyEntity() { Type = PartyType::Coin; }
    int& Progress() override { return TryCount; }
    COLUMNS(Type, StartTime, FinishTime, Data, Level, TryCount, SeenState, Sync);
};

struct ReflexPartyEntity final : AbstractPartyEntity {
    int State = 0;  // 1 once won
    ReflexPartyEntity() { Type = PartyType::Reflex; }
    int& Progress() override { return State; }
    COLUMNS(Type, StartTime, FinishTime, Data, State, Level, SeenState, Sync);
};

struct LabyrinthPartyEntity final : AbstractPartyEntity {
    int Step = 0;  // steps whose reward has been paid; -1 after the last one
    LabyrinthPartyEntity() { Type = PartyType::Labyrinth; }
    int& Progress() override { return Step; }
    COLUMNS(Type, StartTime, FinishTime, Data, Level, Step, SeenState, Sync);
};

struct PartyRowValues {
    int id = 0, start = 0, finish = 0, level = 1, progress = 0;
    std::string data;
    IndicatorState seen = IndicatorState::Indicate;
};
std::shared_ptr<AbstractPartyEntity> MakePartyRow(PartyType type, PartyRowValues values);
