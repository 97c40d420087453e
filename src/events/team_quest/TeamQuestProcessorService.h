#pragma once

#include "events/team_quest/TeamQuestProcessor.h"

/// Keeps the processor of the held quest alive for as long as that quest can gain progress.
class TeamQuestProcessorService final : public ApplicationScoped<TeamQuestProcessorService> {
public:
    void Initialize();
    void Destroy() override;

    /// A processor that already counts the held quest goes on, with what it has collected in the current level.
    void TryStartCurrentProcessor();
    /// Call after each team state. A change of the held quest resets the progress.
    void TrySwitchCurrentQuest(TeamQuestQuestType oldType);
    void Stop();

private:
    std::unique_ptr<TeamQuestProcessor> _processor;
    Subscription _stateChanged;
};
