#pragma once

#include "engine/core/NamedEnum.h"

/// For a list of names that most files include. A new name in the list recompiles them all, so a feature makes its own
/// in its own folder instead, as in `LogTag("Regatta")`. Derive a struct that takes in the listed names:
///
///     NAMED_ENUM(ListedMood, Calm, Cross);
///     struct Mood : OpenEnum<ListedMood> {
///         using OpenEnum::OpenEnum;
///         using enum ListedMood;
///     };
template <class Listed> class OpenEnum {
public:
    constexpr OpenEnum(Listed value) : _number(int(value)) {}
    /// Only takes literals, since it keeps no copy.
    consteval explicit OpenEnum(const char* ownName) : _ownName(ownName) {}

    std::string Name() const { return _ownName.empty() ? EnumName(Listed(_number)) : std::string(_ownName); }
    /// Returns -1 for a name that isn't listed.
    int Number() const { return _number; }
    bool operator==(const OpenEnum&) const = default;

private:
    std::string_view _ownName;
    int _number = -1;
};
