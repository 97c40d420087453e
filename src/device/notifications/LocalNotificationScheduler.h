#pragma once

#include "engine/platform/Bridge.h"
#include "engine/util/Json.h"

/// Stands in for the phone's scheduler on a computer. It shows nothing, but keeps channels and notifications in
/// "notifications.json" in the player's folder. A notification counts as displayed once its time has passed.
class LocalNotificationScheduler final : public BridgeObject {
public:
    static std::string FilePath();

    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override;

private:
    void Load();
    void Save() const;
    std::vector<std::string> ChannelIds() const;
    void RegisterChannel(const BridgeArguments& arguments);
    void Send(const BridgeArguments& arguments);
    void RemoveIf(const std::function<bool(const Json&)>& matches);

    Json _channels;
    std::vector<Json> _notifications;
};
