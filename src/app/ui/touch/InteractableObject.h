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
    /// Tells what a tap here does. No two objects share one.
    uint32_t Meaning() const { return _meaning; }
    /// Call it when a tap comes to do something else, such as the way back, so that the rest of several quick taps does
    /// nothing. A new action changes it by itself.
    void ChangeMeaning() { _meaning = _interactableCounter++; }
    /// Whether a tap may spend, start or end something. Then even the rest of several slow taps does nothing.
    bool IsCostly = false;
    /// Whether a tap here only closes something open, such as a menu. The player may have meant the button below, which
    /// then ignores only quick taps, even if it is costly.
    bool IsBackdrop = false;
    /// Touches pass through a disabled object.
    bool Enabled = true;
    void SetActive(bool active) { Enabled = active; }

    /// Returns a negative number if this object is hit before the other.
    virtual int CompareTo(const InteractableObject& other) const;
    /// A mask only decides whether other objects are hit.
    virtual bool IsMask() const { return false; }
    virtual bool IsScroll() const { return false; }
    /// False if it only keeps touches from what lies below.
    virtual bool TakesTaps() const { return true; }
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
    uint32_t _meaning = Id;
};
