#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <utility>
#include <vector>

/// Engine-internal: a list of handlers that may change while it is being called.
namespace detail {

struct HandlerBase {
    HandlerBase() { ++Count; }
    HandlerBase(const HandlerBase&) = delete;
    ~HandlerBase() { --Count; }
    bool IsOver() const { return removed || (original && original->removed); }
    bool removed = false;
    // Set on a handler copied from another event; it ends with the original.
    std::shared_ptr<const HandlerBase> original;
    static inline int Count = 0;  // across all events; tests use it to find leaked handlers
};

class HandlerList {
public:
    virtual ~HandlerList() = default;
    virtual void SweepWhenIdle() = 0;
};

void ReportHandlerException(const std::type_info& handler);  // logs the exception being handled, with its origin

}  // namespace detail

/// Unsubscribes when destroyed or reassigned. Keep it as a member, so that the handler can't outlive its object.
class [[nodiscard]] Subscription {
public:
    Subscription() = default;
    Subscription(std::weak_ptr<detail::HandlerList> list, std::weak_ptr<detail::HandlerBase> handler)
        : _list(std::move(list)), _handler(std::move(handler)) {}
    Subscription(Subscription&&) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            End();
            _list = std::move(other._list);
            _handler = std::move(other._handler);
        }
        return *this;
    }
    ~Subscription() { End(); }

    void End() {
        const auto handler = std::exchange(_handler, {}).lock();
        const auto list = std::exchange(_list, {}).lock();
        if (handler) handler->removed = true;  // even if the list is gone: another event may hold a copy
        if (list) list->SweepWhenIdle();
    }
    explicit operator bool() const {
        const auto handler = _handler.lock();
        return handler && !handler->removed;
    }

private:
    std::weak_ptr<detail::HandlerList> _list;
    std::weak_ptr<detail::HandlerBase> _handler;
};

/// Calls its handlers at once, in the order of subscription. A handler may subscribe, unsubscribe, raise and destroy
/// anything, the event's owner included: one added meanwhile waits for the next raise, one removed meanwhile and not
/// yet reached is skipped.
template <class... Args> class Event {
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    [[nodiscard]] Subscription Subscribe(Handler handler) {
        if (!_list) _list = std::make_shared<List>();
        _list->entries.push_back(std::make_shared<Entry>());
        _list->entries.back()->handler = std::move(handler);
        return {_list, _list->entries.back()};
    }

    void Raise(Args... args) const {
        const std::shared_ptr<List> list = _list;  // outlives the event's owner
        if (!list || list->entries.empty()) return;
        ++list->depth;
        for (size_t i = 0, count = list->entries.size(); i < count && i < list->entries.size(); ++i) {
            const std::shared_ptr<Entry> entry = list->entries[i];
            if (entry->IsOver()) continue;
            try {
                entry->handler(args...);
            } catch (...) {
                detail::ReportHandlerException(entry->handler.target_type());
            }
        }
        if (--list->depth == 0) list->Sweep();
    }

    /// Drops all handlers; their subscriptions become empty.
    void Clear() {
        if (!_list) return;
        for (auto& entry : _list->entries) entry->removed = true;
        _list = nullptr;
    }

    /// Adds the handlers held by `other` at this moment; they end with their subscriptions there, or when this event is
    /// cleared.
    void CopyHandlersFrom(const Event& other) {
        if (!other._list) return;
        if (!_list) _list = std::make_shared<List>();
        const auto copies = other._list->entries;
        for (auto& entry : copies) {
            if (entry->IsOver()) continue;
            const auto& copy = _list->entries.emplace_back(std::make_shared<Entry>());
            copy->handler = entry->handler;
            copy->original = entry->original ? entry->original : entry;
        }
    }

    bool HasHandlers() const {
        if (_list)
            for (auto& entry : _list->entries)
                if (!entry->IsOver()) return true;
        return false;
    }

private:
    struct Entry : detail::HandlerBase {
        Handler handler;
    };
    struct List : detail::HandlerList {
        std::vector<std::shared_ptr<Entry>> entries;
        int depth = 0;

        void SweepWhenIdle() override {
            if (depth == 0) Sweep();
        }
        void Sweep() {
            std::vector<std::shared_ptr<Entry>> dead;  // destroying a handler's captures may unsubscribe others
            for (size_t i = 0; i < entries.size();) {
                if (!entries[i]->IsOver()) {
                    ++i;
                    continue;
                }
                dead.push_back(std::move(entries[i]));
                entries.erase(entries.begin() + long(i));
            }
        }
    };

    std::shared_ptr<List> _list;
};

/// Holds one handler, which may replace or clear itself while it runs. Calling an empty callback does nothing.
/// Exceptions from the handler are caught and logged.
template <class... Args> class Callback {
public:
    Callback() = default;
    template <class F>
        requires std::invocable<F&, Args...>
    Callback(F handler) : _handler(std::make_shared<std::function<void(Args...)>>(std::move(handler))) {}

    void operator()(Args... args) const {
        const auto handler = _handler;  // the handler may reassign this callback
        if (!handler || !*handler) return;
        try {
            (*handler)(args...);
        } catch (...) {
            detail::ReportHandlerException(handler->target_type());
        }
    }
    explicit operator bool() const { return _handler && *_handler; }
    void Clear() { _handler = nullptr; }

private:
    std::shared_ptr<std::function<void(Args...)>> _handler;
};
