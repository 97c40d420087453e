#pragma once

#include "engine/core/SceneObject.h"

/// Makes the `Text` of its object wrap into lines of similar length instead of filling them one by one.
class BalancedLines final : public Component {
public:
    static void Describe(Description<BalancedLines>&) {}
};
