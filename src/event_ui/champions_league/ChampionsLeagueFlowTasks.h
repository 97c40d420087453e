#pragma once

#include "event_ui/frame/EventDialogFlowTask.h"

namespace Tessar::Protobuf::Messages {
class ChampionsLeagueInfoMeta;
}

/// Fetches the final standings of an ended league and queues the result dialog. If that fails, the lane goes on, and
/// the next opening of the home scene tries again.
class ChampionsLeagueGetResultDataFlowTask final : public PromptFlowTask {
public:
    explicit ChampionsLeagueGetResultDataFlowTask(int64_t groupId)
        : PromptFlowTask(MainSceneFlowTaskOrder::ChampionsLeagueGetResultData), _groupId(groupId) {}

    /// Returns false if one is waiting already.
    bool RegisterOnce();
    Routine Run() override;

private:
    const int64_t _groupId;
};

class ChampionsLeagueResultDialogFlowTask final : public EventDialogFlowTask {
public:
    using Result = Tessar::Protobuf::Messages::ChampionsLeagueInfoMeta;
    explicit ChampionsLeagueResultDialogFlowTask(const Result& result);

private:
    void OpenEventDialog() override;

    const std::shared_ptr<const Result> _result;
};

/// Shows the trophies of a won round.
class ChampionsLeagueProgressFlowTask final : public BaseMainSceneDialogFlowTask {
public:
    explicit ChampionsLeagueProgressFlowTask(int progressCount)
        : BaseMainSceneDialogFlowTask(MainSceneFlowTaskOrder::ChampionsLeagueProgress), _progressCount(progressCount) {}

    Routine Run() override;

private:
    const int _progressCount;
};

/// Offers the league, and explains it after the first join.
class ChampionsLeagueJoinDialogFlowTask final : public EventDialogFlowTask {
public:
    ChampionsLeagueJoinDialogFlowTask() : EventDialogFlowTask(MainSceneFlowTaskOrder::ChampionsLeagueJoinDialog) {}

    Routine Run() override;

private:
    void OpenEventDialog() override;
    Routine AfterClosing() override;
};

/// Opens the standings.
class ChampionsLeagueShowProgressDialogFlowTask final : public EventDialogFlowTask {
public:
    ChampionsLeagueShowProgressDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::ChampionsLeagueShowProgressDialog) {}

private:
    void OpenEventDialog() override;
};
