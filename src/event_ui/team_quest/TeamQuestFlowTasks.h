#pragma once

#include "home/prompts/PromptFlowTask.h"

enum class TeamQuestQuestType;

/// Flies the progress that the held quest has gained into the event's display.
class TeamQuestProgressFlowTask final : public BaseMainSceneFlowTask {
public:
    TeamQuestProgressFlowTask(int progressAmount, TeamQuestQuestType questType)
        : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::TeamQuestProgress),
          _progressAmount(progressAmount),
          _questType(questType) {}

    /// If such a task waits or runs already, that one takes over the amount.
    void RegisterOrMerge();
    bool IsAvailablePreCheck() override;
    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    Routine Run() override;

private:
    int _progressAmount;
    const TeamQuestQuestType _questType;
};

/// Opens the info dialog for a new event, a completed quest or a result. It keeps its event current until then.
class TeamQuestShowInfoDialogFlowTask final : public PromptFlowTask {
public:
    /// `onCompleted` runs when the dialog has closed, unless it closed because it got no answer.
    explicit TeamQuestShowInfoDialogFlowTask(int64_t eventId, std::function<void(int64_t)> onCompleted = {})
        : PromptFlowTask(MainSceneFlowTaskOrder::TeamQuestShowInfoDialog),
          EventId(eventId),
          _onCompleted(std::move(onCompleted)) {}

    const int64_t EventId;

    /// Refused while a task for the same event waits or runs.
    void TryRegister();
    bool IsEqual(const FlowTask& other) const override;
    bool OnLaneStartedPreCheck() override { return true; }
    void OnLaneStarted() override;
    bool IsAvailablePreCheck() override;
    std::optional<Wait> DelayBeforeRunSeconds() const override { return Seconds(1); }
    Routine Run() override;
    void Kill() override;

private:
    const std::function<void(int64_t)> _onCompleted;
    LockHold _eventLock;
};
