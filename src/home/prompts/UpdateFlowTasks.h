#pragma once

#include "home/prompts/PromptFlowTask.h"

/// Opens the forced-update dialog at once and never ends, so that no other home task runs.
class ForcedUpdateFlowTask final : public BaseMainSceneFlowTask {
public:
    ForcedUpdateFlowTask() : BaseMainSceneFlowTask(MainSceneFlowTaskOrder::ForcedUpdate) {}

    Routine BeforeRun() override { co_return; }
    Routine Run() override;
};

/// Opens the dialog that offers more levels.
class UpdateAvailableFlowTask final : public PromptFlowTask {
public:
    UpdateAvailableFlowTask() : PromptFlowTask(MainSceneFlowTaskOrder::UpdateAvailable) {}

    Routine Run() override;
};
