#include "device/notifications/LocalNotificationScheduler.h"

#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/util/DateTime.h"

static bool IsScheduled(const Json& notification) { return notification["fireTime"].Integer() > Time::ReadUtc(); }

// One list of events changes dozens of notifications, and a write for each would stall the frame. So a frame writes the
// file once, at its end. Outside of frames it is written at once, since a paused game may be killed.
static bool IsInFrame = false;
static std::optional<Json> Unwritten;

static void WriteFile() {
    const std::optional<Json> file = std::exchange(Unwritten, {});
    if (!file) return;
    const std::string path = LocalNotificationScheduler::FilePath();
    if (!Files::Write(path, file->Dump(2))) EngineLog::Warning(path + " can't be written");
}

static const FrameStep beginFrame(Phase::Platform, [] { IsInFrame = true; });
static const FrameStep endFrame(Phase::EndOfFrame, [] {
    IsInFrame = false;
    WriteFile();
});

std::string LocalNotificationScheduler::FilePath() { return Files::PersistentFolder() + "/notifications.json"; }

BridgeValue LocalNotificationScheduler::Call(const std::string& method, const BridgeArguments& arguments) {
    const auto hasId = [&](const Json& notification) {
        return notification["id"].Integer() == std::get<int64_t>(arguments.at(0));
    };
    if (method == "getChannels") return ChannelIds();
    if (method == "isScheduled")
        return std::ranges::any_of(_notifications, [&](const Json& one) { return hasId(one) && IsScheduled(one); });

    if (method == "initialize")
        Load();
    else if (method == "registerChannel")
        RegisterChannel(arguments);
    else if (method == "send")
        Send(arguments);
    else if (method == "cancel")
        RemoveIf(hasId);
    else if (method == "cancelAllScheduled")
        RemoveIf(IsScheduled);
    else if (method == "cancelAllDisplayed")
        RemoveIf(std::not_fn(IsScheduled));
    else
        throw std::runtime_error("The notification scheduler has no method " + method);
    return {};
}

void LocalNotificationScheduler::Load() {
    const Json file = Json::Parse(Files::Read(FilePath()).value_or(""));
    _channels = file["channels"];
    _notifications = file["notifications"].Items();
}

void LocalNotificationScheduler::Save() const {
    Json file;
    file.Set("channels", _channels);
    Json& list = file.Set("notifications", Json::List());
    for (const Json& notification : _notifications) list.Add(notification);
    Unwritten = std::move(file);
    if (!IsInFrame) WriteFile();
}

std::vector<std::string> LocalNotificationScheduler::ChannelIds() const {
    std::vector<std::string> ids;
    for (const auto& [id, channel] : _channels.Members()) ids.push_back(id);
    return ids;
}

/// Arguments: id, name, description, importance.
void LocalNotificationScheduler::RegisterChannel(const BridgeArguments& arguments) {
    Json& channel = _channels.Set(std::get<std::string>(arguments.at(0)), Json::Object());
    channel.Set("name", std::get<std::string>(arguments.at(1)));
    channel.Set("description", std::get<std::string>(arguments.at(2)));
    channel.Set("importance", std::get<int64_t>(arguments.at(3)));
    Save();
}

/// Arguments: id, channel, the notification as JSON with its "fireTime" in milliseconds since 1970.
void LocalNotificationScheduler::Send(const BridgeArguments& arguments) {
    const int64_t id = std::get<int64_t>(arguments.at(0));
    Json notification = Json::Parse(std::get<std::string>(arguments.at(2)));
    const DateTime local = DateTime::FromMilliseconds(Time::ToLocal(notification["fireTime"].Integer()));
    notification.Set("id", id);
    notification.Set("channel", std::get<std::string>(arguments.at(1)));
    notification.Set("localTime", Format("{0:yyyy-MM-dd HH:mm:ss}", local));
    std::erase_if(_notifications, [&](const Json& other) { return other["id"].Integer() == id; });
    _notifications.push_back(std::move(notification));
    Save();
}

void LocalNotificationScheduler::RemoveIf(const std::function<bool(const Json&)>& matches) {
    if (std::erase_if(_notifications, matches) > 0) Save();
}
