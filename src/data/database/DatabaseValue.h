#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

/// One value bound to a statement or read from a row: an integer, a real number, a string or NULL.
class DatabaseValue {
public:
    DatabaseValue() = default;
    template <std::integral T> DatabaseValue(T value) : _value(int64_t(value)) {}
    template <class T>
        requires std::is_enum_v<T>
    DatabaseValue(T value) : _value(int64_t(value)) {}
    /// Stored with four decimals.
    template <std::floating_point T> DatabaseValue(T value) : _value(std::nearbyint(double(value) * 10000) / 10000) {}
    DatabaseValue(std::string value) : _value(std::move(value)) {}
    DatabaseValue(std::string_view value) : _value(std::string(value)) {}
    DatabaseValue(const char* value) : _value(std::string(value)) {}
    template <class T>
        requires requires(const T& value) { value.ToColumn(); }
    DatabaseValue(const T& value) : DatabaseValue(value.ToColumn()) {}
    template <class T> DatabaseValue(const std::optional<T>& value) {
        if (value) *this = DatabaseValue(*value);
    }
    /// Keeps all decimals, for values read from the database.
    static DatabaseValue Exactly(double value) {
        DatabaseValue exact;
        exact._value = value;
        return exact;
    }

    bool IsNull() const { return std::holds_alternative<std::monostate>(_value); }
    /// Returns 0 if the value is not an integer.
    int64_t Integer() const {
        const auto* value = std::get_if<int64_t>(&_value);
        return value ? *value : 0;
    }
    double Number() const {
        const auto* value = std::get_if<double>(&_value);
        return value ? *value : double(Integer());
    }
    /// Numbers as decimal text; NULL is empty.
    std::string Text() const;

    template <class F> decltype(auto) Visit(F&& visitor) const { return std::visit(std::forward<F>(visitor), _value); }

private:
    std::variant<std::monostate, int64_t, double, std::string> _value;
};

using DatabaseValues = std::vector<DatabaseValue>;
