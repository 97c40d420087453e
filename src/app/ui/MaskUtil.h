#pragma once

#include "engine/core/SceneObject.h"

/// Builds sprite masks for windows of any size.
class MaskUtil {
public:
    static SceneObject* CreateSquareMask(std::string name, SceneObject* parent);
    static SceneObject* CreateRoundedCornerMask(SceneObject* parent);
    /// Creates a rounded rectangle. Returns null if the size is too small for the corners.
    static SceneObject* CreateRoundedMask(Vec2 size, float cornerSize);
};
