#pragma once

#include "engine/core/SceneObject.h"

/// Sound and pulse of an event's display when progress hits it, called by its clips.
class EventDisplayEffectController final : public Component {
public:
    static void Describe(Description<EventDisplayEffectController>& d);
    void OnProgressAnimationHit();
};
