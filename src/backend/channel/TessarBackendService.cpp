#include "backend/channel/TessarBackendService.h"

#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "app/scene/SceneManager.h"
#include "app/util/RoutineConstants.h"
#include "backend/channel/BackendService.h"
#include "backend/channel/ReplyReason.h"
#include "backend/session/LoginCommand.h"
#include "backend/session/PingCommand.h"
#include "backend/session/SyncFullCommand.h"
#include "data/user/UserService.h"

void TessarBackendService::Send(CommandGroup group) {
    if (!NetworkUtils::IsThereConnection()) {
        LogManager::LogWarning(LogTag::Backend, "The engine reports no internet, so the commands are failed.");
        return group.FailCommands(ReplyReason::NoConnection);
    }
    if (!_isHoldingBack && UserService::Instance().UserId() != 0)
        return BackendService::Instance().AddToSendQueue(std::move(group));
    (_isHoldingBack ? _heldBackCommandGroups : _waitingCommandGroups).push_back(std::move(group));
    if (!_isHoldingBack) StartWaitAndSend();
}

void TessarBackendService::Ping() { Send(std::make_shared<PingCommand>()); }

void TessarBackendService::RequestFullSync(const CommandGroup& refused) {
    if (_fullSyncsInARow >= MaxFullSyncsInARow && Time::Game() < _nextFullSyncTime) {
        LogManager::LogWarning(LogTag::Backend, "Full syncs don't help at the moment.");
        return refused.FailCommands(ReplyReason::FullSyncRequired);
    }
    ++_fullSyncsInARow;
    _nextFullSyncTime = Time::Game() + FullSyncInterval;

    // The ended commands are told first, so that the inventory that is sent includes their refunds. Whatever they send
    // in turn waits behind the full sync.
    _isHoldingBack = true;
    EndActiveCommands(refused, ReplyReason::FullSyncRequired);
    _isHoldingBack = false;

    CommandList commands;
    if (IsPingNeeded) commands.push_back(std::make_shared<PingCommand>());
    commands.push_back(std::make_shared<SyncFullCommand>());
    Send(std::move(commands));
    StartWaitAndSend();
}

void TessarBackendService::OnRequestAccepted(const CommandGroup& group) {
    const auto isFullSync = [](const auto& command) { return dynamic_cast<const SyncFullCommand*>(command.get()); };
    if (std::ranges::none_of(group.Commands, isFullSync)) _fullSyncsInARow = 0;
}

void TessarBackendService::SignOut(const CommandGroup& refused) {
    // The dropped commands are told while the player's own database is still open, so that a refund or a "send again"
    // flag reaches it. Whatever they send in turn waits behind the ping.
    _isHoldingBack = true;
    if (_heldBackCommandGroups.empty()) Ping();  // otherwise that of the last refusal is still waiting
    EndActiveCommands(refused, ReplyReason::Cancelled);
    // While the server refuses the token of each new login, the home scenes in between would pile up their requests.
    for (const CommandGroup& group : std::exchange(_waitingCommandGroups, {}))
        group.FailCommands(ReplyReason::Cancelled);
    _isHoldingBack = false;

    UserService::SetUser(0, "");
    SceneManager::Instance().OpenMainScene();
    StartWaitAndSend();
}

void TessarBackendService::EndActiveCommands(const CommandGroup& refused, ReplyReason reason) {
    StopWaitAndSend();
    refused.FailCommands(reason);
    BackendService::Instance().ClearSendQueue();
}

bool TessarBackendService::IsIdle() const { return !IsAnyGroupWaiting() && BackendService::Instance().IsIdle(); }

void TessarBackendService::StartWaitAndSend() {
    if (!IsAnyGroupWaiting() || (_waitAndSendTask && _waitAndSendTask->IsRunning())) return;
    const auto task = _waitAndSendTask = Scope()->CreateTask(WaitAndSend(), false);
    task->Start();
}

void TessarBackendService::StopWaitAndSend() {
    if (const auto task = std::exchange(_waitAndSendTask, nullptr)) task->Destroy();
    ClearActiveLoginCommand();
}

Routine TessarBackendService::WaitAndSend() {
    while (AnalyticsCommonDataService::Instance().DeviceId.empty()) co_await RoutineConstants::OneSecond;
    while (UserService::Instance().UserId() == 0) {
        CheckAndSendLoginMessage();
        co_await RoutineConstants::OneSecond;
    }
    for (auto* const groups : {&_heldBackCommandGroups, &_waitingCommandGroups})
        for (CommandGroup& group : std::exchange(*groups, {}))
            BackendService::Instance().AddToSendQueue(std::move(group));
}

void TessarBackendService::CheckAndSendLoginMessage() {
    if (Time::Game() < _nextLoginTryTime || _isLoginInFlight) return;
    _isLoginInFlight = true;
    _nextLoginTryTime = Time::Game() + LoginRequestInterval;
    BackendService::Instance().AddToSendQueue(CommandGroup({std::make_shared<LoginCommand>()}));
}
