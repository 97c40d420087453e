/*
 * Builds the table row for a party of a given kind and turns rows into short text.
 */
#include "parties/tables/PartyEntities.h"

std::string AbstractPartyEntity::ToString() const {
    constexpr size_t DataColumn = 4, DataLength = 15;
    DatabaseValues values = GetValues();
    // Cuts the JSON to its first 15 characters. Column 4 is Data, after id, type, start and
    // finish.
    values[DataColumn] = Data.substr(0, DataLength);
    return detail::JoinColumns(values, " | ");
}

static std::shared_ptr<AbstractPartyEntity> MakeEmptyRow(PartyType type) {
    switch (type) {
        case PartyType::Puzzle: return std::make_shared<PuzzlePartyEntity>();
        case PartyType::Coin: return std::make_shared<CoinPartyEntity>();
        case PartyType::Reflex: return std::make_shared<ReflexPartyEntity>();
        case PartyType::Labyrinth: return std::make_shared<LabyrinthPartyEntity>();
    }
    // Reached by a value that none of the cases names, so the caller never gets null.
    throw std::invalid_argument("unknown party type");
}

// `Sync` stays 0, so a new row doesn't count as waiting to be sent.
std::shared_ptr<AbstractPartyEntity> MakePartyRow(PartyType type, PartyRowValues values) {
    const auto row = MakeEmptyRow(type);
    row->Id = values.id;
    row->StartTime = values.start;
    row->FinishTime = values.finish;
    row->Data = std::move(values.data);
    row->Level = values.level;
    row->Progress() = values.progress;
    row->SeenState = values.seen;
    return row;
}
