#pragma once

#include "analytics/local/JsonLineFile.h"
#include "engine/platform/Bridge.h"

/// Stands behind the bridge on a computer, as both the factory and the client. It writes each event as one line of
/// "analytics/events.jsonl"; nothing leaves the machine.
class LocalAnalyticsClient final : public BridgeObject, public std::enable_shared_from_this<LocalAnalyticsClient> {
public:
    static constexpr const char* EventFileName = "events.jsonl";

    /// Does nothing if the platform or a test has installed a client.
    static void InstallIfMissing();

    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override;

private:
    void WriteEvent(const BridgeArguments& arguments);

    JsonLineFile _events{EventFileName};
    JsonLineFile _deviceInfo{"device_info.jsonl"};
    std::string _receiverName;
};
