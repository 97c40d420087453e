/*
 * Sends the race's commands and keeps joins from overlapping. `isRunning` is set when a join goes
 * out and cleared by either outcome. Success passes the reply to the event service, while failure
 * starts a task on the home scene that waits and tries again.
 */
#include "events/duck_race/DuckRaceCommandHelper.h"

#include "backend/channel/TessarBackendService.h"
#include "events/duck_race/DuckRaceCommands.h"
#include "events/duck_race/DuckRaceEventService.h"

namespace {
constexpr float JoinWaitStep = 5, MaxJoinWait = 60;

DuckRaceEventService& Race() { return DuckRaceEventService::Instance(); }

struct JoinAttempts final : ApplicationScoped<JoinAttempts> {
    bool isRunning = false;
    float waitTime = 2;  // seconds; grows for the whole run
};

Routine WaitAndSendJoinCommand() {
    float& waitTime = JoinAttempts::Instance().waitTime;
    // Raised before it is used, so the waits are 7, 12, 17 seconds and so on up to 60.
    waitTime = std::min(waitTime + JoinWaitStep, MaxJoinWait);
    co_await Seconds(waitTime);
    DuckRaceCommandHelper::TrySendJoinCommand();
}

void OnJoinSuccess(const Messages::DuckRaceInfoMeta& info) {
    JoinAttempts::Instance().isRunning = false;
    Race().OnJoinSuccess(info);
}

void OnJoinFail() {
    // Must be cleared, or the repeated attempt would be turned away in `TrySendJoinCommand`. With
    // no home scene, nothing is scheduled and the next attempt has to come from another caller.
    JoinAttempts::Instance().isRunning = false;
    if (ServiceScope* const home = ScopeManager::MainSceneScope()) home->CreateTask(WaitAndSendJoinCommand());
}
}  // namespace

void DuckRaceCommandHelper::GetCurrentEventMeta() {
    TessarBackendService::Instance().Send(std::make_shared<GetDuckRaceInfoCommand>(Race().GetEventId()));
}

void DuckRaceCommandHelper::TrySendJoinCommand() {
    // The order matters: the flag is set only if a join is pending. Otherwise it would stay set
    // with no command on its way to clear it.
    if (!Race().IsJoinPending() || std::exchange(JoinAttempts::Instance().isRunning, true)) return;
    TessarBackendService::Instance().Send(std::make_shared<JoinDuckRaceCommand>(
        *Race().CurrentTry(), Race().GetMergedTryCount(), OnJoinSuccess, OnJoinFail));
}

void DuckRaceCommandHelper::TryAddSetStateCommand(CommandList& commands) {
    // Until its join is answered, the try's record still holds columns of the try before.
    if (Race().IsJoinPending()) return;
    if (const DuckRaceMetaEntity* const record = Race().CurrentTry(); record && record->Sync != 0)
        commands.push_back(std::make_shared<SetDuckRaceStateCommand>(*record));
}

void DuckRaceCommandHelper::TrySyncSetStateCommand() {
    CommandList commands;
    TryAddSetStateCommand(commands);
    if (!commands.empty()) TessarBackendService::Instance().Send(std::move(commands));
}
