#pragma once

#include "event_ui/frame/EventDialogFlowTask.h"

/// Flies a won level's cubes into the marathon's bar and shows the steps that they complete.
class MarathonProgressFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    /// `gainedProgress` includes the multiplier.
    MarathonProgressFlowTask(int eventId, int gainedProgress, int scoreMultiplier)
        : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::MarathonProgress),
          _eventId(eventId),
          _gainedProgress(gainedProgress),
          _scoreMultiplier(scoreMultiplier) {}

    bool IsEqual(const FlowTask& other) const override { return typeid(other) == typeid(*this); }
    bool IsAvailablePreCheck() override;
    void OnLaneStarted() override;
    Routine Run() override;
    void Kill() override;

private:
    const int _eventId, _gainedProgress, _scoreMultiplier;
    LockHolds _buttonLocks;  // only if a step is completed
};

/// Pays the choices and the double score that no progress task has shown, because the game was closed or the marathon
/// has ended. Registered after a progress task, it runs right after it.
class MarathonPendingRewardFlowTask final : public PromptFlowTask {
public:
    MarathonPendingRewardFlowTask() : PromptFlowTask(MainSceneFlowTaskOrder::MarathonProgress) {}

    bool IsEqual(const FlowTask& other) const override { return typeid(other) == typeid(*this); }
    Routine Run() override;
};

class MarathonShowInfoDialogFlowTask final : public EventDialogFlowTask {
public:
    MarathonShowInfoDialogFlowTask() : EventDialogFlowTask(MainSceneFlowTaskOrder::MarathonShowInfoDialog) {}

private:
    void OpenEventDialog() override;
};
