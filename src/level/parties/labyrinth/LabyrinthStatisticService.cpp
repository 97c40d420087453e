/*
 * Gathers the numbers of each finished step into one JSON object and writes them into the run's
 * end report. `IncreaseStates` must run while the step's board and `LevelStatistics` are still
 * there, because it reads both. A passed step fills its row, and passed or not, its counts are
 * added to the totals. `UpdateJsonObject` changes nothing here, and builds the rows from the run's
 * steps and the stored stages.
 */
#include "level/parties/labyrinth/LabyrinthStatisticService.h"

#include "analytics/LevelStatistics.h"
#include "analytics/payloads/LevelRecords.h"
#include "app/files/FileService.h"
#include "app/levels/LevelType.h"
#include "board/Level.h"
#include "engine/core/Time.h"
#include "items/ItemType.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/strategies/LevelStrategyService.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

static const LabyrinthParty& Run() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }

static std::string VersionOf(int levelNo) {
    return FileService::Instance().GetLevelVersion(levelNo, LevelType::Labyrinth);
}

// An existing member is returned as it is, so the sums of earlier steps survive. The default goes
// in only the first time.
static Json& Member(Json& object, const char* key, Json whenMissing) {
    Json* const found = object.FindToChange(key);
    return found ? *found : object.Set(key, std::move(whenMissing));
}

// At the first step the key isn't there yet, so this relies on a missing member reading as 0.
static void Add(Json& object, const char* key, int64_t amount) { object.Set(key, object[key].Integer() + amount); }

// There is a row for each step from the start, so a stage's index leads directly to its row.
LabyrinthStatisticService::LabyrinthStatisticService()
    : _stages(size_t(Run().StepCount())), _stepsPaidBefore(Run().GetLastLabyrinthStep()) {}

void LabyrinthStatisticService::SetLevelStartReason(const std::string& levelStartReason) {
    // A reason that arrives after the first stage is ignored, even if none has been stored.
    if (Run().CurrentStage == 0 && _levelStartReason.empty()) _levelStartReason = levelStartReason;
}

void LabyrinthStatisticService::IncreaseStates() {
    // A failed step leaves its row alone, but its moves, items and time still count in the totals.
    if (GamePlayLabyrinthPartyService::Instance().LevelWinSequenceStarted) RecordPassedStage();
    AddTotals();
}

void LabyrinthStatisticService::RecordPassedStage() {
    // The stage has already advanced: after the first tunnel it is 1, and the row to fill is 0.
    const size_t passed = size_t(Run().CurrentStage - 1);
    // The color count is that of the first board, and later boards don't change it.
    if (passed == 0) _totals.Set("level_color_count", Level::Instance().ColorCount);
    int moves = LevelStatistics::Instance().UsedMoves;  // since the first step
    // Only the moves of this step should remain. With 20 used so far and 7 and 5 in the first two
    // rows, the third row gets 8.
    for (size_t earlier = 0; earlier < passed; ++earlier) moves -= _stages[earlier].movesMade;
    const PathExistenceFinder& paths = LevelLabyrinthPartyService::Instance().Paths;
    _stages.at(passed) = {paths.StartIndex, paths.EndIndex, moves};
}

void LabyrinthStatisticService::AddTotals() {
    LevelStatistics& step = LevelStatistics::Instance();

    Json& specials = Member(_totals, "special_items", Json::Object());
    int itemType = ItemType::RocketItem;  // the types follow each other in this order
    // Each key takes the next item type, so the order of the keys must match the enum. Inserting a
    // type between these would shift the counts that follow.
    for (const char* const key : {"r", "b", "m", "p", "rr", "br", "bb", "mr", "mb", "mm", "pr", "pb"})
        Add(specials, key, std::ssize(step.SpecialItems[itemType++]));

    Json& cubes = Member(_totals, "cube_items", Json::Object());
    int color = int(MatchType::Yellow);
    // The colors follow the same rule, starting at yellow.
    for (const char* const key : {"y", "r", "b", "g", "p", "o"}) Add(cubes, key, step.CubeItems[MatchType(color++)]);

    Json& metrics = Member(_totals, "metrics", Json::Object());
    Add(metrics, "cube_wrong_move", step.CubeWrongMoveCount);
    Add(metrics, "item_wrong_move", step.ItemWrongMoveCount);
    Add(metrics, "swipe", step.SwipeCount);
    // Shuffles are a list of move indexes, so those of each step are appended and not summed.
    Json& shuffles = Member(metrics, "shuffle", Json::List());
    for (const int move : step.ShuffleMoveIndexes) shuffles.Add(move);

    Json& magnets = Member(_totals, "magnet_cube_explodes", Json::Object());
    for (const auto& [key, type] : {std::pair{"m", ExecuteType::Magnet},
                                    {"mr", ExecuteType::MagnetRocket},
                                    {"mb", ExecuteType::MagnetBomb},
                                    {"mm", ExecuteType::DoubleMagnet},
                                    {"mp", ExecuteType::PlaneMagnet}})
        Add(magnets, key, step.MagnetCubeExecutes[type]);

    // A start time of 0 means that the clock never started, and the step adds nothing. Otherwise
    // the fraction is cut off, so 12.9 adds 12.
    Add(_totals, "duration", step.StartTime == 0 ? 0 : int(Time::Real() - step.StartTime));
}

// Lists all steps of the run, including those not reached, which appear with zeros. Coins are
// shown only for tunnels that weren't paid before: with 2 paid earlier and 4 passed now, rows 0
// and 1 show 0, and rows 2 and 3 show their rewards.
Json LabyrinthStatisticService::TunnelStages() const {
    Json rows = Json::List();
    for (int i = 0; i < Run().StepCount(); ++i) {
        const LabyrinthPartyStep& step = Run().GetStep(i);
        const bool isPassed = i < Run().CurrentStage;
        const Stage stage = isPassed ? _stages[size_t(i)] : Stage();  // a retry leaves older rows behind
        rows.Add(JsonTunnelStage{.level_order = i,
                                 .level_no = step.LevelNo,
                                 .level_version = VersionOf(step.LevelNo),
                                 .moves_made = stage.movesMade,
                                 .status = isPassed ? "completed" : "not_completed",
                                 .reward_coins = isPassed && i >= _stepsPaidBefore ? step.RewardAmount : 0,
                                 .enter = {stage.enterIndex},
                                 .exit = {stage.exitIndex}}
                     .Serialize());
    }
    return rows;
}

void LabyrinthStatisticService::UpdateJsonObject(Json& json) const {
    json.Set("tunnel_stages", TunnelStages());
    json.Set("level_version", VersionOf(Run().FirstStepLevel()));
    for (const auto& [key, total] : _totals.Members()) json.Set(key, total);
    const int winState = LevelStrategyService::Instance().GetLevelWinAnalyticsState();
    // For other states, the status already in the record stays.
    if (winState == 1) json.Set("level_status", "Win");
    json.Set("win_state", winState);
    json.Set("where", _levelStartReason);
}
