#pragma once

#include "analytics/pipeline/AnalyticsEvent.h"

/// Queues events, and forwards them to the client in order on a thread of its own while the client is active.
class AnalyticsEventSender {
public:
    /// Starts the thread, once. Events sent earlier wait in the queue.
    static void Init();
    /// Safe from any thread; never waits for the client.
    static void SendEventThreaded(AnalyticsEvent event);
    /// Forwards what is queued before it returns, including an event that the thread is busy with.
    static void ConsumeEventsInstantly();
    /// Forwards what it still can, and ends the thread.
    static void Dispose();
};
