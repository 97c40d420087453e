#pragma once

#include "analytics/client/AnalyticsProxy.h"
#include "app/scopes/ServiceScope.h"

/// Creates the proxy that suits the platform, on an object that outlives the scenes, and passes on its callbacks.
class AnalyticsFacade final : public ApplicationScoped<AnalyticsFacade> {
public:
    static constexpr const char* Version = "163";

    AnalyticsFacade();

    /// Valid until `OnProxyDestroyed`.
    AnalyticsProxy& Proxy() const { return *_proxy; }

    Event<const std::string&> OnAdvertisingIdReceived, OnLog;
    /// Raised while the proxy still works; other threads must be done with it when the handlers return.
    Event<> OnProxyDestroyed;

private:
    AnalyticsProxy* _proxy = nullptr;
    Subscription _log, _advertisingId, _destroyed;
};
