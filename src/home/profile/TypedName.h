#pragma once

/// The rules shared by nicknames, team names and search terms. Lengths are in UTF-16 units.
namespace TypedName {

inline constexpr size_t MinLength = 3, MaxLength = 15;
inline constexpr const char* InvalidMessage = "Invalid name. Please type\nanother one.";

/// Removes tags and unsupported characters, and cuts the rest to `MaxLength`. The player is told about unsupported
/// characters at `messagePosition`, which must not cover the field; `kind` names the field in the log.
std::string Clean(const std::string& text, const char* kind, Vec3 messagePosition);
/// Returns the place of messages about what is typed in a field: above it, since the keyboard lies below.
Vec3 MessagePositionFor(const Component& field);
bool IsTooShort(const std::string& name);

}  // namespace TypedName
