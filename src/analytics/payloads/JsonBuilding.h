#pragma once

#include <initializer_list>
#include <string>

#include "engine/util/Json.h"

struct JsonMember {
    std::string_view key;
    mutable Json value;  // so that it can be moved out of an initializer list
};

/// Appends the members in order. A key that the object already has is replaced in its place.
inline Json With(Json object, std::initializer_list<JsonMember> members) {
    for (const JsonMember& member : members) object.Set(member.key, std::move(member.value));
    return object;
}

inline Json JsonObject(std::initializer_list<JsonMember> members) { return With(Json::Object(), members); }

template <class Values> Json JsonList(const Values& values) {
    Json list = Json::List();
    for (const auto& value : values) list.Add(value);
    return list;
}

template <class Numbers> std::string JoinNumbers(const Numbers& numbers, std::string_view separator) {
    std::string text;
    for (const int number : numbers) text.append(text.empty() ? "" : separator).append(std::to_string(number));
    return text;
}
