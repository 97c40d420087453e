#pragma once

#include <functional>

/// How a command calls its caller back. Calling an empty one does nothing. Unlike a `Callback` it lets exceptions pass:
/// the command then fails and calls back again with the failure, so that nobody waits for an answer for ever.
template <class... Args> class CommandCallback {
public:
    CommandCallback() = default;
    template <class F>
        requires std::invocable<F&, Args...>
    CommandCallback(F handler) : _handler(std::move(handler)) {}

    void operator()(Args... args) const {
        if (_handler) _handler(args...);
    }

private:
    std::function<void(Args...)> _handler;
};
