#pragma once

#include <string>
#include <vector>

#include "engine/core/Describe.h"
#include "engine/util/Json.h"

/// A key that a file may hold at some place, and what its value must be. Null stands for anything.
struct KnownKey {
    std::string_view name;
    Json::Kind kind = Json::Kind::Null;
};

/// Engine side of loading described values: where we are, what went wrong, and references that wait for the whole tree.
struct LoadContext {
    struct PendingRef {
        RawRef* target;
        std::string path;
        const ValueOps* ops;
        std::string where;
        std::string method = {};  // that the target must have, for a call
    };
    std::string where;  // "GameQuitDialog/Body AnimatedButton.Icon"
    std::vector<std::string> problems;
    std::vector<PendingRef> refs;
    struct Lazy {
        const void* value;
        const ValueOps* ops;
        std::string path, where;
    };
    std::vector<Lazy>* templates = nullptr;  // noted down when the checking step wants to see them all

    void Report(const std::string& what) { problems.push_back(where + ": " + what); }
    /// False when the key is unknown or its value of another kind, which is reported; comments are passed over.
    bool IsKnown(std::string_view key, const Json& value, std::span<const KnownKey> known);
};

/// Sets the fields named in `json` on a described object. `passOver`: keys that are not fields.
void LoadFields(void* object, const ClassInfo& info, const Json& json, LoadContext& context,
                std::span<const std::string_view> passOver = {});
void SaveFields(const void* object, const ClassInfo& info, Json& json);
/// "#RRGGBB" or "#RRGGBBAA".
bool ParseColor(std::string_view text, Color& color);
