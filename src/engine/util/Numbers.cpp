#include "engine/util/Numbers.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/util/Decimal.h"

// ---- digits ----

Decimal Decimal::From(uint64_t number) {
    Decimal result{.digits = std::to_string(number)};
    result.point = int(result.digits.size());
    result.DropZeros();
    return result;
}

Decimal Decimal::From(int64_t number) {
    Decimal result = From(number < 0 ? 0 - uint64_t(number) : uint64_t(number));
    result.isNegative = number < 0;
    return result;
}

template <class T> static Decimal FromFraction(T number) {
    char buffer[40];
    const std::string_view text(
        buffer,
        size_t(std::to_chars(buffer, buffer + sizeof buffer, std::abs(number), std::chars_format::scientific).ptr -
               buffer));
    const size_t exponent = text.find('e');  // "d.ddde-xx"
    Decimal result{.isNegative = number < 0};
    for (const char c : text.substr(0, exponent))
        if (c != '.') result.digits += c;
    const std::string_view power = text.substr(exponent + (text[exponent + 1] == '+' ? 2 : 1));
    std::from_chars(power.data(), power.data() + power.size(), result.point);
    ++result.point;
    return result;
}

Decimal Decimal::From(double number) {
    Decimal result = FromFraction(number);
    result.DropZeros();
    return result;
}
Decimal Decimal::From(float number) {
    Decimal result = FromFraction(number);
    result.DropZeros();
    return result;
}

void Decimal::DropZeros() {
    const size_t first = std::min(digits.find_first_not_of('0'), digits.size());
    point -= int(first);
    digits.erase(0, first);
    digits.erase(digits.find_last_not_of('0') + 1);
    if (digits.empty()) point = 0;
}

void Decimal::Round(int decimals) {
    const int kept = point + decimals;
    if (kept >= int(digits.size())) return;
    const bool up = kept >= 0 && digits[size_t(kept)] >= '5';
    digits.resize(size_t(std::max(kept, 0)));
    if (up) {
        size_t i = digits.size();
        while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
        if (i > 0) {
            ++digits[i - 1];
        } else {
            digits.insert(0, 1, '1');
            ++point;
        }
    }
    DropZeros();
}

// ---- numbers and strings ----

int64_t RoundToEven(double number) {
    constexpr double limit = 9223372036854775808.0;  // 2^63
    if (std::isnan(number)) return 0;
    if (number >= limit) return std::numeric_limits<int64_t>::max();
    return number < -limit ? std::numeric_limits<int64_t>::min() : int64_t(std::nearbyint(number));
}

template <class T> static std::string Shortest(T number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    const Decimal decimal = Decimal::From(number);
    std::string text = decimal.isNegative ? "-" : "";
    const int last =
        std::min(decimal.point - int(decimal.digits.size()), 0);  // the lowest power of ten that is written
    if (decimal.point > 15 || decimal.point < -4) {
        text += decimal.digits[0];
        if (decimal.digits.size() > 1) text += "." + decimal.digits.substr(1);
        const int exponent = decimal.point - 1;
        return text + (exponent < 0 ? "E-" : "E+") + (std::abs(exponent) < 10 ? "0" : "") +
               std::to_string(std::abs(exponent));
    }
    for (int power = std::max(decimal.point - 1, 0); power >= last; --power) {
        if (power == -1) text += '.';
        text += decimal.Digit(power);
    }
    return text;
}

std::string NumberText(double number) { return Shortest(number); }
std::string NumberText(float number) { return Shortest(number); }

template <class T> static bool Parse(std::string_view text, T& value) {
    constexpr std::string_view blanks = " \t\r\n";
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    text.remove_suffix(text.size() - 1 - text.find_last_not_of(blanks));
    const size_t first = text.starts_with('+') || text.starts_with('-') ? 1 : 0;
    if (first >= text.size() || !(text[first] == '.' || (text[first] >= '0' && text[first] <= '9')))
        return false;  // rejects "inf" too
    if (text[0] == '+') text.remove_prefix(1);
    T result;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), result);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    value = result;
    return true;
}

bool ParseNumber(std::string_view text, int& value) { return Parse(text, value); }
bool ParseNumber(std::string_view text, int64_t& value) { return Parse(text, value); }
bool ParseNumber(std::string_view text, float& value) { return Parse(text, value); }
bool ParseNumber(std::string_view text, double& value) { return Parse(text, value); }
