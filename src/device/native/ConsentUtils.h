#pragma once

#include <cstdint>
#include <functional>
#include <string>

/// The texts of the consent notice.
struct ConsentPopupData {
    static constexpr const char* Title = "Notice";
    static constexpr const char* Accept = "OK";
    static constexpr const char* Terms = "Terms of Service";
    static constexpr const char* Privacy = "Privacy Policy";

    static std::string Content(const std::string& regionName);
    static std::string PrivacyUrl();
    static std::string TermsUrl();
};

/// The notice with terms and privacy links that the player accepts before any service starts. What happens in it is
/// kept in the preferences until analytics is running and can report it.
class ConsentUtils {
public:
    /// Raise it to ask every player again.
    static constexpr const char* PrivacyPolicyVersion = "0.0.1";

    /// If consent is needed, this also clears what is stored about the previous one.
    static bool NeedConsent();
    static void ShowConsentPopup(std::function<void()> onAccept);
    static void OnConsentAccepted();
    static void OnLinkClicked(const std::string& url);

    static void TrySendConsentEvents();
    /// Milliseconds since 1970, or 0 if none is stored.
    static int64_t GetConsentTimestamp();
    static void ClearConsentKeys();
};
