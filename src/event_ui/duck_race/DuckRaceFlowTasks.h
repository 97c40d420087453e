#pragma once

#include "event_ui/duck_race/DuckRaceDialogHelper.h"
#include "event_ui/frame/EventDialogFlowTask.h"

// The race's tasks on the home lane, in their order.

/// Base of those that open a dialog. They also wait for the welcome gift that may follow it.
class DuckRaceDialogFlowTask : public EventDialogFlowTask {
public:
    using EventDialogFlowTask::EventDialogFlowTask;

protected:
    Routine AfterClosing() override { return DuckRaceDialogHelper::WaitUntilGiveLifeAnimationEnded(); }
};

/// Completes a join that the player asked for on a level's retry dialog.
class DuckRaceJoinFromGameplayFlowTask final : public DuckRaceDialogFlowTask {
public:
    DuckRaceJoinFromGameplayFlowTask() : DuckRaceDialogFlowTask(MainSceneFlowTaskOrder::DuckRaceJoinFromGameplay) {}
    bool IsAvailablePreCheck() override;

private:
    void OpenEventDialog() override;
};

/// Freezes the display on the standing at the level's start, until `DuckRaceProgressFlowTask`.
class DuckRaceLockEventDisplayFlowTask final : public BaseMainSceneFlowTask {
public:
    DuckRaceLockEventDisplayFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::LockDuckRaceEventDisplay) {}
    void OnLaneStarted() override;
    Routine BeforeRun() override { co_return; }
    Routine Run() override;
};

class DuckRaceProgressFlowTask final : public BaseMainSceneFlowTask {
public:
    DuckRaceProgressFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::DuckRaceProgress) {}
    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
    Routine Run() override;
};

class DuckRaceShowBubbleFlowTask final : public BaseMainSceneFlowTask {
public:
    DuckRaceShowBubbleFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::DuckRaceShowDisplayBubble) {}
    bool IsAvailablePreCheck() override;
    std::optional<Wait> DelayBeforeRunSeconds() const override { return Seconds(0.5); }
    Routine Run() override;
};

class DuckRaceShowInfoDialogFlowTask final : public DuckRaceDialogFlowTask {
public:
    DuckRaceShowInfoDialogFlowTask(int eventId, UserFlowAction action, DuckRaceInfoOptions options)
        : DuckRaceDialogFlowTask(MainSceneFlowTaskOrder::DuckRaceShowInfoDialog),
          EventId(eventId),
          _userFlowAction(action),
          _options(options) {}

    const int EventId;

    bool IsEqual(const FlowTask& other) const override;
    std::optional<Wait> DelayBeforeRunSeconds() const override;

private:
    void OpenEventDialog() override;

    const UserFlowAction _userFlowAction;
    const DuckRaceInfoOptions _options;
};

class DuckRaceShowJoinDialogFlowTask final : public DuckRaceDialogFlowTask {
public:
    DuckRaceShowJoinDialogFlowTask() : DuckRaceDialogFlowTask(MainSceneFlowTaskOrder::DuckRaceShowJoinDialog) {}
    bool IsAvailablePreCheck() override;

private:
    void OpenEventDialog() override;
};
