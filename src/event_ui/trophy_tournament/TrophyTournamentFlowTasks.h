#pragma once

#include "event_ui/frame/EventDialogFlowTask.h"

enum class TrophyTournamentState;

/// After a won level: joins the tournament if this was the first win in it, then shows the trophies.
class TrophyTournamentProgressFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    /// `state` is that of the tournament when the level was won.
    TrophyTournamentProgressFlowTask(int eventId, int progressCount, TrophyTournamentState state)
        : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::TrophyTournamentProgress),
          _eventId(eventId),
          _progressCount(progressCount),
          _state(state) {}

    bool IsAvailablePreCheck() override;
    Routine Run() override;

private:
    bool ShouldJoin() const;

    const int _eventId, _progressCount;
    const TrophyTournamentState _state;
};

class TrophyTournamentShowClaimDialogFlowTask final : public EventDialogFlowTask {
public:
    TrophyTournamentShowClaimDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::TrophyTournamentShowClaimDialog) {}
    bool IsAvailablePreCheck() override;

private:
    void OpenEventDialog() override;
};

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
