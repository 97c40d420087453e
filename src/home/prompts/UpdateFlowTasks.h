#pragma once

#include "app/util/LockHolds.h"
#include "home/flow/BaseMainSceneFlowTask.h"

/// Opens the forced-update dialog at once and never ends, so that no other home task runs.
class ForcedUpdateFlowTask final : public BaseMainSceneFlowTask {
public:
    ForcedUpdateFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::ForcedUpdate) {}

    Routine BeforeRun() override { co_return; }
    Routine Run() override;
};

/// Opens the dialog that offers more levels. The home scene's buttons are locked until then.
class UpdateAvailableFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    UpdateAvailableFlowTask() : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::UpdateAvailable) {}

    void OnLaneStarted() override;
    Routine Run() override;
    void Kill() override { _buttonLocks.Release(); }

private:
    LockHolds _buttonLocks;
};
