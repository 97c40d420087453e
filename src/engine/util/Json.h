#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// A JSON value: keeps the order of keys, replaces in place, holds 64-bit integers exactly. Cheap to include. Getters
/// are lenient: they return 0, false or empty for a value that is absent or of another kind.
class Json {
public:
    enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, List, Object };
    using Member = std::pair<std::string, Json>;

    constexpr Json() {}
    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(Json other) noexcept;
    ~Json() {
        if (_kind >= Kind::Text) Release();
    }

    Json(bool value) : _kind(Kind::Bool), _integer(value) {}
    Json(int value) : _kind(Kind::Integer), _integer(value) {}
    Json(unsigned value) : _kind(Kind::Integer), _integer(value) {}
    Json(int64_t value) : _kind(Kind::Integer), _integer(value) {}
    Json(long long value) : _kind(Kind::Integer), _integer(value) {}
    Json(double value) : _kind(Kind::Number), _number(value) {}
    Json(float value);  // 0.1f is written as 0.1
    Json(std::string value) : _kind(Kind::Text), _text(std::move(value)) {}
    Json(std::string_view value) : _kind(Kind::Text), _text(value) {}
    Json(const char* value) : _kind(Kind::Text), _text(value) {}
    static Json List();
    static Json Object();

    /// Returns false for invalid JSON, with the position and reason in `error`. Depth is limited. For duplicate keys
    /// the last value wins.
    static bool Parse(std::string_view text, Json& result, std::string* error = nullptr);
    /// Returns a null value for invalid JSON.
    static Json Parse(std::string_view text);
    std::string Dump(int indent = -1) const;

    Kind GetKind() const { return _kind; }
    bool IsNull() const { return _kind == Kind::Null; }
    bool IsBool() const { return _kind == Kind::Bool; }
    bool IsInteger() const { return _kind == Kind::Integer; }
    bool IsNumber() const { return _kind == Kind::Integer || _kind == Kind::Number; }
    bool IsText() const { return _kind == Kind::Text; }
    bool IsList() const { return _kind == Kind::List; }
    bool IsObject() const { return _kind == Kind::Object; }

    bool Bool(bool fallback = false) const;
    int64_t Integer(int64_t fallback = 0) const;  // truncates a number, parses a string
    double Number(double fallback = 0) const;
    const std::string& Text() const;

    // lists
    size_t Size() const { return _kind == Kind::Object ? _members.size() : Items().size(); }
    const Json& operator[](size_t index) const;  // null beyond the end
    const Json& operator[](int index) const { return (*this)[size_t(index)]; }
    const std::vector<Json>& Items() const;  // empty when it is no list
    void Add(Json value);                    // turns any other kind of value into a list

    // objects
    const Json* Find(std::string_view key) const;
    bool Has(std::string_view key) const { return Find(key); }
    const Json& operator[](std::string_view key) const;  // null when absent
    const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const std::vector<Member>& Members() const;  // empty when it is no object
    /// Replaces in place or appends, and returns the stored value. Turns any other kind of value into an object.
    Json& Set(std::string_view key, Json value);
    Json* FindToChange(std::string_view key) { return const_cast<Json*>(Find(key)); }
    void Remove(std::string_view key);

    /// Ignores the order of keys.
    bool operator==(const Json& other) const;

private:
    friend class JsonParser;
    void Release();
    void BecomeList();
    void BecomeObject();

    Kind _kind = Kind::Null;
    union {  // by kind
        int64_t _integer = 0;
        double _number;
        std::string _text;
        std::vector<Json> _items;
        std::vector<Member> _members;
    };
};
