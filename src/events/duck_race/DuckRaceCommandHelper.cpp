#include "events/duck_race/DuckRaceCommandHelper.h"

#include "backend/channel/TessarBackendService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "protocol/events/duckRaceInfoMessage.pb.h"
#include "protocol/events/duckRaceInfoResponseMessage.pb.h"
#include "protocol/events/joinDuckRaceMessage.pb.h"
#include "protocol/events/joinDuckRaceResponseMessage.pb.h"
#include "protocol/events/setDuckRaceStateMessage.pb.h"
#include "protocol/events/setDuckRaceStateResponseMessage.pb.h"

namespace {
constexpr float JoinWaitStep = 5, MaxJoinWait = 60;

DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }

struct JoinAttempts final : ApplicationScoped<JoinAttempts> {
    bool isRunning = false;
    float waitTime = 2;  // seconds; grows for the whole run
};

Routine WaitAndSendJoinCommand() {
    float& waitTime = JoinAttempts::Instance().waitTime;
    waitTime = std::min(waitTime + JoinWaitStep, MaxJoinWait);
    co_await Seconds(waitTime);
    DuckRaceCommandHelper::TrySendJoinCommand();
}

class GetDuckRaceInfoCommand final
    : public CommandOf<Messages::DuckRaceInfoMessage, Messages::DuckRaceInfoResponseMessage> {
public:
    explicit GetDuckRaceInfoCommand(int eventId) : _eventId(eventId) {}

private:
    void Fill(Request& request) const override { request.set_eventid(_eventId); }
    void Apply(const Reply& reply) override { Race().OnInfoMetaReceived(reply.info()); }

    const int _eventId;
};

class JoinDuckRaceCommand final
    : public CommandOf<Messages::JoinDuckRaceMessage, Messages::JoinDuckRaceResponseMessage> {
public:
    /// `mergedTryCount` is that of the try before; the server answers with the next one.
    JoinDuckRaceCommand(const DuckRaceMetaEntity& record, int mergedTryCount)
        : _record(record), _mergedTryCount(mergedTryCount) {}

private:
    void Fill(Request& request) const override {
        request.set_eventid(_record.Id);
        request.set_trycount(_mergedTryCount);
        request.set_startmainlevel(_record.StartMainLevel);
        request.set_startcllevel(_record.StartClLevel);
    }
    bool IsComplete(const Reply& reply) const override { return reply.info().opponents().opponents_size() > 0; }
    void Apply(const Reply& reply) override {
        JoinAttempts::Instance().isRunning = false;
        Race().OnJoinSuccess(reply.info());
    }
    void OnFailure() override {
        JoinAttempts::Instance().isRunning = false;
        if (ServiceScope* const home = ScopeManager::MainSceneScope()) home->CreateTask(WaitAndSendJoinCommand());
    }

    const DuckRaceMetaEntity _record;
    const int _mergedTryCount;
};

class SetDuckRaceStateCommand final
    : public CommandOf<Messages::SetDuckRaceStateMessage, Messages::SetDuckRaceStateResponseMessage> {
public:
    explicit SetDuckRaceStateCommand(const DuckRaceMetaEntity& record) : _record(record) {}

private:
    static constexpr int Accepted = 1;

    void Fill(Request& request) const override {
        request.set_eventid(_record.Id);
        request.set_state(_record.State);
        request.set_finishtime(_record.TryFinishTime);
        request.set_finishdifficulty(_record.IsRewardClaimed() ? _record.Difficulty : 0);
        request.set_startmainlevel(_record.StartMainLevel);
        request.set_startcllevel(_record.StartClLevel);
        request.set_progress(_record.Progress);
    }
    void Apply(const Reply& reply) override {
        // The answer confirms only what was sent. A later change, such as the claim, still has to reach the server.
        const DuckRaceMetaEntity* const current = Race().CurrentTry();
        if (reply.status() == Accepted && current && *current == _record) Race().OnSetStateSuccess(_record.Id);
    }

    const DuckRaceMetaEntity _record;
};
}  // namespace

void DuckRaceCommandHelper::GetCurrentEventMeta() {
    TessarBackendService::Instance().Send(std::make_shared<GetDuckRaceInfoCommand>(Race().GetEventId()));
}

void DuckRaceCommandHelper::TrySendJoinCommand() {
    if (!Race().IsJoinPending() || std::exchange(JoinAttempts::Instance().isRunning, true)) return;
    TessarBackendService::Instance().Send(
        std::make_shared<JoinDuckRaceCommand>(*Race().CurrentTry(), Race().GetMergedTryCount()));
}

void DuckRaceCommandHelper::TryAddSetStateCommand(CommandList& commands) {
    if (const DuckRaceMetaEntity* const record = Race().CurrentTry(); record && record->Sync != 0)
        commands.push_back(std::make_shared<SetDuckRaceStateCommand>(*record));
}

void DuckRaceCommandHelper::TrySyncSetStateCommand() {
    CommandList commands;
    TryAddSetStateCommand(commands);
    if (!commands.empty()) TessarBackendService::Instance().Send(std::move(commands));
}
