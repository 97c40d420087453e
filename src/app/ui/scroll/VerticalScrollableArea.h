#pragma once

#include "app/ui/touch/InteractableObject.h"
#include "engine/animation/Tween.h"

class BoxCollider;
class ScrollContent;

/// What happens where a list ends.
NAMED_ENUM(MovementType, Unrestricted = 0, Elastic = 1, Clamped = 2);

/// A window over a list that scrolls under the finger. Its collider is the window; the scroll position is the content's
/// local y, which grows towards the end of the list. The content's upper edge lies in its origin.
class VerticalScrollableArea : public InteractableObject {
public:
    static void Describe(Description<VerticalScrollableArea>& d);

    Ref<::ScrollContent> Content;
    Ref<::BoxCollider> BoxCollider;
    bool ScrollStarted = false;  // a drag has passed the threshold
    Event<float> OnScroll;       // the content's new y
    Event<> OnScrollStarted;     // a handler may clear `ScrollStarted` to refuse

    // Decides what is touched first.
    std::string SortingLayerName = "Dialog";
    int SortingOrder = 0;

    ::MovementType MovementType = ::MovementType::Clamped;
    float ScrollThreshold = 0.25f;  // distance that the finger must move before the list scrolls
    // Dragging beyond a bound: stiffness, maximum distance, and duration of the return.
    float ElasticityFactor = 0.1f, ElasticityOffset = 5, ElasticityDuration = 1;
    // Inertia after the finger is lifted. Speeds are in units per 1/60 s, whatever the frame rate.
    bool ForceEnabled = true;
    float ThrowForceTimeMultiplier = 6;  // seconds for each unit of speed
    float ThrowForceMultiplier = 0.6f;
    float HighCap = 1;    // upper limit of the speed used to compute the duration
    float LowCap = 0.2f;  // slower drags have no inertia
    // Elasticity when inertia carries the list beyond a bound.
    float ThrowElasticityFactor = 0.3f, ThrowMoveOffset = 3, ThrowMoveDuration = 1.5f;
    float ThrowMoveAmountThreshold = 0.15f;  // a throw beyond a bound ends below this speed

    /// The scroll positions at which the list shows its start and its end.
    float BottomPosition() const;
    float TopPosition() const;

    /// Whether this part of the list is still moving after a drag: thrown, or on its way back from beyond a bound. A
    /// touch then only stops the list, and must not press the part. Ask before `StartScroll`.
    bool IsInMotion(const InteractableObject& part) const;
    void StartScroll(Vec2 touchPosition);
    void Scroll(Vec2 touchPosition);
    void EndScroll(Vec2 touchPosition);
    void StopScroll();
    /// For a tap or a cancelled touch: returns within the bounds without inertia.
    void CancelScroll();
    void ScrollContentToTop();
    void ScrollContentToBottom();
    /// Call it after the content's size has changed. A throw within the new bounds goes on.
    void ClampContentAnimated();
    /// `amount` is in world units, like the way of a finger.
    virtual void ScrollContent(float amount, bool fromThrow);

    /// Room beyond the list's start and end.
    void SetOffsets(float bottomOffset, float topOffset);
    void SetSortingLayer(const std::string& layerName);
    Vec2 ColliderSize() const;
    Vec2 ColliderOffset() const;
    void SetColliderSize(Vec2 size);
    void SetColliderOffset(Vec2 offset);
    void UpdateScrollAreaSizeAndOffset();

    bool IsScroll() const override { return true; }
    int GetOrder() const override;
    void SetLayer() override { SetTouchLayer(InteractableScrollLayerName); }
    void OnCreate() override;

private:
    /// What the finger did in one frame.
    struct FingerStep {
        float distance = 0, seconds = 0;
    };

    float ContentY() const;
    void PlaceContent(float y);
    float Clamped(float y) const;
    bool IsAtOrBeyondBound() const;
    void ReturnToBounds(float duration);
    float ReleaseSpeed() const;
    void ContinueThrow(float speed);
    void EndThrow();
    void StopMoving();

    int _sortingLayer = 0;
    Tween _throwTween, _returnTween;  // at most one of them runs
    float _throwSpeed = 0;
    bool _isClamping = false;  // the list returns because its size has changed, not because of the finger
    FingerStep _lastStep, _stepBefore;
    float _lastFingerY = 0;
    float _scrollAreaSize = 0, _scrollAreaOffset = 0;
    float _lastScrollPositionY = 0;
    float _externalBottomOffset = 0, _externalTopOffset = 0;
};
