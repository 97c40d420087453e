/*
 * Answers the calls of `SupportService` without a phone library: it remembers the callback object
 * and the user, and posts its replies to that object by message name. `registerCallbacks`
 * therefore has to come before the calls that post something. A request becomes one JSON line in
 * the file, and from then on the existence of the file counts as an active conversation.
 */
#include "device/support/LocalSupportDesk.h"

#include "engine/platform/Files.h"
#include "engine/util/DateTime.h"
#include "engine/util/Json.h"
#include "home/FloatingMessage.h"

static constexpr Vec3 MessagePosition{0, -6.8f, 0};  // below the settings dialog

std::string LocalSupportDesk::FilePath() { return Files::PersistentFolder() + "/support_requests.jsonl"; }

BridgeValue LocalSupportDesk::Call(const std::string& method, const BridgeArguments& arguments) {
    // Read on demand, since `at(0)` throws for methods that come without arguments, such as
    // `checkConversation`.
    const auto text = [&] { return std::get<std::string>(arguments.at(0)); };
    if (method == "registerCallbacks")
        _callbackObject = text();
    else if (method == "login")
        _userId = text();
    else if (method == "requestUnreadCount")
        PostMessage(_callbackObject, "didReceiveUnreadMessagesCount", "0");
    else if (method == "checkConversation")
        PostMessage(_callbackObject, "didCheckIfConversationActive", Files::Exists(FilePath()) ? "true" : "false");
    else if (method == "showFaq" || method == "showConversation")
        FileRequest(method, text());
    else if (method != "install" && method != "registerPushToken" && method != "quit")
        throw std::runtime_error("The support desk has no method " + method);
    return {};
}

void LocalSupportDesk::FileRequest(const std::string& screen, const std::string& options) const {
    Json request;
    request.Set("time", Format("{0:yyyy-MM-dd HH:mm:ss} UTC", DateTime::FromMilliseconds(Time::ReadUtc())));
    request.Set("user", _userId);
    request.Set("screen", screen);
    request.Set("options", Json::Parse(options));
    // Without a written request no conversation is reported, so no logs are compressed for it.
    if (!Files::Append(FilePath(), request.Dump() + "\n")) return EngineLog::Warning(FilePath() + " can't be written");

    PostMessage(_callbackObject, "helpshiftSessionBegan", "");
    PostMessage(_callbackObject, "newConversationStarted", "see " + FilePath());
    PostMessage(_callbackObject, "helpshiftSessionEnded", "");
    ShowFloatingMessage("Your request is saved.", MessagePosition);
}
