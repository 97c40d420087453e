/*
 * Answers the calls that the game makes over the bridge to its analytics client, choosing the
 * action by method name. The installed object first acts as the factory and returns itself as the
 * client; after that, events and device information are appended to local files, and ids come from
 * `InstallationId`.
 */
#include "analytics/local/LocalAnalyticsClient.h"

#include "analytics/client/AndroidAnalyticsProxy.h"
#include "analytics/local/InstallationId.h"
#include "analytics/payloads/JsonBuilding.h"
#include "engine/core/Application.h"
#include "engine/util/Numbers.h"

/// What a phone reports when its owner has turned advertising ids off.
static constexpr const char* NoAdvertisingId = "00000000-0000-0000-0000-000000000000";

void LocalAnalyticsClient::InstallIfMissing() {
    if (Bridge::IsInstalled(AndroidAnalyticsProxy::FactoryClass)) return;
    // It has to be owned by a `shared_ptr`, because `Call` uses `shared_from_this`.
    Bridge::Install(AndroidAnalyticsProxy::FactoryClass, std::make_shared<LocalAnalyticsClient>());
}

BridgeValue LocalAnalyticsClient::Call(const std::string& method, const BridgeArguments& arguments) {
    // Sessions, connectivity and accounts only matter to a client that uploads.
    constexpr std::string_view ignored[] = {"startVelmarAPI", "stop",      "setUserId", "resetUserId", "setOnline",
                                            "setOffline",     "clearData", "onPause",   "onResume"};
    if (method == "getAnalyticsInstance") {
        // Kept for `getAdvertisingIdAsync`, whose answer is posted to this receiver, so the
        // instance must be requested first.
        _receiverName = std::get<std::string>(arguments.at(0));
        return shared_from_this();
    }
    if (method == "getDeviceId") return InstallationId::ReadOrCreate();
    // A file of its own gives an id that differs from the device id.
    if (method == "getAnalyticsUserId") return InstallationId::ReadOrCreate("analytics/user_id");

    if (method == "sendEvent")
        WriteEvent(arguments);
    else if (method == "sendDeviceInfo")
        _deviceInfo.Append(Json::Parse(std::get<std::string>(arguments.at(0))));
    else if (method == "getAdvertisingIdAsync")
        PostMessage(_receiverName, "NativeCallAdvertisingIdReceived", NoAdvertisingId);
    else if (std::ranges::count(ignored, method) == 0)
        throw std::invalid_argument("The analytics client has no method " + method);
    // The empty result serves the handled and the ignored methods alike. A name that is in neither
    // group throws, so a misspelled method is noticed.
    return {};
}

// Expects seven arguments in the order of the indexes below; `at` throws if there are fewer.
void LocalAnalyticsClient::WriteEvent(const BridgeArguments& arguments) {
    const auto text = [&](size_t index) {
        // `get_if` gives null for an argument that isn't a string, which then becomes a default
        // `Json` instead of an exception.
        const std::string* const value = std::get_if<std::string>(&arguments.at(index));
        return value ? Json(*value) : Json();
    };
    // These arguments arrive as JSON text. Parsing them writes "12" as the number 12, and the
    // payload as an object rather than a quoted string.
    const auto parsed = [&](size_t index) { return Json::Parse(text(index).Text()); };
    _events.Append(JsonObject({{"n", text(0)},
                               {"l", parsed(1)},
                               {"v", parsed(2)},
                               {"st1", text(3)},
                               {"st2", text(4)},
                               {"st3", text(5)},
                               {"data", parsed(6)}}));
}
