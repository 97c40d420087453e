#include "parties/BasePlayablePartyService.h"

#include "app/time/TimeService.h"
#include "app/time/TimerService.h"
#include "backend/channel/TessarBackendService.h"
#include "board/loading/LevelDataService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "parties/PartyCommands.h"
#include "parties/tables/PartyDaos.h"
#include "parties/tables/PartyMappingDaos.h"

static constexpr int OneDay = 86400;
static constexpr int FirstPartyHeadStart = 1000;  // seconds; it is active at once
static constexpr int NoLevel = DefaultPartyMappingDao::NoLevel;

BasePlayablePartyService::BasePlayablePartyService(const PartyKind& kind)
    : _kind(kind),
      _onUserChanged(
          DatabaseHelperService::Instance().OnUserChanged.Subscribe([this](UserChange) { ForgetPlayer(); })) {}

void BasePlayablePartyService::ForgetPlayer() {
    _parties.clear();
    _playedLevelCache.clear();
    _preparedLevelCache.clear();
    _isMigrationChecked = false;
}

bool BasePlayablePartyService::IsPartyModeAvailable() const {
    return InventoryService::Instance().CurrentLevel() >= _kind.requiredLevel;
}
bool BasePlayablePartyService::IsFirstPartyTimeLimitPassed() const {
    // A first party starts at once. One that has yet to start was made while the device's clock was ahead, and would
    // hide the others until then.
    const auto first = Table().FindRow(DialogTriggerPartyId);
    const bool isMisdated = first && first->StartTime > TimeService::Instance().CurrentTimeInSeconds();
    return isMisdated || PartyService::IsFirstPartyTimeLimitPassed(_kind.blockKey);
}

// ---- lists ----

void BasePlayablePartyService::UpdatePartyList(const Rows& rows) {
    Table().UpdateEntities(rows);
    PreparePartyList();
}

void BasePlayablePartyService::PreparePartyList() {
    const Rows rows = Table().GetActiveEntries();
    _parties.clear();
    InitializeMappingDatabase(rows);
    for (const auto& row : rows) {
        if (row->Level > std::ssize(_kind.levels)) continue;
        const int levelNo = LookupLevel(row->Level);
        if (auto party = levelNo >= 1 ? MakeParty(*row, levelNo) : nullptr) _parties.push_back(std::move(party));
    }
}

PartyList<> BasePlayablePartyService::UpcomingParties() const {
    PartyList<> upcoming;
    std::ranges::copy_if(_parties, std::back_inserter(upcoming), &PartyBase::IsUpcoming);
    return upcoming;
}

bool BasePlayablePartyService::IsAnyActivePartyExist() const {
    return std::ranges::any_of(_parties,
                               [](const auto& party) { return party->IsAvailable() && party->IsPartyActive(); });
}

void BasePlayablePartyService::PrepareDialogLists() {
    PartyListToShow.clear();
    UpcomingParty = nullptr;
    if (!IsPartyModeAvailable()) return;
    const bool isBlocked = !IsFirstPartyTimeLimitPassed();
    for (const auto& party : _parties) {
        if (!party->IsAvailable()) continue;
        if (party->IsPartyActive() && party->Id == DialogTriggerPartyId) {
            PartyListToShow = {party};
            UpcomingParty = nullptr;
            return;
        }
        if (isBlocked) continue;
        if (party->IsPartyActive())
            PartyListToShow.push_back(party);
        else if (party->IsUpcoming() && (!UpcomingParty || party->StartTime < UpcomingParty->StartTime))
            UpcomingParty = party;
    }
}

// ---- the choice of levels ----

// A player whose save has no mappings yet is taken to have played the earlier indexes in the built-in order.
void BasePlayablePartyService::InitializeMappingDatabase(const Rows& rows) {
    if (rows.empty() || std::exchange(_isMigrationChecked, true) || MappingTable().HasAnyItem()) return;
    int highest = 0;
    for (const auto& row : rows) highest = std::max(highest, row->Level);
    const int last = std::min(_kind.migratesLastIndex ? highest : highest - 1, int(_kind.levels.size()));
    for (int index = 1; index <= last; ++index) MappingTable().InsertMapping(index, _kind.levels[size_t(index - 1)]);
}

