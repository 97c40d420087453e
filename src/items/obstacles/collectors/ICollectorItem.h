#pragma once

#include "app/levels/MatchType.h"
#include "engine/util/Math.h"

/// A glove or wall: cubes of its colour fly into it.
class ICollectorItem {
public:
    virtual ~ICollectorItem() = default;

    virtual ::MatchType CollectedMatchType() const = 0;
    /// Lower ones take first.
    virtual int Order() const = 0;
    /// In the world.
    virtual Vec3 CollectTargetPosition() const = 0;
    /// A cube is on its way.
    virtual void StartCollectingItem() = 0;
    virtual void OnItemCollectCompleted() = 0;
    /// It still takes some.
    virtual bool IsAvailable() const = 0;
};
