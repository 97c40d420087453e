#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// The settings button of a level with its small menu.
class SettingsMenuController : public Component {
public:
    static void Describe(Description<SettingsMenuController>& d) { NOT_BUILT_YET("in-level settings menu"); }
    void Enable() {}
    void Disable() {}
};
