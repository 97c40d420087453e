#pragma once

#include "app/ui/Sorting.h"

/// The dialog or full-screen animation in which a reward view is shown. It must outlive the view.
class IClaimAnimation {
public:
    virtual ~IClaimAnimation() = default;

    /// Returns the layer that the view's renderers move to, and the offset that is added to their orders.
    virtual Sorting GetSortingOffset() const = 0;
    /// Called when a chest or gift box opens.
    virtual void PlayFadeOutText() = 0;
    /// Called when the rewards start to leave.
    virtual void PlayFadeOutAnimation() = 0;
    /// Called once, when every reward has landed.
    virtual void OnAnimationFinished(bool animationFinished) = 0;
    /// Returns the parent for coins that fly out of the view.
    virtual SceneObject* GetTransform() const = 0;
};
