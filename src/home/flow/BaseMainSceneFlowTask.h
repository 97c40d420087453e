#pragma once

#include "app/flow/FlowTask.h"

/// Base of the home lane's tasks. Each waits until the episode page is shown, no dialog is open and the home logic lock
/// is free, then one second more with the pages locked.
class BaseMainSceneFlowTask : public FlowTask {
public:
    explicit BaseMainSceneFlowTask(MainSceneFlowTaskOrder order) : FlowTask(int(order)) {}

    void Register(FlowTaskFlags flags = {}) { Register(FlowTaskLaneType::MainScene, flags); }
    /// Always registers on the home lane.
    void Register(FlowTaskLaneType, FlowTaskFlags flags) override {
        FlowTask::Register(FlowTaskLaneType::MainScene, flags);
    }

    Routine BeforeRun() override;
    /// Returns the wait before the task runs; nullopt means no wait.
    virtual std::optional<Wait> DelayBeforeRunSeconds() const;
    virtual Routine DelayBeforeRun();
    virtual Routine WaitUntilEpisodePageIsAvailable();

protected:
    /// Raises and lowers the locks of all the home scene's buttons. A task that keeps them locked until its turn
    /// derives from `PromptFlowTask` instead, which gives the locks back by itself.
    static void DefaultLockIncrease();
    static void DefaultLockDecrease();
};

/// For tasks that open a dialog; they skip the one-second delay.
class BaseMainSceneDialogFlowTask : public BaseMainSceneFlowTask {
public:
    using BaseMainSceneFlowTask::BaseMainSceneFlowTask;
    std::optional<Wait> DelayBeforeRunSeconds() const override { return std::nullopt; }
};