int BasePlayablePartyService::LookupLevel(int levelIndex) {
    if (const auto played = _playedLevelCache.find(levelIndex); played != _playedLevelCache.end())
        return played->second;
    if (const int stored = MappingTable().GetPartyNoByLevelIndex(levelIndex); stored != NoLevel)
        return _playedLevelCache[levelIndex] = stored;
    if (const auto prepared = _preparedLevelCache.find(levelIndex); prepared != _preparedLevelCache.end())
        return prepared->second;
    const std::set<int> taken = MappingTable().GetAllLevelNumbers();
    for (const int levelNo : _kind.levels)
        if (!taken.contains(levelNo)) return _preparedLevelCache[levelIndex] = levelNo;
    return NoLevel;
}

void BasePlayablePartyService::SaveSeenParty(int levelIndex, int levelNo) {
    const int stored = MappingTable().GetPartyNoByLevelIndex(levelIndex);
    if (stored == NoLevel) {
        MappingTable().InsertMapping(levelIndex, levelNo);
        _playedLevelCache[levelIndex] = levelNo;
        _preparedLevelCache.clear();  // other unplayed indexes were offered this same level
    } else if (stored != levelNo) {
        LogManager::LogError(LogTag::Party, Format("Seen {0} index is not matching. In db: {1} New value:{2}",
                                                   _kind.logName, stored, levelNo));
    }
}

bool BasePlayablePartyService::SelectLevelOf(const PartyBase& party, int levelOrder) {
    if (!LevelDataService::Instance().SetSelectedLevel(party.LevelNo, int(party.Type), levelOrder)) return false;
    SaveSeenParty(party.LevelIndex, party.LevelNo);
    return true;
}

// ---- new parties ----

bool BasePlayablePartyService::TryTriggerPartyDialog() {
    if (InventoryService::Instance().CurrentLevel() != _kind.requiredLevel || Table().FindRow(DialogTriggerPartyId))
        return false;
    const TimeService& time = TimeService::Instance();
    const int now = int(time.CurrentTimeInSeconds());
    const auto row = MakePartyRow(
        _kind.type, {.id = DialogTriggerPartyId, .start = now - FirstPartyHeadStart, .finish = now + OneDay});
    PrepareFirstParty(*row);
    const int64_t blockEnd = (time.CurrentLocalTimeInSeconds() / OneDay + 2) * OneDay;
    UserPropertiesDao::Instance().SetKey(_kind.blockKey, std::to_string(blockEnd));
    UpdatePartyList({row});
    return true;
}

static void ShowIndicator() {
    if (const MainSceneUI* const home = MainSceneUI::Find()) home->Panels->TogglePartyNotificationIndicator(true);
}

void BasePlayablePartyService::SetupPartyButtonIndicatorTriggers() {
    if (!IsPartyModeAvailable()) return;
    const bool isBlocked = !IsFirstPartyTimeLimitPassed();
    for (const auto& party : _parties) {
        if (isBlocked && party->Id != DialogTriggerPartyId) continue;
        if (party->IsUpcoming())
            TimerService::Instance().RegisterAction(Format(_kind.timerId, party->Id), party->StartTime, ShowIndicator);
        else if (party->IsPartyActive() && (_kind.indicatesUnavailable || party->IsAvailable()) &&
                 !IsEventSeen(party->Id))
            ShowIndicator();
    }
}

bool BasePlayablePartyService::IsEventSeen(int id) const {
    const auto row = Table().FindRow(id);
    return row && row->SeenState == IndicatorState::Seen;
}
void BasePlayablePartyService::SetEventAsSeen(int id) { Table().SetAsSeen(id); }

// ---- synchronisation ----

CommandList BasePlayablePartyService::GetSyncCommands() const {
    CommandList commands;
    for (const auto& row : Table().GetNotSyncedEntries())
        commands.push_back(MakePartyStateCommand(row->Type, row->Id, row->Progress(), row->Level));
    return commands;
}

void BasePlayablePartyService::SyncWaitingCommands() {
    if (CommandList commands = GetSyncCommands(); !commands.empty())
        TessarBackendService::Instance().Send(std::move(commands));
}

void BasePlayablePartyService::SyncSuccessfully(int id, int sentProgress) {
    if (const auto row = Table().FindRow(id); !row || row->Progress() == sentProgress) Table().SyncSuccessfully(id);
}
