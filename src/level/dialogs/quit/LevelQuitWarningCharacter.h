#pragma once

#include "engine/core/SceneObject.h"

/// The character that speaks the warning.
class LevelQuitWarningCharacter : public Component {
public:
    static void Describe(Description<LevelQuitWarningCharacter>&) {}
    virtual void Initialize() {}
    /// Called when the player quits anyway. The character may react for `waitTime` seconds first.
    virtual void OnQuitClick(float waitTime, std::function<void()> onComplete) { onComplete(); }
};
