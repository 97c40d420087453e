/*
 * Replaces the version and move count of levels listed in the test's data. Initialize parses the
 * text into a table keyed by the old version, and TryUpdateLevelDataWithAbTestValues applies the
 * matching entry to a loaded level.
 */
#include "analytics/ab_tests/variants/LevelMovesAbTestService.h"

#include "app/log/LogManager.h"
#include "app/text/TextUtils.h"
#include "engine/util/Numbers.h"
#include "engine/util/Unicode.h"
#include "protocol/level/LevelData.pb.h"

LevelMovesAbTestService::Table LevelMovesAbTestService::ParseLevelMoveData(std::string_view data) {
    // Drops one closing line break, which would otherwise leave an empty line that fails the field
    // check.
    if (data.ends_with('\n')) data.remove_suffix(1);
    Table table;
    for (const std::string_view line : TextUtils::Split(data, '\n')) {
        const std::vector<std::string_view> fields = TextUtils::Split(line, ',');
        int moves = 0;
        // Fields after the third are ignored, and a level needs at least one move.
        if (fields.size() < 3 || !ParseNumber(Trim(fields[2]), moves) || moves < 1)
            throw std::invalid_argument(Format("line {0} is malformed", table.size() + 1));
        // A failed insertion leaves the size as it was, so size plus 1 is still the number of the
        // current line.
        if (!table.emplace(fields[0], AbTestLevelData{std::string(fields[1]), moves}).second)
            throw std::invalid_argument(Format("line {0} repeats a version", table.size() + 1));
    }
    return table;
}

void LevelMovesAbTestService::Initialize(const std::string& data) {
    if (data.empty()) return LogManager::LogInfo(LogTag::AbTest, "There is no level move AB test data.");
    _dataDictionary = ParseLevelMoveData(data);
}

void LevelMovesAbTestService::TryUpdateLevelDataWithAbTestValues(Data::Level::LevelData& levelData) const {
    const auto found = _dataDictionary.find(levelData.version());
    if (found == _dataDictionary.end()) return;
    // The key is overwritten here, so a second call would look up the new version instead.
    levelData.set_version(found->second.LevelVersion);
    levelData.set_move(found->second.LevelMove);
}
