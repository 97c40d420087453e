#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"
#include "engine/util/Numbers.h"

/// Reads numbers from tables of strings.
class ConfigDataService final : public ApplicationScoped<ConfigDataService> {
public:
    using Map = std::map<std::string, std::string>;
    void Initialize() {}
    int TryGetIntValue(const Map& map, const std::string& key, int fallback) const {
        return TryGet(map, key, fallback);
    }
    float TryGetFloatValue(const Map& map, const std::string& key, float fallback) const {
        return TryGet(map, key, fallback);
    }

private:
    template <class T> static T TryGet(const Map& map, const std::string& key, T value) {
        if (const auto found = map.find(key); found != map.end()) ParseNumber(found->second, value);
        return value;
    }
};
