#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/util/DateTime.h"

/// One value for `Format`. Texts are only looked at, so it lives no longer than the call.
struct FormatArgument {
    enum class Kind : uint8_t { Text, Bool, Signed, Unsigned, Float, Double, Date, Span };

    FormatArgument(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArgument(const std::string& value) : kind(Kind::Text), text(value) {}
    FormatArgument(const char* value) : kind(Kind::Text), text(value ? value : "") {}
    FormatArgument(char) = delete;  // a letter or a number? Say which
    FormatArgument(bool value) : kind(Kind::Bool), integer(value) {}
    template <std::signed_integral T>
    FormatArgument(T value) : kind(Kind::Signed), size(sizeof value), integer(value) {}
    template <std::unsigned_integral T>
    FormatArgument(T value) : kind(Kind::Unsigned), size(sizeof value), integer(int64_t(value)) {}
    FormatArgument(float value) : kind(Kind::Float), number(value) {}
    FormatArgument(double value) : kind(Kind::Double), number(value) {}
    FormatArgument(const DateTime& value) : kind(Kind::Date), integer(value.ToMilliseconds()) {}
    FormatArgument(TimeSpan value) : kind(Kind::Span), integer(value.milliseconds) {}

    Kind kind;
    uint8_t size = 8;  // of whole numbers, in bytes
    int64_t integer = 0;
    double number = 0;
    std::string_view text;
};

std::string FormatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments);

/// Puts values into a text, the same in every country: Format("{0:D2}:{1:D2}", minutes, seconds). "{{" and "}}" are
/// braces. A place that names no value, and a format that is none, stays in the text as it is written.
///
///     {0}            the text; True or False; a number with the digits it needs
///     {0:D3}         a whole number with at least three digits
///     {0:F1} {0:N0}  rounded to so many decimals; N groups: 12,345
///     {0:X8}         hexadecimal, x for small letters
///     {0:# ##0.00}   digit by digit: 0 always, # only where there is one; a comma between digits groups; the rest is
///     copied {0:dd-MM-yyyy HH:mm:ss.fff}   `DateTime`; yy and single letters too {0:hh\:mm}     `TimeSpan`, without
///     its sign; d are days, h the hours within a day
/// A backslash takes the next character as it is.
template <class... Arguments> std::string Format(std::string_view pattern, const Arguments&... arguments) {
    return FormatList(pattern, {FormatArgument(arguments)...});
}
