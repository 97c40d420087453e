/*
 * Sends command groups one at a time. A group goes out at once if `_currentRequestHandler` is
 * empty; otherwise it waits in `_commandGroups` until `Update` finds the slot free. The handler
 * frees the slot when its response arrives, and `Update` does so when the group's `TimeoutTime`
 * has passed.
 */
#include "backend/channel/BackendService.h"

#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "backend/channel/BackendCommandHandler.h"
#include "backend/channel/ReplyReason.h"

REGISTER_COMPONENT(BackendService);

std::string BackendService::BaseUri() {
    const std::string address = Settings::Get("backend");
    return address.ends_with('/') ? address : address + "/";
}

void BackendService::AddToSendQueue(CommandGroup group) {
    if (_currentRequestHandler)
        _commandGroups.push_back(std::move(group));
    else
        PerformSend(std::move(group));
}

void BackendService::ReplyReceived(const BackendCommandHandler& handler) {
    // The comparison keeps a handler that has been replaced from freeing its successor's slot.
    if (_currentRequestHandler.get() == &handler) _currentRequestHandler = nullptr;
}

void BackendService::ReplyCancelled(BackendCommandHandler& handler) {
    if (_currentRequestHandler.get() == &handler) std::exchange(_currentRequestHandler, nullptr)->CancelCallbacks();
}

void BackendService::ClearSendQueue() {
    // Both members are emptied before any command fails, so groups sent from failure callbacks are
    // not cancelled along with the old ones.
    const auto current = std::exchange(_currentRequestHandler, nullptr);
    const auto queued = std::exchange(_commandGroups, {});
    if (current) current->FailCommands(ReplyReason::Cancelled);
    for (const CommandGroup& group : queued) group.FailCommands(ReplyReason::Cancelled);
}

void BackendService::Update() {
    if (const auto handler = _currentRequestHandler) {
        if (Time::Real() < handler->Group().TimeoutTime) return;
        // The slot is still taken here, so whatever a failure callback sends joins the end of the
        // queue.
        handler->FailCommands(ReplyReason::InternalTimeout);
        ReplyCancelled(*handler);
    }
    if (_currentRequestHandler || _commandGroups.empty()) return;
    CommandGroup next = std::move(_commandGroups.front());
    _commandGroups.pop_front();
    PerformSend(std::move(next));
}

void BackendService::PerformSend(CommandGroup group) {
    if (group.Commands.empty()) return LogManager::LogWarning(LogTag::Backend, "Empty request arrived and stopped.");
    group.CalculateTimeout();
    const auto handler = std::make_shared<BackendCommandHandler>(++_requestNo, std::move(group));
    // Must be set before sending, since a failed build frees the slot through `ReplyCancelled`.
    _currentRequestHandler = handler;
    handler->SendRequest();
}
