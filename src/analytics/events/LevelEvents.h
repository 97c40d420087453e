/*
 * Declares the events about playing a level, without pulling in the headers of the level code.
 */
#pragma once

#include <optional>
#include <string>

// Declared without their values, which is enough to pass them by value.
enum class LevelStartReason;
enum class LevelEndReason;

// The first three are sent through `LevelStatistics`.
namespace TessarAnalytics {

void LevelStartData(const std::string& where);
void LevelEndData(int usedMoves, LevelStartReason levelStartReason, LevelEndReason levelEndReason,
                  int pmProgressAtLevelEnd, int score);
void BoosterUseData(std::optional<std::string> usedMove, const std::string& boosterName);
void SendSetLevelMoveSegment(const std::string& newSegment, const std::string& oldSegment, int reason);

}  // namespace TessarAnalytics
