#include "app/platform/NetworkUtils.h"

#include "app/platform/Settings.h"
#include "engine/network/Url.h"
#include "engine/platform/Device.h"

bool NetworkUtils::IsThereConnection() {
    const std::string address = Settings::Get("backend");
    if (address.empty()) return false;
    const std::optional<Url> url = Url::Parse(address);
    return url && (url->IsLoopback() || Device::Get().network != Reachability::None);
}
