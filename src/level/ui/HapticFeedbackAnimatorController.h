#pragma once

#include "engine/core/SceneObject.h"

/// Lets an animation clip pulse the phone.
class HapticFeedbackAnimatorController final : public Component {
public:
    static void Describe(Description<HapticFeedbackAnimatorController>& d);

    /// A `HapticFeedbackType`.
    void Play(int intensity);
};
