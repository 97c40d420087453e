#pragma once

#include "app/levels/MatchType.h"
#include "engine/util/Math.h"

/// A glove or wall: cubes of its colour fly into it.
class ICollectorItem {
public:
    virtual ~ICollectorItem() = default;

    virtual ::MatchType CollectedMatchType() const = 0;
    /// Collectors with a lower order are filled first.
    virtual int Order() const = 0;
    /// In world space.
    virtual Vec3 CollectTargetPosition() const = 0;
    /// Called when a cube starts flying towards it.
    virtual void StartCollectingItem() = 0;
    virtual void OnItemCollectCompleted() = 0;
    /// True while it still accepts cubes.
    virtual bool IsAvailable() const = 0;
};
