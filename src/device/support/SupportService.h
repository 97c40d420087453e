#pragma once

#include "app/scopes/ServiceScope.h"

/// Connects the game to customer support through the support library on the phone: opens its window with facts about
/// the player, and counts unread answers. `HelpshiftCallbacks` receives what the library reports.
class SupportService final : public ApplicationScoped<SupportService> {
public:
    /// `LocalSupportDesk` shows what this class must offer.
    static constexpr const char* LibraryClass = "net.velmarco.mirethorn.androidtools.SupportDesk";
    static constexpr const char* ProxyName = "SupportHelperProxy";

    void Initialize();
    void Destroy() override;

    /// False for the whole run if installing failed.
    bool IsHelpshiftInstalled() const { return _isInstalled; }
    /// Shows the conversation if there are unread messages, and the FAQ otherwise.
    void ShowHelpshift();
    /// A token that arrives before the library is installed is registered then.
    void RegisterPushTokenToHelpshift(const std::string& token);
    void CheckIfConversationActive();

    int UnreadMessageCount() const { return _unreadMessageCount; }
    void RequestHelpshiftUnreadMessageCount();
    void OnUnreadMessageCountChange(int count);
    void OnMainSceneInitialize() { RequestHelpshiftUnreadMessageCount(); }

    /// The name under which the logs are uploaded; agents get a link to it. It is stored until the backend confirms the
    /// upload, and empty when none is pending.
    static std::string LogFileName();
    void LogFileUploaded(const std::string& fileName);

private:
    void TryToInstallHelpshift();
    void OnUserChanged();
    void QuitHelpshift();

    bool _isInstalled = false;
    int _unreadMessageCount = 0;
    std::string _pushToken;
    Subscription _onFocusChanged, _onUserChanged;
};
