#pragma once

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Asks for the list of live events.
class EventInfoCommand final : public CommandOf<Messages::EventInfoMessage, Messages::EventInfoResponseMessage> {
public:
    explicit EventInfoCommand(std::function<void()> onSuccess = {}, std::function<void()> onFail = {})
        : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {}

private:
    void Apply(const Reply& reply) override {
        NOT_BUILT_YET("the kinds in the request, and handing the events to their services");
        if (_onSuccess) _onSuccess();
    }
    void OnFailure() override {
        if (_onFail) _onFail();
    }

    const std::function<void()> _onSuccess, _onFail;
};
