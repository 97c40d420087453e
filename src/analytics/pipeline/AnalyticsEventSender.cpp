#include "analytics/pipeline/AnalyticsEventSender.h"

#include <pthread.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "analytics/pipeline/AnalyticsAPIService.h"
#include "app/log/LogManager.h"
#include "engine/core/World.h"

namespace {

constexpr std::chrono::milliseconds PassInterval(100);

class Sender {
public:
    ~Sender() { Stop(); }

    bool IsStarted() const { return _api != nullptr; }

    void Start(AnalyticsAPIService& api) {
        _api = &api;
        _isRunning = true;
        _eventThread = std::thread([this] { Run(); });
        pthread_setname_np(_eventThread.native_handle(), "EventThread");
    }

    void Stop() {
        if (!_eventThread.joinable()) return;
        {
            const std::lock_guard lock(_locker);
            _isRunning = false;
        }
        _stopped.notify_one();
        _eventThread.join();
        _api = nullptr;
    }

    void Enqueue(AnalyticsEvent event) {
        const std::lock_guard lock(_locker);
        _eventQueue.push_back(std::move(event));
    }

    void Clear() {
        const std::lock_guard lock(_locker);
        _eventQueue.clear();
    }

    void ConsumeEventQueue() {
        const std::lock_guard pass(_passLock);
        while (std::optional<AnalyticsEvent> event = Dequeue()) {
            try {
                if (!_api->SendEvent(*event)) return Enqueue(std::move(*event));
            } catch (const std::exception& e) {
                LogManager::LogWarning(LogTag::Analytics, "Can not consume event " + event->n + ", Error:" + e.what());
            }
        }
    }

private:
    void Run() {
        while (SleepWhileRunning())
            if (_api->Ready()) ConsumeEventQueue();
    }

    bool SleepWhileRunning() {
        std::unique_lock lock(_locker);
        return !_stopped.wait_for(lock, PassInterval, [this] { return !_isRunning; });
    }

    std::optional<AnalyticsEvent> Dequeue() {
        const std::lock_guard lock(_locker);
        if (_eventQueue.empty()) return std::nullopt;
        AnalyticsEvent event = std::move(_eventQueue.front());
        _eventQueue.pop_front();
        return event;
    }

    AnalyticsAPIService* _api = nullptr;  // changes only while there is no thread
    std::thread _eventThread;
    std::mutex _passLock;  // one pass at a time, so that a pause can't overtake or strand the event in flight
    std::mutex _locker;    // guards the fields below; never held while the client is called
    std::condition_variable _stopped;
    std::deque<AnalyticsEvent> _eventQueue;
    bool _isRunning = false;
};

Sender sender;

const EngineReset resetSender([] {
    sender.Stop();
    sender.Clear();
});

}  // namespace

void AnalyticsEventSender::Init() {
    if (sender.IsStarted()) return;
    LogManager::LogInfo(LogTag::Analytics, "Event Sender is started.");
    sender.Start(AnalyticsAPIService::Instance());
}

void AnalyticsEventSender::SendEventThreaded(AnalyticsEvent event) {
    if (!event.n.empty()) sender.Enqueue(std::move(event));
}

void AnalyticsEventSender::ConsumeEventsInstantly() {
    if (sender.IsStarted()) sender.ConsumeEventQueue();
}

void AnalyticsEventSender::Dispose() {
    LogManager::LogInfo(LogTag::Analytics, "Event Sender is disposed.");
    ConsumeEventsInstantly();
    sender.Stop();
}
