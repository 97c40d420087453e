#pragma once

#include "home/prompts/PromptFlowTask.h"

/// Presents the most important of the newly earned achievements, and marks all of them as shown.
class AchievementsOnChampionsLeagueFlowTask final : public PromptFlowTask {
public:
    AchievementsOnChampionsLeagueFlowTask() : PromptFlowTask(MainSceneFlowTaskOrder::AchievementsOnChampionsLeague) {}

    Routine Run() override;
};
