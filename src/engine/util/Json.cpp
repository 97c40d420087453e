#include "engine/util/Json.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

#include "engine/util/Numbers.h"
#include "engine/util/Unicode.h"

namespace {

constexpr int MaxDepth = 256;

const Json nullValue;
const std::string emptyText;
const std::vector<Json> noItems;
const std::vector<Json::Member> noMembers;

template <class T> bool ReadWhole(std::string_view text, T& value) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size();
}

/// Tells overflow from underflow for a well-formed, non-zero number that no double can hold.
bool IsAtLeastOne(std::string_view number) {
    const size_t e = std::min(number.find_first_of("eE"), number.size());
    const std::string_view digits = number.substr(0, e);
    const double point = double(std::min(digits.find('.'), digits.size()));
    const double firstDigit = double(digits.find_first_of("123456789"));
    const double exponent = e < number.size() ? std::strtod(std::string(number.substr(e + 1)).c_str(), nullptr) : 0;
    return point - firstDigit + exponent > 0;
}

int64_t Cut(double number, int64_t fallback) {
    if (std::isnan(number)) return fallback;
    constexpr double limit = 9223372036854775808.0;  // 2^63
    if (number >= limit) return std::numeric_limits<int64_t>::max();
    if (number < -limit) return std::numeric_limits<int64_t>::min();
    return int64_t(number);
}

}  // namespace

// ---- parsing ----

class JsonParser {
public:
    explicit JsonParser(std::string_view text)
        : _begin(text.data()), _at(text.data()), _end(text.data() + text.size()) {
        if (text.starts_with("\xEF\xBB\xBF")) _at += 3;
    }

    bool Parse(Json& result) {
        if (!Value(result, 0)) return false;
        SkipBlanks();
        return _at == _end || Fail("something follows the end of the value");
    }

    std::string Error() const {
        size_t line = 1, column = 1;
        for (const char* c = _begin; c < _at; ++c) {
            if (*c == '\n') {
                ++line;
                column = 1;
            } else if ((*c & 0xC0) != 0x80)
                ++column;  // characters, not bytes
        }
        return "line " + std::to_string(line) + ", column " + std::to_string(column) + ": " + _reason;
    }

private:
    bool Fail(const char* reason) {
        _reason = _at == _end ? "the text ends too early" : reason;
        return false;
    }

