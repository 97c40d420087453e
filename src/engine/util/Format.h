#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/util/DateTime.h"

/// One argument of `Format`. Strings are not copied, so it must not outlive the call.
struct FormatArgument {
    enum class Kind : uint8_t { Text, Bool, Signed, Unsigned, Float, Double, Date, Span };

    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(const char* value) : kind(Kind::Text), text(value ? value : "") {}
    FormatArgument(char) = delete;  // ambiguous: pass a string or a number
    FormatArgument(bool value) : kind(Kind::Bool), integer(value) {}
    template <std::signed_integral T>
    FormatArgument(T value) : kind(Kind::Signed), size(sizeof value), integer(value) {}
    template <std::unsigned_integral T>
    FormatArgument(T value) : kind(Kind::Unsigned), size(sizeof value), integer(int64_t(value)) {}
    /// An enumeration is written as its number; `EnumName` gives the name.
    template <class T>
        requires std::is_enum_v<T>
    FormatArgument(T value) : kind(Kind::Signed), size(sizeof value), integer(int64_t(value)) {}
    FormatArgument(float value) : kind(Kind::Float), number(value) {}
    FormatArgument(double value) : kind(Kind::Double), number(value) {}
    FormatArgument(const DateTime& value) : kind(Kind::Date), integer(value.ToMilliseconds()) {}
    FormatArgument(TimeSpan value) : kind(Kind::Span), integer(value.milliseconds) {}

    Kind kind;
    uint8_t size = 8;  // size of an integer in bytes
    int64_t integer = 0;
    double number = 0;
    std::string_view text;
};

std::string FormatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

/// Formats values independently of the locale: Format("{0:D2}:{1:D2}", minutes, seconds). "{{" and "}}" are braces. A
/// placeholder with an invalid index or format is copied unchanged.
///
///     {0}            the string; True or False; a number with the digits it needs
///     {0:D3}         an integer with at least three digits
///     {0:F1} {0:N0}  rounded to that many decimals; N adds separators: 12,345
///     {0:X8}         hexadecimal, x for lowercase
///     {0:# ##0.00}   0 is a required digit, # an optional one; a comma between digits groups; the rest is copied
///     {0:dd-MM-yyyy HH:mm:ss.fff}   `DateTime`; also yy and single letters
///     {0:hh\:mm}     `TimeSpan`, without its sign; d is days, h the hours within a day
///
/// A backslash escapes the next character.
template <class... Arguments> std::string Format(std::string_view pattern, const Arguments&... arguments) {
    return FormatList(pattern, {FormatArgument(arguments)...});
}
