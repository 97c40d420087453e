#pragma once

#include "event_ui/frame/EventDialogFlowTask.h"

/// After a won level: shows its magnet score on the duel's display.
class LightningDuelProgressFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    explicit LightningDuelProgressFlowTask(int progress)
        : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::LightningDuelProgress), _progress(progress) {}

    Routine Run() override;

private:
    const int _progress;
};

class LightningDuelShowResultDialogFlowTask final : public EventDialogFlowTask {
public:
    LightningDuelShowResultDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::LightningDuelShowResultDialog) {}
    bool IsAvailablePreCheck() override;

private:
    void OpenEventDialog() override;
};

/// Offers a duel. The first time, the tutorial follows.
class LightningDuelShowInfoDialogFlowTask final : public EventDialogFlowTask {
public:
    LightningDuelShowInfoDialogFlowTask() : EventDialogFlowTask(MainSceneFlowTaskOrder::LightningDuelShowInfoDialog) {}

private:
    void OpenEventDialog() override;
    Routine AfterOpening() override;
};
