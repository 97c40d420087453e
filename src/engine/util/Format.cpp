#include "engine/util/Format.h"

#include <charconv>
#include <cmath>

#include "engine/util/Decimal.h"
#include "engine/util/Numbers.h"

namespace {

using Kind = FormatArgument::Kind;

bool IsWhole(const FormatArgument& value) { return value.kind == Kind::Signed || value.kind == Kind::Unsigned; }
bool IsNumber(const FormatArgument& value) {
    return IsWhole(value) || value.kind == Kind::Float || value.kind == Kind::Double;
}

Decimal ToDecimal(const FormatArgument& value) {
    switch (value.kind) {
        case Kind::Signed: return Decimal::From(value.integer);
        case Kind::Unsigned: return Decimal::From(uint64_t(value.integer));
        case Kind::Float: return Decimal::From(float(value.number));
        default: return Decimal::From(value.number);
    }
}

std::string PadLeft(std::string digits, int count) {
    if (int(digits.size()) < count) digits.insert(0, size_t(count) - digits.size(), '0');
    return digits;
}

// ---- numbers ----

std::string Plain(const FormatArgument& value) {
    switch (value.kind) {
        case Kind::Text: return std::string(value.text);
        case Kind::Bool: return value.integer ? "True" : "False";
        case Kind::Signed: return std::to_string(value.integer);
        case Kind::Unsigned: return std::to_string(uint64_t(value.integer));
        case Kind::Float: return NumberText(float(value.number));
        case Kind::Double: return NumberText(value.number);
        case Kind::Date: return FormatList("{0:yyyy-MM-dd HH:mm:ss}", {value});
        case Kind::Span: return (value.integer < 0 ? "-" : "") + FormatList("{0:d\\.hh\\:mm\\:ss}", {value});
    }
    return {};
}

/// `decimals` digits behind the point, a comma between groups of three in front of it.
std::string Fixed(Decimal number, int decimals, bool isGrouped) {
    number.Round(decimals);
    std::string text = number.isNegative && !number.digits.empty() ? "-" : "";
    for (int power = std::max(number.point - 1, 0); power >= -decimals; --power) {
        if (power == -1) text += '.';
        text += number.Digit(power);
        if (isGrouped && power > 0 && power % 3 == 0) text += ',';
    }
    return text;
}

std::string Hexadecimal(const FormatArgument& value, bool isSmall, int digits) {
    char buffer[16];
    const uint64_t bits = uint64_t(value.integer) & (~uint64_t(0) >> (64 - value.size * 8));
    std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, bits, 16).ptr);
    if (!isSmall)
        for (char& c : text) c = char(c >= 'a' ? c - 0x20 : c);
    return PadLeft(std::move(text), digits);
}

/// Handles a letter with a count: D2, F1, N0, X8. Returns false for any other format.
bool Standard(std::string& out, const FormatArgument& value, std::string_view format) {
    int count = -1;
    if (format.size() > 1) {
        const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), count);
        if (error != std::errc() || end != format.data() + format.size() || count < 0 || count > 99) return false;
    }
    switch (format[0]) {
        case 'D':
        case 'd': {
            if (!IsWhole(value)) return false;
            const std::string text = Plain(value);
            const bool isNegative = text[0] == '-';
            out += isNegative ? "-" : "";
            out += PadLeft(text.substr(isNegative), count);
            return true;
        }
        case 'F':
        case 'f': out += Fixed(ToDecimal(value), count < 0 ? 2 : count, false); return true;
        case 'N':
        case 'n': out += Fixed(ToDecimal(value), count < 0 ? 2 : count, true); return true;
        case 'X':
        case 'x':
            if (!IsWhole(value)) return false;
            out += Hexadecimal(value, format[0] == 'x', count);
            return true;
        default: return false;
    }
}

