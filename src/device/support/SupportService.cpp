/*
 * Drives the support library through static bridge calls and keeps what the game must remember
 * between them: whether installing worked, the unread count and the push token. `Initialize`
 * installs first, because the later requests do nothing until `_isInstalled` is set; a change of
 * user logs in again, and regaining focus asks for the count again. Opening the window makes sure
 * that a log name is stored, which the player's facts link to and which the backend's confirmation
 * deletes.
 */
#include "device/support/SupportService.h"

#include "app/log/Attempt.h"
#include "app/platform/Constants.h"
#include "app/platform/Settings.h"
#include "app/scene/FocusService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "data/user/UserService.h"
#include "device/support/HelpshiftCallbacks.h"
#include "device/support/LocalSupportDesk.h"
#include "engine/platform/Files.h"
#include "engine/util/DateTime.h"
#include "engine/util/Json.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/panels/SettingsPanel.h"
#include "home/panels/TopPanel.h"

namespace {

constexpr const char* LastLogFile = "LastLogFile";
constexpr const char* DefaultPlayerName = "Player";

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Support, line); }

void CallLibrary(const std::string& method, const BridgeArguments& arguments = {}) {
    Bridge::CallStatic(SupportService::LibraryClass, method, arguments);
}

/// Logs a failure: the game goes on without support.
void TryCallLibrary(const std::string& method, const BridgeArguments& arguments = {}) {
    // The calls `install`, `registerCallbacks` and `checkConversation` go to `CallLibrary`
    // instead, so that their callers see the exception.
    Attempt(LogTag::Support, "The support library's " + method, [&] { CallLibrary(method, arguments); });
}

/// Does nothing before the first login. All players without an id would share one conversation.
void LogIn() {
    const int userId = UserService::Instance().UserId();
    if (userId == 0) return;
    const BridgeValue noEmail;
    TryCallLibrary("login", {std::to_string(userId), noEmail, DefaultPlayerName});
}

Json InstallOptions() {
    Json options;
    options.Set("callbackObject", SupportService::ProxyName);
    options.Set("inAppNotifications", "no");
    options.Set("logging", "no");
    options.Set("inboxPolling", "no");
    options.Set("fallBackToDefaultLanguage", "yes");
    options.Set("orientation", 1);  // portrait
    options.Set("skipAnimations", "no");
    options.Set("smallIcon", "icon_small");
    options.Set("largeIcon", "icon_large");
    return options;
}

Json PlayerFacts() {
    const std::string backOffice = Settings::Get("back_office");
    const int userId = UserService::Instance().UserId();
    InventoryService& inventory = InventoryService::Instance();
    Json facts;
    // User 42 with the back office "B/" gives "42 - B/admin/users/42", so the setting has to end
    // in a slash.
    facts.Set("User", userId == 0 ? "not logged in yet" : Format("{0} - {1}admin/users/{0}", userId, backOffice));
    facts.Set("Level", inventory.CurrentLevel());
    facts.Set("Location", Constants::RegionName());
    facts.Set("Coins", inventory.Coins());
    facts.Set("Paying User", InventoryUserTypeHelper::Instance().UserTypePaid());
    // The link is made before the logs are uploaded, from the name they will get; `ShowHelpshift`
    // makes sure that a name is stored by then.
    facts.Set("Log File", Format("{0}admin/logs/user-log/{1}/{2}", backOffice, userId, SupportService::LogFileName()));
    return facts;
}

Json ConversationOptions() {
    Json options;
    options.Set("conversationAfterContact", "yes");
    options.Set("searchOnNewConversation", "yes");
    options.Set("resolutionQuestion", "no");
    options.Set("typingIndicator", "yes");
    options.Set("emailRequired", "no");
    options.Set("metadata", PlayerFacts());
    return options;
}

}  // namespace

void SupportService::Initialize() {
    // Where the class isn't installed, the local desk takes its place. This has to come before
    // installing, which already calls it.
    if (!Bridge::IsInstalled(LibraryClass)) Bridge::Install(LibraryClass, std::make_shared<LocalSupportDesk>());
    // The object must exist before `registerCallbacks` gives its name to the library, or messages
    // would have no receiver.
    Scope()->CreateSceneObject(ProxyName)->AddComponent<HelpshiftCallbacks>();
    TryToInstallHelpshift();
    RequestHelpshiftUnreadMessageCount();
    CheckIfConversationActive();
    _onUserChanged = DatabaseHelperService::Instance().OnUserChanged.Subscribe([this](UserChange) { OnUserChanged(); });
    _onFocusChanged = FocusService::Instance().OnFocusChanged.Subscribe([this](bool hasFocus) {
        if (hasFocus) RequestHelpshiftUnreadMessageCount();
    });
}