    void SkipBlanks() {
        while (_at < _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t')) ++_at;
    }

    bool Value(Json& result, int depth) {
        SkipBlanks();
        if (_at == _end) return Fail("");
        switch (*_at) {
            case '{': return Object(result, depth + 1);
            case '[': return List(result, depth + 1);
            case '"':
                new (&result._text) std::string();
                result._kind = Json::Kind::Text;
                return Text(result._text);
            case 't': return Word("true", Json(true), result);
            case 'f': return Word("false", Json(false), result);
            case 'n': return Word("null", Json(), result);
            default: return Number(result);
        }
    }

    bool Word(std::string_view word, Json value, Json& result) {
        if (!std::string_view(_at, size_t(_end - _at)).starts_with(word)) return Fail("expected a value");
        _at += word.size();
        result = std::move(value);
        return true;
    }

    bool List(Json& result, int depth) {
        if (depth > MaxDepth) return Fail("nested too deeply");
        ++_at;
        result.BecomeList();
        SkipBlanks();
        if (_at < _end && *_at == ']') {
            ++_at;
            return true;
        }
        while (true) {
            if (!Value(result._items.emplace_back(), depth)) return false;
            SkipBlanks();
            if (_at == _end) return Fail("");
            if (*_at == ']') {
                ++_at;
                return true;
            }
            if (*_at != ',') return Fail("expected ',' or ']'");
            ++_at;
        }
    }

    bool Object(Json& result, int depth) {
        if (depth > MaxDepth) return Fail("nested too deeply");
        ++_at;
        result.BecomeObject();
        SkipBlanks();
        if (_at < _end && *_at == '}') {
            ++_at;
            return true;
        }
        while (true) {
            SkipBlanks();
            if (_at == _end || *_at != '"') return Fail("expected a key in quotes");
            Json::Member& member = result._members.emplace_back();
            if (!Text(member.first)) return false;
            SkipBlanks();
            if (_at == _end || *_at != ':') return Fail("expected ':'");
            ++_at;
            if (!Value(member.second, depth)) return false;
            SkipBlanks();
            if (_at == _end) return Fail("");
            if (*_at == '}') break;
            if (*_at != ',') return Fail("expected ',' or '}'");
            ++_at;
        }
        ++_at;
        DropDoubledKeys(result._members);
        return true;
    }

    /// For duplicate keys, the last value is kept at the position of the first.
    static void DropDoubledKeys(std::vector<Json::Member>& members) {
        const size_t count = members.size();
        bool doubled = false;
        if (count <= 16) {
            for (size_t i = 1; i < count; ++i)
                for (size_t k = 0; k < i; ++k) doubled |= members[i].first == members[k].first;
        } else {
            std::vector<std::string_view> keys(members.size());
            for (size_t i = 0; i < count; ++i) keys[i] = members[i].first;
            std::sort(keys.begin(), keys.end());
            doubled = std::adjacent_find(keys.begin(), keys.end()) != keys.end();
        }
        if (!doubled) return;
        std::unordered_map<std::string, size_t> places;
        std::vector<Json::Member> kept;
        for (Json::Member& member : members) {
            const auto [place, isNew] = places.emplace(member.first, kept.size());
            if (isNew)
                kept.push_back(std::move(member));
            else
                kept[place->second].second = std::move(member.second);
        }
        members = std::move(kept);
    }

    bool Text(std::string& result) {
        ++_at;
        while (true) {
            const char* start = _at;
            while (_at < _end && *_at != '"' && *_at != '\\' && uint8_t(*_at) >= 0x20) ++_at;
            result.append(start, _at);
            if (_at == _end) return Fail("");
            if (*_at == '"') {
                ++_at;
                return true;
            }
            if (*_at != '\\') return Fail("a line break or control character inside a text");
            if (!Escape(result)) return false;
        }
    }

    bool Escape(std::string& result) {
        if (++_at == _end) return Fail("");
        switch (const char c = *_at) {
            case '"':
            case '\\':
            case '/': result += c; break;
            case 'b': result += '\b'; break;
            case 'f': result += '\f'; break;
            case 'n': result += '\n'; break;
            case 'r': result += '\r'; break;
            case 't': result += '\t'; break;
            case 'u': {
                uint32_t code, low;
                ++_at;
                if (!Hex(code)) return false;
                if (code >= 0xD800 && code < 0xDC00 && _end - _at >= 6 && _at[0] == '\\' && _at[1] == 'u') {
                    const char* next = _at;
                    _at += 2;
                    if (!Hex(low)) return false;
                    if (low >= 0xDC00 && low < 0xE000)
                        code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
                    else
                        _at = next;
                }
                AppendUtf8(result, code);  // an unpaired surrogate becomes the replacement character
                return true;
            }
            default: return Fail("unknown escape in a text");
        }
        ++_at;
        return true;
    }

    bool Hex(uint32_t& code) {
        if (_end - _at < 4) {
            _at = _end;
            return Fail("");
        }
        const auto [end, error] = std::from_chars(_at, _at + 4, code, 16);
        if (error != std::errc() || end != _at + 4) return Fail("expected four hexadecimal digits");
        _at = end;
        return true;
    }

    bool Digits() {
        const char* start = _at;
        while (_at < _end && *_at >= '0' && *_at <= '9') ++_at;
        return _at > start;
    }

    bool Number(Json& result) {
        const char* start = _at;
        if (*_at == '-') ++_at;
        const char* first = _at;
        if (!Digits()) return Fail("expected a value");
        if (*first == '0' && _at - first > 1) {
            _at = first;
            return Fail("a number begins with 0");
        }
        bool isInteger = true;
        if (_at < _end && *_at == '.') {
            isInteger = false;
            ++_at;
            if (!Digits()) return Fail("expected a digit");
        }
        if (_at < _end && (*_at == 'e' || *_at == 'E')) {
            isInteger = false;
            ++_at;
            if (_at < _end && (*_at == '+' || *_at == '-')) ++_at;
            if (!Digits()) return Fail("expected a digit");
        }
        const std::string_view text(start, size_t(_at - start));
        if (isInteger && ReadWhole(text, result._integer)) {
            result._kind = Json::Kind::Integer;
            return true;
        }
        double number = 0;
        if (!ReadWhole(text, number)) {
            if (IsAtLeastOne(text)) {
                _at = start;
                return Fail("the number is too large");
            }
            number = 0;  // underflow
        }
        result._number = number;
        result._kind = Json::Kind::Number;
        return true;
    }

    const char *_begin, *_at, *_end;
    const char* _reason = "";
};

bool Json::Parse(std::string_view text, Json& result, std::string* error) {
    JsonParser parser(text);
    Json parsed;
    if (!parser.Parse(parsed)) {
        if (error) *error = parser.Error();
        return false;
    }
    result = std::move(parsed);
    return true;
}

Json Json::Parse(std::string_view text) {
    Json result;
    Parse(text, result);
    return result;
}

// ---- writing ----

namespace {

void WriteText(std::string& out, std::string_view text) {
    out += '"';
    size_t done = 0;  // what is written so far
    for (size_t i = 0; i < text.size();) {
        const uint8_t c = uint8_t(text[i]);
        if (c >= 0x20 && c < 0x80 && c != '"' && c != '\\') {
            ++i;
            continue;
        }
        const size_t start = i;
        char32_t code = c;
        bool isWhole = true;
        if (c < 0x80)
            ++i;
        else
            isWhole = DecodeUtf8(text, i, code);
        if (c >= 0x80 && isWhole) continue;
        out.append(text, done, start - done);
        done = i;
        switch (c) {
            case '"': out += "\\\""; break;
            case '\\': out += "\\\\"; break;
            case '\n': out += "\\n"; break;
            case '\r': out += "\\r"; break;
            case '\t': out += "\\t"; break;
            default:
                if (c >= 0x80) {
                    AppendUtf8(out, code);
                    break;
                }  // invalid UTF-8 must not break the reader
                constexpr char digits[] = "0123456789abcdef";
                out += "\\u00";
                out += digits[c >> 4];
                out += digits[c & 15];
        }
    }
    out.append(text, done);
    out += '"';
}

void WriteNumber(std::string& out, double number) {
    if (!std::isfinite(number)) {
        out += "null";
        return;
    }
    const std::string text = NumberText(number);
    out += text;
    if (text.find_first_of(".E") == text.npos) out += ".0";  // so that it is read back as a floating-point number
}

void Write(std::string& out, const Json& json, int indent, int depth) {
    const auto newLine = [&](int level) {
        if (indent < 0) return;
        out += '\n';
        out.append(size_t(indent * level), ' ');
    };
    switch (json.GetKind()) {
        case Json::Kind::Null: out += "null"; break;
        case Json::Kind::Bool: out += json.Bool() ? "true" : "false"; break;
        case Json::Kind::Integer: out += std::to_string(json.Integer()); break;
        case Json::Kind::Number: WriteNumber(out, json.Number()); break;
        case Json::Kind::Text: WriteText(out, json.Text()); break;
        case Json::Kind::List:
            out += '[';
            for (bool isFirst = true; const Json& item : json.Items()) {
                if (!std::exchange(isFirst, false)) out += ',';
                newLine(depth + 1);
                Write(out, item, indent, depth + 1);
            }
            if (json.Size()) newLine(depth);
            out += ']';
            break;
        case Json::Kind::Object:
            out += '{';
            for (bool isFirst = true; auto& [key, value] : json.Members()) {
                if (!std::exchange(isFirst, false)) out += ',';
                newLine(depth + 1);
                WriteText(out, key);
                out += indent < 0 ? ":" : ": ";
                Write(out, value, indent, depth + 1);
            }
            if (json.Size()) newLine(depth);
            out += '}';
            break;
    }
}

}  // namespace

std::string Json::Dump(int indent) const {
    std::string out;
    Write(out, *this, indent, 0);
    return out;
}

// ---- the value ----

Json::Json(float value) : _kind(Kind::Number), _number(0) { ParseNumber(NumberText(value), _number); }

void Json::Release() {
    switch (_kind) {
        case Kind::Text: _text.~basic_string(); break;
        case Kind::List: _items.~vector(); break;
        case Kind::Object: _members.~vector(); break;
        default: break;
    }
    _kind = Kind::Null;
}

Json::Json(const Json& other) {
    switch (other._kind) {
        case Kind::Text: new (&_text) std::string(other._text); break;
        case Kind::List: new (&_items) std::vector<Json>(other._items); break;
        case Kind::Object: new (&_members) std::vector<Member>(other._members); break;
        case Kind::Number: _number = other._number; break;
        default: _integer = other._integer;
    }
    _kind = other._kind;
}

Json::Json(Json&& other) noexcept : _kind(other._kind) {
    switch (_kind) {
        case Kind::Text: new (&_text) std::string(std::move(other._text)); break;
        case Kind::List: new (&_items) std::vector<Json>(std::move(other._items)); break;
        case Kind::Object: new (&_members) std::vector<Member>(std::move(other._members)); break;
        case Kind::Number: _number = other._number; break;
        default: _integer = other._integer;
    }
}

Json& Json::operator=(Json other) noexcept {
    this->~Json();
    return *new (this) Json(std::move(other));
}

Json Json::List() {
    Json json;
    json.BecomeList();
    return json;
}

Json Json::Object() {
    Json json;
    json.BecomeObject();
    return json;
}

void Json::BecomeList() {
    if (_kind == Kind::List) return;
    Release();
    new (&_items) std::vector<Json>();
    _kind = Kind::List;
}

void Json::BecomeObject() {
    if (_kind == Kind::Object) return;
    Release();
    new (&_members) std::vector<Member>();
    _kind = Kind::Object;
}

bool Json::Bool(bool fallback) const {
    switch (_kind) {
        case Kind::Bool:
        case Kind::Integer: return _integer != 0;
        case Kind::Number: return _number != 0;
        case Kind::Text: return _text == "true" || (_text != "false" && fallback);
        default: return fallback;
    }
}

int64_t Json::Integer(int64_t fallback) const {
    switch (_kind) {
        case Kind::Bool:
        case Kind::Integer: return _integer;
        case Kind::Number: return Cut(_number, fallback);
        case Kind::Text: {
            int64_t integer;
            double number;
            if (ReadWhole(_text, integer)) return integer;
            return ReadWhole(_text, number) ? Cut(number, fallback) : fallback;
        }
        default: return fallback;
    }
}

double Json::Number(double fallback) const {
    switch (_kind) {
        case Kind::Bool:
        case Kind::Integer: return double(_integer);
        case Kind::Number: return _number;
        case Kind::Text: {
            double number;
            return ReadWhole(_text, number) ? number : fallback;
        }
        default: return fallback;
    }
}

const std::string& Json::Text() const { return _kind == Kind::Text ? _text : emptyText; }
const std::vector<Json>& Json::Items() const { return _kind == Kind::List ? _items : noItems; }
const std::vector<Json::Member>& Json::Members() const { return _kind == Kind::Object ? _members : noMembers; }

const Json& Json::operator[](size_t index) const {
    return _kind == Kind::List && index < _items.size() ? _items[index] : nullValue;
}

void Json::Add(Json value) {
    BecomeList();
    _items.push_back(std::move(value));
}

const Json* Json::Find(std::string_view key) const {
    if (_kind == Kind::Object)
        for (const Member& member : _members)
            if (member.first == key) return &member.second;
    return nullptr;
}

const Json& Json::operator[](std::string_view key) const {
    const Json* found = Find(key);
    return found ? *found : nullValue;
}

Json& Json::Set(std::string_view key, Json value) {
    if (Json* found = FindToChange(key)) return *found = std::move(value);
    BecomeObject();
    return _members.emplace_back(std::string(key), std::move(value)).second;
}

void Json::Remove(std::string_view key) {
    if (_kind == Kind::Object) std::erase_if(_members, [&](const Member& member) { return member.first == key; });
}

bool Json::operator==(const Json& other) const {
    if (IsNumber() && other.IsNumber())
        return IsInteger() && other.IsInteger() ? _integer == other._integer : Number() == other.Number();
    if (_kind != other._kind) return false;
    switch (_kind) {
        case Kind::Bool: return _integer == other._integer;
        case Kind::Text: return _text == other._text;
        case Kind::List: return _items == other._items;
        case Kind::Object:
            return _members.size() == other._members.size() &&
                   std::all_of(_members.begin(), _members.end(), [&](const Member& member) {
                       const Json* found = other.Find(member.first);
                       return found && *found == member.second;
                   });
        default: return true;
    }
}
