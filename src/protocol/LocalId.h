#pragma once

#include <cstdint>

namespace Protocol {

/// Ids of users, events and parties travel with 64 bits; the game keeps and sends back the low 32, signed.
constexpr std::int32_t LocalId(std::int64_t id) { return static_cast<std::int32_t>(id); }

}  // namespace Protocol
