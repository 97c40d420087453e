#pragma once

#include "analytics/payloads/JsonBuilding.h"

/// The sixteen keys that every payload starts with, read at the time of the call. The reports expect them in one of two
/// orders, depending on the event.
class JsonBaseData {
public:
    /// For most events.
    static Json Fields();
    /// For "LevelEnd", "CLEnter" and the team events.
    static Json Serialize();
};

/// The base keys, followed by those that identify the session and the attempt at a level.
class JsonSessionData {
public:
    static Json Fields();
    static Json Serialize();
};
