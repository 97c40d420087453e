#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>

/// Defines an `enum class` whose values know their names: in JSON, in `EnumName` and in `ParseEnum`.
///
///     NAMED_ENUM(Mood, Calm, Cross = 5, Furious);
///
/// Explicit values must be decimal numbers. Inside a class use `NAMED_MEMBER_ENUM`.
#define NAMED_ENUM(E, ...)                                                                \
    enum class E { __VA_ARGS__ };                                                         \
    [[maybe_unused]] constexpr std::string_view EnumeratorsOf(E) { return #__VA_ARGS__; } \
    static_assert(true)
#define NAMED_MEMBER_ENUM(E, ...)                                               \
    enum class E { __VA_ARGS__ };                                               \
    friend constexpr std::string_view EnumeratorsOf(E) { return #__VA_ARGS__; } \
    static_assert(true)

using EnumEntry = std::pair<std::string_view, int64_t>;

namespace detail {

constexpr size_t CountEnumerators(std::string_view list) {
    size_t count = list.ends_with(',') ? 0 : 1;
    for (const char c : list) count += c == ',';
    return count;
}

/// Reads the text of an enumerator list, such as "Calm, Cross = 5, Furious".
template <size_t Count> consteval std::array<EnumEntry, Count> ParseEnumerators(std::string_view list) {
    std::array<EnumEntry, Count> entries;
    const char *at = list.data(), *const end = at + list.size();
    int64_t value = 0;
    for (EnumEntry& entry : entries) {
        while (*at == ',' || *at == ' ') ++at;
        const char* const start = at;
        while (at != end && *at != ',' && *at != ' ' && *at != '=') ++at;
        entry.first = {start, size_t(at - start)};
        for (int sign = 1; at != end && *at != ','; ++at) {
            if (*at == '=')
                value = 0;
            else if (*at == '-' && value == 0)
                sign = -1;
            else if (*at >= '0' && *at <= '9')
                value = value * 10 + sign * (*at - '0');
            else if (*at != ' ')
                throw "the values of a NAMED_ENUM must be decimal numbers";
        }
        entry.second = value++;
    }
    return entries;
}

}  // namespace detail

/// The name and number of each value, in the order of the definition.
template <class E>
inline constexpr auto EnumEntries =
    detail::ParseEnumerators<detail::CountEnumerators(EnumeratorsOf(E()))>(EnumeratorsOf(E()));

std::string EnumNameOf(std::span<const EnumEntry> names, int64_t value);
/// Returns the value's name, or its number as text if it has no name.
template <class E> std::string EnumName(E value) { return EnumNameOf(EnumEntries<E>, int64_t(value)); }

/// Returns false, and leaves `value` unchanged, if there is no such name.
template <class E> bool ParseEnum(std::string_view name, E& value) {
    for (const auto& [text, number] : EnumEntries<E>)
        if (text == name) {
            value = E(number);
            return true;
        }
    return false;
}
