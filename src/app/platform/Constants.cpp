#include "app/platform/Constants.h"

#include <unicode/locid.h>

#include "app/AppHost.h"
#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/util/Format.h"

static std::string ToUtf8(const icu::UnicodeString& text) {
    std::string result;
    return text.toUTF8String(result);
}

static Version ParseVersion(const std::string& text) {
    Version version;
    Version::Parse(text, version);
    return version;
}

const std::string& Constants::StreamingAssetsPath() { return Files::PackagedFolder(); }

const Version& Constants::GameVersion() {
    static const Version version = ParseVersion(Application::Version());
    return version;
}

const std::string& Constants::OSVersion() {
    static const std::string version = Device::Get().systemName.substr(0, Device::Get().systemName.find('('));
    return version;
}

const CultureInfo& Constants::NativeCultureInfo() {
    static const CultureInfo info = [] {
        std::string name = AppHost::Instance().PhoneCulture();
        if (name.empty()) name = Device::Get().culture;
        UErrorCode error = U_ZERO_ERROR;
        const icu::Locale locale = icu::Locale::forLanguageTag(name, error);
        icu::UnicodeString english;
        return CultureInfo{name, ToUtf8(locale.getDisplayName(icu::Locale::getEnglish(), english)),
                           locale.getLanguage()};
    }();
    return info;
}

const std::string& Constants::InitialTimeZoneInfo() {
    static const std::string info = [] {
        const int minutes = Time::ZoneOffsetMinutes();
        return Format("{0}{1:hh\\:mm}", minutes < 0 ? "-" : "+", TimeSpan::FromSeconds(minutes * 60));
    }();
    return info;
}

const std::string& Constants::DeviceLanguage() {
    static const std::string language = [] {
        const std::string& system = Device::Get().language;
        if (system == "pt") return std::string("pt-BR");
        for (const char* known : {"fr", "de", "it", "ja", "ko", "ru", "es", "tr"})
            if (system == known) return system;
        return std::string("en");
    }();
    return language;
}

std::string Constants::StoreUrl() { return Settings::Get("store_page"); }

const std::string& Constants::RegionName() {
    static const std::string region = [] {
        const std::string& code = Device::Get().region;
        icu::UnicodeString english;
        const icu::Locale locale("", code.c_str());
        LogManager::LogInfo(LogTag::Support, "Current region name: " +
                                                 ToUtf8(locale.getDisplayCountry(icu::Locale::getEnglish(), english)));
        LogManager::LogInfo(LogTag::Support, "Current region two letter name: " + code);
        return code.empty() ? std::string("UNKNOWN") : code;
    }();
    return region;
}

int Constants::CalculateBundleVersion(const std::string& versionText) {
    Version version;
    if (!Version::Parse(std::string_view(versionText).substr(0, versionText.find('-')), version)) return 0;
    return version.build + version.minor * 1000 + std::max(version.major - 1, 0) * 1'000'000;
}
