/*
 * Creates waves of hits with their ids and translates match colours and magnet combos into execute
 * types. A value without a counterpart is logged and becomes Unknown, so callers get a result in
 * each case.
 */
#include "board/match/ExecuteBy.h"

#include "app/log/LogManager.h"
#include "items/ItemType.h"

// Each construction draws a new id, while a copy keeps the id and so remains the same wave.
ExecuteBy::ExecuteBy(::ExecuteType executeType, ::ExecuteClass executeClass, std::shared_ptr<::MatchGroup> matchGroup)
    : ExecuteClass(executeClass),
      ExecuteType(executeType),
      MatchGroup(std::move(matchGroup)),
      ExecuteId(ExecutionService::Instance().GetNextId()) {}

bool ExecuteBy::BreaksColor(MatchType color) const {
    // Compares offsets from yellow, which needs the colours in the same order in both enums.
    const bool isOwnMatch = ExecuteClass == ExecuteClass::Match &&
                            int(ExecuteType) - int(ExecuteType::MatchYellow) == int(color) - int(MatchType::Yellow);
    return isOwnMatch || ExecuteClass == ExecuteClass::Booster;
}

static ExecuteType Unknown(const std::string& cause) {
    LogManager::LogWarning(LogTag::Execution, cause + " does not have a corresponding ExecuteType!");
    return ExecuteType::Unknown;
}

ExecuteType ExecutionService::GetMatchExecuteType(MatchType matchType) {
    if (matchType < MatchType::Yellow || matchType > MatchType::Orange) return Unknown(EnumName(matchType));
    // An offset of 2 from Yellow gives MatchBlue. The range check above matters, since an offset
    // of 6 would come out as Rocket.
    return ExecuteType(int(ExecuteType::MatchYellow) + int(matchType) - int(MatchType::Yellow));
}

ExecuteType ExecutionService::GetMagnetExecuteType(int comboType) {
    switch (comboType) {
        case ItemType::MagnetRocketComboItem: return ExecuteType::MagnetRocket;
        case ItemType::MagnetBombComboItem: return ExecuteType::MagnetBomb;
        case ItemType::PlaneMachineMagnetComboItem: return ExecuteType::PlaneMagnet;
        default: return Unknown(std::to_string(comboType));
    }
}

bool ExecutionService::IsMagnetRelated(ExecuteType executeType) {
    switch (executeType) {
        case ExecuteType::Magnet:
        case ExecuteType::MagnetRocket:
        case ExecuteType::MagnetBomb:
        case ExecuteType::DoubleMagnet:
        case ExecuteType::PlaneMagnet: return true;
        default: return false;
    }
}