/// Digit by digit: "# ##0", "0.0", "#,##0".
void ByPattern(std::string& out, const FormatArgument& value, std::string_view format) {
    int whole = 0, decimals = 0, needed = 0, neededDecimals = 0;  // places, and from which power on zeros are written
    bool isBehindPoint = false, isGrouped = false;
    for (size_t i = 0; i < format.size(); ++i) {
        switch (format[i]) {
            case '\\': ++i; break;
            case '.': isBehindPoint = true; break;
            case ',': isGrouped |= !isBehindPoint && whole > 0; break;
            case '0':
                if (isBehindPoint)
                    neededDecimals = ++decimals;
                else {
                    ++whole;
                    ++needed;
                }
                break;
            case '#':
                if (isBehindPoint)
                    ++decimals;
                else {
                    ++whole;
                    if (needed > 0) ++needed;  // every position after a 0 is written
                }
        }
    }
    Decimal number = ToDecimal(value);
    number.Round(decimals);
    if (number.isNegative && !number.digits.empty()) out += '-';

    int power = whole;  // of the place before
    const auto writeDigit = [&](int place) {
        if (place >= needed && place >= number.point) return;
        out += number.Digit(place);
        if (isGrouped && place > 0 && place % 3 == 0) out += ',';
    };
    isBehindPoint = false;
    for (size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if (c == '\\') {
            if (++i < format.size()) out += format[i];
        } else if (c == '.' && !isBehindPoint) {
            isBehindPoint = true;
            power = 0;
            if (neededDecimals > 0 || int(number.digits.size()) > number.point) out += '.';
        } else if (c == ',' && !isBehindPoint) {
            continue;
        } else if (c != '0' && c != '#') {
            out += c;
        } else if (isBehindPoint) {
            --power;
            if (-power <= neededDecimals || int(number.digits.size()) - number.point >= -power)
                out += number.Digit(power);
        } else {
            if (power == whole)  // the first place takes all digits that are left over
                for (int place = number.point - 1; place >= whole; --place) writeDigit(place);
            writeDigit(--power);
        }
    }
}

// ---- dates ----

void ByLetters(std::string& out, const FormatArgument& value, std::string_view format) {
    const bool isSpan = value.kind == Kind::Span;
    const int64_t span = std::abs(value.integer);
    const DateTime date = DateTime::FromMilliseconds(isSpan ? span : value.integer);
    for (size_t i = 0; i < format.size();) {
        const char letter = format[i];
        if (letter == '\\') {
            if (i + 1 < format.size()) out += format[i + 1];
            i += 2;
            continue;
        }
        const size_t end = std::min(format.find_first_not_of(letter, i), format.size());
        const int count = int(end - i);
        const auto write = [&](int64_t number) { out += PadLeft(std::to_string(number), std::min(count, 4)); };
        switch (letter) {
            case 'y': write(count <= 2 ? date.year % 100 : date.year); break;
            case 'M': write(date.month); break;
            case 'd': write(isSpan ? span / 86'400'000 : date.day); break;
            case 'H': write(date.hour); break;
            case 'h': write(isSpan ? date.hour : (date.hour + 11) % 12 + 1); break;
            case 'm': write(date.minute); break;
            case 's': write(date.second); break;
            case 'f': out += PadLeft(std::to_string(date.millisecond), 3).substr(0, size_t(count)); break;
            default: out.append(format, i, size_t(count));
        }
        i = end;
    }
}

/// Returns false if the format doesn't apply to this type of value.
bool Append(std::string& out, const FormatArgument& value, std::string_view format) {
    if (format.empty()) {
        out += Plain(value);
    } else if (value.kind == Kind::Date || value.kind == Kind::Span) {
        ByLetters(out, value, format);
    } else if (!IsNumber(value)) {
        out += Plain(value);  // strings ignore the format
    } else if (!std::isfinite(value.number)) {
        out += Plain(value);
    } else if (!Standard(out, value, format)) {
        if (format.find_first_of("0#") == format.npos) return false;
        ByPattern(out, value, format);
    }
    return true;
}

}  // namespace

std::string FormatList(std::string_view pattern, std::initializer_list<FormatArgument> arguments) {
    std::string out;
    for (size_t i = 0; i < pattern.size();) {
        const char c = pattern[i];
        if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
            out += c;
            i += 2;
            continue;
        }
        const size_t end = c == '{' ? pattern.find('}', i) : pattern.npos;
        if (end != pattern.npos) {
            const std::string_view place = pattern.substr(i + 1, end - i - 1);
            const size_t colon = std::min(place.find(':'), place.size());
            int index = 0;
            if (ParseNumber(place.substr(0, colon), index) && index >= 0 && index < int(arguments.size()) &&
                Append(out, arguments.begin()[index], place.substr(std::min(colon + 1, place.size())))) {
                i = end + 1;
                continue;
            }
        }
        out += c;
        ++i;
    }
    return out;
}
