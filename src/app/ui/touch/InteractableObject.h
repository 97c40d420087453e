#pragma once

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// What the player can touch. Has a collider on the same object, which lies on one of three touch layers:
///
///     "Interactable All"      pressed and released on the same object
///     "Interactable Scroll"   hears touch starts only
///     "Interactable Base"     hears touch ends only, wherever the touch began
class InteractableObject : public Component {
public:
    static constexpr const char* InteractableBaseLayerName = "Interactable Base";
    static constexpr const char* InteractableScrollLayerName = "Interactable Scroll";
    static constexpr const char* InteractableAllLayerName = "Interactable All";

    static void Describe(Description<InteractableObject>& d);

    // These pass the touch's world position. They are raised by the scene's input manager.
    Event<Vec2> OnTouchStarted;
    Event<Vec2> OnTouchMoved;  // only on the object where the touch started
    Event<Vec2> OnTouchEnded;
    Event<Vec2> OnTouchCancelled;  // the touch left the object where it started, or ended elsewhere

    /// A mask area that must be under the finger too, or this object is not hit.
    Ref<InteractableObject> TargetMask;
    /// Increases with every object created.
    const uint32_t Id = _interactableCounter++;
    /// Touches pass through a disabled object.
    bool Enabled = true;
    void SetActive(bool active) { Enabled = active; }

    /// Returns a negative number if this object is hit before the other.
    virtual int CompareTo(const InteractableObject& other) const;
    /// A mask only decides whether other objects are hit.
    virtual bool IsMask() const { return false; }
    virtual bool IsScroll() const { return false; }
    /// A touch that starts here may also reach a scroll area below.
    virtual bool IsTouchPassEnabled() const { return true; }
    /// See `SortingLayerUtils::GetRenderOrder`.
    virtual int GetOrder() const = 0;
    /// Puts the object on its touch layer.
    virtual void SetLayer() = 0;

    void OnCreate() override { SetLayer(); }

protected:
    void SetTouchLayer(std::string_view name);

private:
    static inline uint32_t _interactableCounter = 0;
};
