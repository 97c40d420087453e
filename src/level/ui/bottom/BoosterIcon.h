#pragma once

#include "engine/core/SceneObject.h"

/// Keeps the picture on a booster's button clear of the ribbon at its lower edge.
inline void MakeRoomForRibbon(SceneObject& icon, bool hasRibbon) {
    icon.SetLocalPosition(Vec3(0, hasRibbon ? 0.1f : 0, 0));
    icon.SetLocalScale(hasRibbon ? 0.9f : 1);
}
