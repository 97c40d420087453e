/*
 * Gathers facts about the device and passes addresses, haptic pulses and error boxes on to SDL.
 * The first query reads all facts; later ones refresh only the network, and facts that were set by
 * hand are returned untouched. Facts, replacements and flags share one state, which the engine
 * reset returns to its defaults, so the next query reads the system again.
 */
#include "engine/platform/Device.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <SDL.h>

#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/platform/VisibleWindow.h"
#include "engine/util/Unicode.h"

namespace {

struct State {
    Device::Facts facts;
    Device::StandIns standIns;
    bool isRead = false, isSet = false;
    double networkReadAt = 0;
};
State state;
const EngineReset forget([] { state = {}; });

Reachability ReadNetwork() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return Reachability::Local;  // if unknown, let the caller try to send
    Reachability best = Reachability::None;
    for (const ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        // An interface can be listed without an address, so the pointer is tested before its
        // family is read.
        const bool isAddress =
            entry->ifa_addr && (entry->ifa_addr->sa_family == AF_INET || entry->ifa_addr->sa_family == AF_INET6);
        if (!isAddress || !(entry->ifa_flags & IFF_UP) || !(entry->ifa_flags & IFF_RUNNING) ||
            entry->ifa_flags & IFF_LOOPBACK)
            continue;
        const std::string_view name = entry->ifa_name;
        // Any other interface counts as local and wins in either order: `wwan0` with `eth0` gives
        // `Local`, `wwan0` alone gives `Carrier`.
        const bool isCarrier = name.starts_with("wwan") || name.starts_with("ppp") || name.starts_with("rmnet");
        if (!isCarrier)
            best = Reachability::Local;
        else if (best == Reachability::None)
            best = Reachability::Carrier;
    }
    freeifaddrs(first);
    return best;
}

std::string ReadModel() {
    for (const char* path : {"/sys/devices/virtual/dmi/id/product_name", "/proc/device-tree/model"})
        if (const auto text = Files::Read(path)) {
            // Going through `c_str` cuts the text at its first zero byte, which device tree
            // strings end with. A blank name falls through to the next path.
            const std::string_view name = Trim(text->c_str());
            if (!name.empty()) return std::string(name);
        }
    return "PC";
}

Device::Facts ReadFacts() {
    Device::Facts facts;
    if (SDL_Locale* const locales = SDL_GetPreferredLocales()) {
        // Only the first, most preferred locale is used. A missing part keeps its default, so "de"
        // without a country becomes "de-US".
        if (locales->language) facts.language = std::string(locales->language).substr(0, 2);
        if (locales->country) facts.region = std::string(locales->country).substr(0, 2);
        SDL_free(locales);
        facts.culture = facts.language + "-" + facts.region;
    }
    utsname system{};
    uname(&system);
    std::string_view release = system.release;  // "6.1.0-18-amd64"
    // Cuts before the second dot, which gives "6.1" here. With fewer than two dots the search
    // finds nothing and the whole text stays.
    release = release.substr(0, release.find('.', release.find('.') + 1));
    facts.systemName = std::string(system.sysname) + " " + std::string(release) + " (" + system.machine + ")";
    facts.modelName = ReadModel();
    facts.platform = ToLower(SDL_GetPlatform());
    facts.hasHaptics = facts.platform == "android" || facts.platform == "ios";
    return facts;
}

}  // namespace

bool HasVisibleWindow() {
    // These two drivers run without showing anything on a screen.
    const char* const driver = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetCurrentVideoDriver() : nullptr;
    return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

const Device::Facts& Device::Get() {
    if (state.isSet) return state.facts;
    if (!state.isRead) state.facts = ReadFacts();
    // Reads the network at most about once a second, as callers may ask every frame. The first
    // call reads it whatever the clock says.
    if (!state.isRead || Time::Real() > state.networkReadAt + 1) {
        state.facts.network = ReadNetwork();
        state.networkReadAt = Time::Real();
    }
    state.isRead = true;
    return state.facts;
}

void Device::Set(Facts facts) {
    state.facts = std::move(facts);
    state.isSet = true;
}

void Device::SetStandIns(StandIns standIns) { state.standIns = std::move(standIns); }

bool Device::OpenAddress(const std::string& address) {
    const std::string scheme = ToLower(address.substr(0, address.find(':')));
    // Requires something after the colon: "https:" fails. Without a colon the scheme is the whole
    // address, so the length test fails too.
    const bool isAllowed = address.size() > scheme.size() + 1 &&
                           (scheme == "http" || scheme == "https" || scheme == "mailto" || scheme == "market");
    if (!isAllowed) {
        EngineLog::Warning("this address is not opened: " + address);
        return false;
    }
    // Comes after the check, so a replacement sees only allowed schemes.
    if (state.standIns.openAddress) return state.standIns.openAddress(address);
    return HasVisibleWindow() && SDL_OpenURL(address.c_str()) == 0;
}

void Device::HapticPulse(float strength, float seconds) {
    // Also applies to a replacement, which gets pulses only if the facts report haptics; `Set` can
    // arrange that on a computer.
    if (!Get().hasHaptics) return;
    if (state.standIns.hapticPulse) return state.standIns.hapticPulse(strength, seconds);
    // Opened at the first real pulse and kept for the whole process. A failure is remembered as
    // null and not tried again.
    static SDL_Haptic* const motor = [] {
        SDL_Haptic* const first = SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 ? SDL_HapticOpen(0) : nullptr;
        return first && SDL_HapticRumbleInit(first) == 0 ? first : nullptr;
    }();
    if (motor)
        SDL_HapticRumblePlay(motor, std::clamp(strength, 0.f, 1.f), uint32_t(std::clamp(seconds, 0.f, 5.f) * 1000));
}

void Device::ShowError(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}
