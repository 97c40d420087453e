#pragma once

#include <utility>

namespace StandIn {

/// The game's settings that point at this server, each with its path below the server's root.
inline constexpr std::pair<const char*, const char*> Addresses[] = {
    {"backend", ""}, {"socket", "socket/"}, {"probe", ""}, {"level_download", ""}, {"ab_service", ""},
};

}  // namespace StandIn
