#pragma once

#include <string>
#include <utility>
#include <vector>

class DictionaryExtensions {
public:
    /// Strings are written in quotes, everything else bare: {"version":1.34.0}.
    struct Value {
        Value(std::string text) : text(std::move(text)), isText(true) {}
        Value(const char* text) : text(text), isText(true) {}
        Value(int64_t number) : text(std::to_string(number)) {}
        Value(int number) : text(std::to_string(number)) {}
        static Value Bare(std::string text) {
            Value value(std::move(text));
            value.isText = false;
            return value;
        }
        std::string text;
        bool isText = false;
    };
    /// Returns a flat JSON object on one line, in the given order. It is not URL-encoded.
    static std::string ToJsonString(const std::vector<std::pair<std::string, Value>>& dictionary);
};
