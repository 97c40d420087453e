#include "analytics/client/AndroidAnalyticsProxy.h"

REGISTER_COMPONENT(AndroidAnalyticsProxy);

static BridgeValue TextOrNull(const std::optional<std::string>& text) {
    return text ? BridgeValue(*text) : BridgeValue();
}

static BridgeValue TextOrNull(std::optional<int> number) {
    return number ? BridgeValue(std::to_string(*number)) : BridgeValue();
}

void AndroidAnalyticsProxy::SetMaster(const SceneObject& master) {
    _client = std::get<std::shared_ptr<BridgeObject>>(
        Bridge::CallStatic(FactoryClass, "getAnalyticsInstance", {master.Name()}));
}

void AndroidAnalyticsProxy::StartVelmarAPISession(const std::string& apiKey, VelmarAnalyticsMode mode) {
    _client->Call("startVelmarAPI",
                  {apiKey, std::string(mode == VelmarAnalyticsMode::Production ? "production" : "test")});
}

void AndroidAnalyticsProxy::SendEvent(const AnalyticsEvent& event) {
    _client->Call("sendEvent", {event.n, TextOrNull(event.l), TextOrNull(event.v), TextOrNull(event.st1),
                                TextOrNull(event.st2), TextOrNull(event.st3), TextOrNull(event.data)});
}

std::string AndroidAnalyticsProxy::CallForText(const std::string& method) {
    const BridgeValue result = _client->Call(method);
    const std::string* const text = std::get_if<std::string>(&result);
    return text ? *text : "";
}
