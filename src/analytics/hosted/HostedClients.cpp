/*
 * Holds the two hosted clients that the other services share, creating a local one when a getter
 * finds none.
 */
#include "analytics/hosted/HostedClients.h"

#include "analytics/local/LocalHostedClients.h"
#include "engine/core/World.h"

// No lock guards these pointers, so setting them and their first use belong on one thread.
static std::shared_ptr<HostedAnalyticsClient> analytics;
static std::shared_ptr<AttributionClient> attribution;

static const EngineReset forgetClients([] {
    analytics.reset();
    attribution.reset();
});

// Replaces the client for later calls; whoever already holds the old pointer keeps using it.
void HostedClients::Set(std::shared_ptr<HostedAnalyticsClient> client) { analytics = std::move(client); }
void HostedClients::Set(std::shared_ptr<AttributionClient> client) { attribution = std::move(client); }

std::shared_ptr<HostedAnalyticsClient> HostedClients::Analytics() {
    if (!analytics) analytics = std::make_shared<LocalHostedAnalyticsClient>();
    return analytics;
}

AttributionClient& HostedClients::Attribution() {
    if (!attribution) attribution = std::make_shared<LocalAttributionClient>();
    // The reference is good until the client is replaced or the engine reset drops it, so fetch it
    // anew for each use.
    return *attribution;
}
