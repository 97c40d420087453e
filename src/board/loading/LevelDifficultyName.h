#pragma once

#include "board/loading/LevelDataService.h"

namespace LevelDifficulty {
/// For reports; empty for all but the main levels.
inline const char* ToLevelDifficultyName(int levelDifficulty, int levelType) {
    constexpr const char* names[] = {"normal", "hard", "super_hard"};
    return levelType == LevelType::Main && levelDifficulty >= Normal && levelDifficulty <= SuperHard
               ? names[levelDifficulty]
               : "";
}
}  // namespace LevelDifficulty
