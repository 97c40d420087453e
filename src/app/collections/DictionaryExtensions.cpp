#include "app/collections/DictionaryExtensions.h"

#include "engine/util/Json.h"

std::string DictionaryExtensions::ToJsonString(const std::vector<std::pair<std::string, Value>>& dictionary) {
    std::string json;
    for (const auto& [key, value] : dictionary)
        json +=
            (json.empty() ? "" : ",") + Json(key).Dump() + ":" + (value.isText ? Json(value.text).Dump() : value.text);
    return "{" + json + "}";
}
