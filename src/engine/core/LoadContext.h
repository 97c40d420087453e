#pragma once

#include <string>
#include <vector>

#include "engine/core/Describe.h"
#include "engine/util/Json.h"

/// A key that a file may contain, and the JSON kind of its value. Null accepts any kind.
struct KnownKey {
    std::string_view name;
    Json::Kind kind = Json::Kind::Null;
};

/// Engine-internal state while loading described values: the current location, the errors, and the references to
/// resolve once the whole tree exists.
struct LoadContext {
    struct PendingRef {
        RawRef* target;
        std::string path;
        const ValueOps* ops;
        std::string where;
        std::string method = {};  // for a bound call: the method that the target must have
    };
    std::string where;  // "GameQuitDialog/Body AnimatedButton.Icon"
    std::vector<std::string> problems;
    std::vector<PendingRef> refs;
    struct Lazy {
        const void* value;
        const ValueOps* ops;
        std::string path, where;
    };
    std::vector<Lazy>* templates = nullptr;  // if set, collects the lazily loaded templates for the asset check

    void Report(const std::string& what) { problems.push_back(where + ": " + what); }
    /// Reports and returns false if the key is unknown or its value has the wrong kind. Comments are skipped.
    bool IsKnown(std::string_view key, const Json& value, std::span<const KnownKey> known);
};

/// Sets the fields named in `json` on a described object. `passOver`: keys that are not fields.
void LoadFields(void* object, const ClassInfo& info, const Json& json, LoadContext& context,
                std::span<const std::string_view> passOver = {});
void SaveFields(const void* object, const ClassInfo& info, Json& json);
/// "#RRGGBB" or "#RRGGBBAA".
bool ParseColor(std::string_view text, Color& color);
