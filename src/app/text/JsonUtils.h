#pragma once

#include <span>

#include "engine/util/Json.h"

class JsonUtils {
public:
    /// Appends to the list of that name, which is made when missing.
    static void AddIntArray(Json& jsonObject, std::string_view nodeName, std::span<const int> list) {
        AddIntArray(jsonObject, std::span(&nodeName, 1), list);
    }
    /// Like the above, for a list at a path of names.
    static void AddIntArray(Json& jsonObject, std::span<const std::string_view> nodeNames, std::span<const int> list);
    /// Empty parts are kept.
    static std::vector<std::string> Split(const Json& jsonNode, char separator);
};
