/*
 * Reports how a level starts and ends, the boosters used in it and changes of the move segment.
 * For the first three, the level strategy supplies the level number and version, so the same code
 * serves different kinds of level. The status structs collect the payload of the start and end
 * events, and `Send` queues the result.
 */
#include "analytics/events/LevelEvents.h"

#include "analytics/events/EventBasics.h"
#include "analytics/payloads/JsonBaseData.h"
#include "analytics/payloads/JsonInventory.h"
#include "analytics/payloads/LevelEndStatus.h"
#include "analytics/payloads/LevelRecords.h"
#include "analytics/payloads/LevelStartStatus.h"
#include "board/Level.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

namespace {

// The end code travels in `st1` and the win state in the payload.
struct Outcome {
    int endCode;
    int winState;
};

// Only a win asks the strategy for its end code; the failures have fixed ones. Running out of
// possible moves is the one reason with win state -1, and reasons not listed share -4.
Outcome OutcomeOf(LevelEndReason reason) {
    switch (reason) {
        case LevelEndReason::Win: return {LevelStrategyService::Instance().GetLevelWinAnalyticsState(), 1};
        case LevelEndReason::FailMove: return {0, 0};
        case LevelEndReason::FailQuit: return {-1, 0};
        case LevelEndReason::FailNoPossibleMoves: return {-2, -1};
        case LevelEndReason::FailKill: return {-3, 0};
        default: return {-4, 0};
    }
}

}  // namespace

void TessarAnalytics::LevelStartData(const std::string& where) {
    LevelStrategyService& strategy = LevelStrategyService::Instance();
    // The strategy has to fill the status before it is turned into JSON below. `Level` must
    // already hold its data, which is read for `st1`.
    LevelStartStatus status;
    strategy.FillLevelStartStatusData(status);
    Send({.n = "LevelStart",
          .l = strategy.GetLevelNoForAnalytics(),
          .v = GetUserMainLevelNo(),
          .st1 = JoinNumbers(Level::Instance().Data->planemachinetargets(), ","),
          .st2 = where,
          .st3 = strategy.GetLevelVersion()},
         status.ToJson());
}

void TessarAnalytics::LevelEndData(int usedMoves, LevelStartReason levelStartReason, LevelEndReason levelEndReason,
                                   int pmProgressAtLevelEnd, int score) {
    LevelStrategyService& strategy = LevelStrategyService::Instance();
    const Outcome outcome = OutcomeOf(levelEndReason);
    const LevelEndStatus status{.pmProgressAtLevelEnd = pmProgressAtLevelEnd,
                                .score = score,
                                .where = EnumName(levelStartReason),
                                .levelStatus = EnumName(levelEndReason),
                                .winState = outcome.winState};
    // Here `v` carries the moves used, not the main level as in the start event. The level number
    // also comes from a different strategy call than at the start.
    Send({.n = "LevelEnd",
          .l = strategy.GetLevelNoForLevelEndAnalytics(),
          .v = usedMoves,
          .st1 = std::to_string(outcome.endCode),
          .st2 = std::to_string(strategy.GetLevelMove()),
          .st3 = strategy.GetLevelVersion()},
         status.Serialize());
}

void TessarAnalytics::BoosterUseData(std::optional<std::string> usedMove, const std::string& boosterName) {
    LevelStrategyService& strategy = LevelStrategyService::Instance();
    // A missing `usedMove` leaves `st1` unset. The payload starts from the session data, not from
    // the base data of the segment event.
    Send({.n = "BoosterUse",
          .l = strategy.GetLevelNoForLevelEndAnalytics(),
          .v = GetUserMainLevelNo(),
          .st1 = std::move(usedMove),
          .st2 = boosterName,
          .st3 = strategy.GetLevelVersion()},
         With(JsonSessionData::Fields(),
              {{"inventory", JsonInventory(true).Serialize()}, {"level_info", JsonLevelInfo()}}));
}

void TessarAnalytics::SendSetLevelMoveSegment(const std::string& newSegment, const std::string& oldSegment,
                                              int reason) {
    // The level is set explicitly, because `Send` would otherwise write minus the league level
    // while a league is played.
    Send({.n = "SetLevelMoveSegment", .l = GetUserMainLevelNo(), .v = reason, .st1 = newSegment, .st2 = oldSegment},
         JsonBaseData::Fields());
}
