#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"

/// Asks for the list of live events and hands each kind's entries to its service. An entry that can't be read, or a
/// service that throws, does not keep the others from running.
class EventInfoCommand final : public CommandOf<Messages::EventInfoMessage, Messages::EventInfoResponseMessage> {
public:
    explicit EventInfoCommand(CommandCallback<> onSuccess = {}, CommandCallback<> onFail = {})
        : _onSuccess(std::move(onSuccess)), _onFail(std::move(onFail)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;

    const CommandCallback<> _onSuccess, _onFail;
};
