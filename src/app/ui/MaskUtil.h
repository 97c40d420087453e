#pragma once

#include "engine/core/SceneObject.h"

/// Builds sprite masks for windows of any size.
class MaskUtil {
public:
    static SceneObject* CreateSquareMask(std::string name, SceneObject* parent);
    static SceneObject* CreateRoundedCornerMask(SceneObject* parent);
    /// A rectangle with rounded corners; none when it is smaller than these.
    static SceneObject* CreateRoundedMask(Vec2 size, float cornerSize);
};
