#pragma once

#include "engine/core/SceneObject.h"

/// Who speaks the warning.
class LevelQuitWarningCharacter : public Component {
public:
    static void Describe(Description<LevelQuitWarningCharacter>&) {}
    virtual void Initialize() {}
    /// The player leaves all the same: it may react first, for so long.
    virtual void OnQuitClick(float waitTime, std::function<void()> onComplete) { onComplete(); }
};
