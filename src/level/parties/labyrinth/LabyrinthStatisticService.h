#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/util/Json.h"

/// A labyrinth reports its end as one level. This adds up the statistics of its steps, and keeps a row for each.
class LabyrinthStatisticService final : public GamePlayScoped<LabyrinthStatisticService> {
public:
    /// There must be an active labyrinth.
    LabyrinthStatisticService();

    /// Keeps the first reason.
    void SetLevelStartReason(const std::string& levelStartReason);
    /// Call it once at the end of a step, passed or not, after the stage has advanced.
    void IncreaseStates();
    /// Writes the totals and the rows into a level-end record.
    void UpdateJsonObject(Json& json) const;

private:
    struct Stage {
        int enterIndex = 0, exitIndex = 0, movesMade = 0;
    };

    void RecordPassedStage();
    void AddTotals();
    Json TunnelStages() const;

    Json _totals = Json::Object();
    std::vector<Stage> _stages;
    int _stepsPaidBefore = 0;  // the stored number has already changed when the end is reported
    std::string _levelStartReason;
};
