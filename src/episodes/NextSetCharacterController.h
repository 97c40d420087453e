#pragma once

#include "app/NotBuiltYet.h"
#include "engine/core/SceneObject.h"

/// Announces that a film set is complete and leads on to the next one.
class NextSetCharacterController final : public Component {
public:
    static void Describe(Description<NextSetCharacterController>&) {}
    void Initialize(int setIndex, const std::string& infoText, std::function<void()> onMovedToNextSet) {
        NOT_BUILT_YET("the character between two sets");
    }
    void PlayInSequence(float delay) {}
};
