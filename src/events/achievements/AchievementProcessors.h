#pragma once

#include <memory>

#include "events/achievements/AchievementProcessorBase.h"

/// Returns the processor of that kind, which listens to the champions league for as long as it lives.
std::unique_ptr<AchievementProcessorBase> CreateAchievementProcessor(AchievementType type);
