#pragma once

#include "board/loading/LevelDataService.h"

namespace LevelDifficulty {
/// Returns the name used in analytics, or an empty string for anything but main levels.
inline const char* ToLevelDifficultyName(int levelDifficulty, int levelType) {
    constexpr const char* names[] = {"normal", "hard", "super_hard"};
    return levelType == LevelType::Main && levelDifficulty >= Normal && levelDifficulty <= SuperHard
               ? names[levelDifficulty]
               : "";
}
}  // namespace LevelDifficulty
