/*
 * Guards access to the hosted client until its dependency check has succeeded. `Initialize` starts
 * the check, and its answer publishes the client in `readyClient`, repeats the calls that came too
 * early and asks for the instance id. Reports from any thread take their own reference to the
 * client under a lock and are dropped while there is none. `Destroy` clears the pointer, which
 * puts reports back in that state.
 */
#include "analytics/hosted/FirebaseService.h"

#include <mutex>

#include "app/log/LogManager.h"
#include "data/user/UserService.h"

// Protects the pointer, not the calls made on the client, which run after the lock is released.
static std::mutex readyClientLock;
static std::shared_ptr<HostedAnalyticsClient> readyClient;

/// Returns null until the client's dependencies are in place.
static std::shared_ptr<HostedAnalyticsClient> ReadyClient() {
    // Returns a copy, so the client stays alive for a caller even if `Destroy` clears the pointer
    // meanwhile.
    const std::lock_guard lock(readyClientLock);
    return readyClient;
}

static void SetReadyClient(std::shared_ptr<HostedAnalyticsClient> client) {
    const std::lock_guard lock(readyClientLock);
    readyClient = std::move(client);
}

void FirebaseService::Initialize() {
    try {
        HostedClients::Analytics()->CheckAndFixDependencies([](const std::string& status) {
            // The answer comes later, when the service may be gone, so it is looked up again
            // instead of capturing `this`.
            if (FirebaseService* const self = Find()) self->OnDependenciesChecked(status);
        });
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::Firebase, Format("Firebase Check Dependency Exception: {0}", e.what()));
    }
}

void FirebaseService::Destroy() { SetReadyClient(nullptr); }

void FirebaseService::OnDependenciesChecked(const std::string& status) {
    // After a failed check the client stays null: events keep being dropped and the remembered
    // calls stay pending.
    if (status != HostedAnalyticsClient::Available)
        return LogManager::LogError(LogTag::Firebase, "Could not resolve all Firebase dependencies: " + status);
    // Must come first, since the three calls below fetch the client through `ReadyClient`, and
    // `GetAppInstanceId` uses it without a null test.
    SetReadyClient(HostedClients::Analytics());
    // The flag is cleared before the call, so another check wouldn't repeat it. The id needn't be
    // stored, because `SetUserId` reads the current one.
    if (std::exchange(_isSetUserIdCalledBeforeInitialize, false)) SetUserId();
    if (std::exchange(_isSetTokenRegistrationOnInitCalledBeforeInitialize, false)) EnableTokenRegistrationOnInit();
    GetAppInstanceId();
}

void FirebaseService::GetAppInstanceId() {
    using Result = HostedAnalyticsClient::InstanceIdResult;
    // Requires a published client. A canceled or failed fetch leaves `AppInstanceId` as it was.
    ReadyClient()->GetAppInstanceId([](const Result& result) {
        if (result.status == Result::Canceled)
            return LogManager::LogWarning(LogTag::Firebase, "App instance ID fetch was canceled.");
        if (result.status == Result::Failed)
            return LogManager::LogError(LogTag::Firebase,
                                        "Encountered an error fetching app instance ID " + result.text);
        LogManager::LogInfo(LogTag::Firebase, "App instance ID: " + result.text);
        if (FirebaseService* const self = Find()) self->AppInstanceId = result.text;
    });
}

void FirebaseService::SetUserId() {
    const auto client = ReadyClient();
    if (!client) {
        LogManager::LogWarning(LogTag::Firebase, "Tried to set Firebase User Id before initialization!");
        // Several early calls collapse into this one flag and lead to a single call once the
        // client is ready.
        _isSetUserIdCalledBeforeInitialize = true;
        return;
    }
    try {
        const std::string userId = std::to_string(UserService::Instance().UserId());
        client->SetUserId(userId);
        // Part of setting the id, so each successful call also logs a "login" event.
        client->LogEvent("login", {{"user_id", userId}});
        LogManager::LogInfo(LogTag::Firebase, "Firebase User Id has been set as " + userId + ".");
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::Firebase, Format("Firebase Set UserId Exception: {0}", e.what()));
    }
}

void FirebaseService::EnableTokenRegistrationOnInit() {
    // The work is done here if the client is ready; the lines below remember the request for
    // `OnDependenciesChecked`.
    if (const auto client = ReadyClient()) return client->EnableTokenRegistrationOnInit();
    LogManager::LogWarning(LogTag::Firebase, "Tried to enable token registration on init before initialization!");
    _isSetTokenRegistrationOnInitCalledBeforeInitialize = true;
}

/// For reports that are made while errors are handled: another exception would get past the handler. Only warns, since
/// an error would be reported too.
template <class F> static void Report(const std::string& text, F&& send) {
    const auto client = ReadyClient();
    // The text is the event name or the error message; without it there is nothing to report.
    if (!client || text.empty()) return;
    try {
        send(*client);
    } catch (const std::exception& e) {
        LogManager::LogWarning(LogTag::Firebase, std::string("A report failed: ") + e.what());
    }
}

void FirebaseService::LogEvent(const std::string& eventName, const HostedAnalyticsClient::Parameters& parameters) {
    // Capturing by reference works because `Report` runs the function before it returns.
    Report(eventName, [&](HostedAnalyticsClient& client) { client.LogEvent(eventName, parameters); });
}

void FirebaseService::LogException(const std::string& message) {
    Report(message, [&](HostedAnalyticsClient& client) { client.ReportNonFatal(message); });
}
