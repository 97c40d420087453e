/*
 * Translates the proxy's calls into bridge calls on one client object, which is fetched on first
 * use and then kept. Stopping, pausing and resuming skip the client if it was never fetched, so
 * they do not create one.
 */
#include "analytics/client/AndroidAnalyticsProxy.h"

REGISTER_COMPONENT(AndroidAnalyticsProxy);

// An unset field crosses the bridge as null, which keeps it distinct from an empty text.
static BridgeValue TextOrNull(const std::optional<std::string>& text) {
    return text ? BridgeValue(*text) : BridgeValue();
}

static BridgeValue TextOrNull(std::optional<int> number) {
    return number ? BridgeValue(std::to_string(*number)) : BridgeValue();
}

BridgeObject& AndroidAnalyticsProxy::Client() {
    if (!_client)
        _client = std::get<std::shared_ptr<BridgeObject>>(
            Bridge::CallStatic(FactoryClass, "getAnalyticsInstance", {Object()->Name()}));
    return *_client;
}

void AndroidAnalyticsProxy::StartVelmarAPISession(const std::string& apiKey, VelmarAnalyticsMode mode) {
    Client().Call("startVelmarAPI",
                  {apiKey, std::string(mode == VelmarAnalyticsMode::Production ? "production" : "test")});
}

void AndroidAnalyticsProxy::SendEvent(const AnalyticsEvent& event) {
    // The arguments are positional, so unset fields must still be passed to keep the later ones in
    // place.
    Client().Call("sendEvent", {event.n, TextOrNull(event.l), TextOrNull(event.v), TextOrNull(event.st1),
                                TextOrNull(event.st2), TextOrNull(event.st3), TextOrNull(event.data)});
}

std::string AndroidAnalyticsProxy::CallForText(const std::string& method) {
    const BridgeValue result = Client().Call(method);
    // A result of another type also gives an empty string, not an exception.
    const std::string* const text = std::get_if<std::string>(&result);
    return text ? *text : "";
}
