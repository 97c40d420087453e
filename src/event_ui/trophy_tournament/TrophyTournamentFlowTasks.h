/*
 * Declares the tournament's main scene tasks, each giving its base class a fixed order value. The
 * progress task brings its own Run, while the three dialog tasks leave that to EventDialogFlowTask
 * and supply the opening step.
 */
#pragma once

#include "event_ui/frame/EventDialogFlowTask.h"

/// After a won level: joins the tournament if that is due, then shows the trophies.
class TrophyTournamentProgressFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    explicit TrophyTournamentProgressFlowTask(int progressCount)
        : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::TrophyTournamentProgress),
          _progressCount(progressCount) {}

    bool IsAvailablePreCheck() override;
    Routine Run() override;

private:
    // Fixed when the task is created; DoProgress later picks the clip by it.
    const int _progressCount;
};

class TrophyTournamentShowClaimDialogFlowTask final : public EventDialogFlowTask {
public:
    TrophyTournamentShowClaimDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::TrophyTournamentShowClaimDialog) {}
    // Also asked by OpenEventDialog, right before the dialog opens.
    bool IsAvailablePreCheck() override;

private:
    void OpenEventDialog() override;
};

// Opens nothing once the tournament's time is up.
class TrophyTournamentShowInfoDialogFlowTask final : public EventDialogFlowTask {
public:
    TrophyTournamentShowInfoDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::TrophyTournamentShowInfoDialog) {}

private:
    void OpenEventDialog() override;
};

class TrophyTournamentShowProgressDialogFlowTask final : public EventDialogFlowTask {
public:
    TrophyTournamentShowProgressDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::TrophyTournamentShowProgressDialog) {}

private:
    void OpenEventDialog() override;
};