void SupportService::Destroy() {
    // The subscriptions end first, so neither handler can call the library after it has quit.
    _onFocusChanged = {};
    _onUserChanged = {};
    QuitHelpshift();
}

void SupportService::TryToInstallHelpshift() {
    try {
        // A failure of either call jumps to the handler and leaves support off. A failed login is
        // merely logged, as `ShowHelpshift` tries it again.
        CallLibrary("install", {Settings::Get("support_api_key"), Settings::Get("support_domain"),
                                Settings::Get("support_app_id"), InstallOptions().Dump()});
        CallLibrary("registerCallbacks", {ProxyName});
        LogIn();
        _isInstalled = true;
        Log("Helpshift installed successfully.");
        // Comes after the flag is set, because it would otherwise just store the token and return.
        RegisterPushTokenToHelpshift(_pushToken);
    } catch (const std::exception& error) {
        _isInstalled = false;
        LogManager::LogError(LogTag::Support, Format("Helpshift is not installed. Error:{0}", error.what()));
    }
}

void SupportService::OnUserChanged() {
    if (!_isInstalled || UserService::Instance().UserId() == 0) return;
    LogIn();
    RegisterPushTokenToHelpshift(_pushToken);
    RequestHelpshiftUnreadMessageCount();
}

void SupportService::QuitHelpshift() {
    _unreadMessageCount = 0;
    if (!_isInstalled) return;
    TryCallLibrary("quit");
    Log("Helpshift resources cleared.");
}

void SupportService::ShowHelpshift() {
    if (!_isInstalled) return;
    LogIn();  // again, in case it failed
    // A pending name is kept, so a link already given to agents still leads to the logs when these
    // are finally sent. A new one looks like "05-03-24_14:07:09.zip". It must be stored before
    // `ConversationOptions` is called, whose facts include it.
    if (LogFileName().empty()) {
        Preferences::SetText(LastLogFile,
                             Format("{0:dd-MM-yy_HH:mm:ss}.zip", DateTime::FromMilliseconds(Time::ReadUtc())));
        Preferences::Save();
    }
    Log(Format("Helpshift window showed with unread message count = {0}", _unreadMessageCount));
    TryCallLibrary(_unreadMessageCount < 1 ? "showFaq" : "showConversation", {ConversationOptions().Dump()});
}

void SupportService::RegisterPushTokenToHelpshift(const std::string& token) {
    // An empty token leaves the earlier one in place.
    if (token.empty()) return;
    _pushToken = token;
    if (!_isInstalled) return;
    TryCallLibrary("registerPushToken", {token});
    Log("Helpshift device token is registered.");
}

void SupportService::CheckIfConversationActive() {
    try {
        if (_isInstalled) CallLibrary("checkConversation");
    } catch (const std::exception& error) {
        LogManager::LogError(LogTag::Support, Format("Exception on CheckIfConversationActive: {0}", error.what()));
    }
}

void SupportService::RequestHelpshiftUnreadMessageCount() {
    // The count isn't returned here: it arrives as a message to `HelpshiftCallbacks`, which passes
    // it to `OnUnreadMessageCountChange`.
    if (_isInstalled) TryCallLibrary("requestUnreadCount", {true});
}

void SupportService::OnUnreadMessageCountChange(int count) {
    _unreadMessageCount = count;
    // Without the home scene there is no indicator to update, but the count is kept for
    // `ShowHelpshift`.
    if (const MainSceneUI* const home = MainSceneUI::Find())
        home->Panels->TopPanel->SettingsPanel->UpdateInfoIndicator(count > 0);
}

std::string SupportService::LogFileName() { return Preferences::GetText(LastLogFile); }

void SupportService::LogFileUploaded(const std::string& fileName) {
    // A confirmation for an earlier name must not delete the one that is pending now.
    if (fileName != LogFileName()) return;
    Preferences::Delete(LastLogFile);
    Preferences::Save();
}
