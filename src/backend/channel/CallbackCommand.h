#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"

/// A command that only hands its outcome to one callback: a status and `Results`, which are empty after a failure.
template <class RequestMessage, class ReplyMessage, class... Results>
class CallbackCommand : public CommandOf<RequestMessage, ReplyMessage> {
public:
    using OnResponse = CommandCallback<int, Results...>;

    explicit CallbackCommand(OnResponse onResponse) : _onResponse(std::move(onResponse)) {}

protected:
    void OnFailure() override { _onResponse(Command::ResultConnectionFailure, std::remove_cvref_t<Results>()...); }

    const OnResponse _onResponse;
};
