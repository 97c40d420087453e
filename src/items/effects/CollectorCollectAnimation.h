/*
 * Declares a collect animation built on the sequence-based one; its constructor hands the target
 * and the sorting order on to that base.
 */
#pragma once

#include "app/NotBuiltYet.h"
#include "items/effects/CubeCollectAnimation.h"

/// Into a glove or wall.
class CollectorCollectAnimation final : public SequenceBasedCollectAnimation {
public:
    CollectorCollectAnimation(SceneObject* target, int sortingOrder, float startDelay, bool canCreateSpecialItem,
                              std::shared_ptr<CubeCollectAnimationSettings> settings)
        : SequenceBasedCollectAnimation(target, sortingOrder) {
        NOT_BUILT_YET("the cube's arc into a collector");
    }
};
