/*
 * Turns a finger's movement into the content's local y. `StartScroll`, `Scroll` and `EndScroll`
 * carry one drag; after it the list may be thrown or return to its bounds, each by a tween. Drag,
 * throw, return and jump all end in `PlaceContent`, which moves the content and tells the
 * listeners. The bounds are computed on demand from the content's size, the cached collider
 * measures and the external offsets.
 */
#include "app/ui/scroll/VerticalScrollableArea.h"

#include <algorithm>

#include "app/ui/Sorting.h"
#include "app/ui/scroll/ScrollContent.h"
#include "engine/core/Time.h"
#include "engine/input/Input.h"

REGISTER_COMPONENT(VerticalScrollableArea);

static constexpr float FrameRate = 60;  // speeds are in units per frame at this rate
// Players aim this long before the finger comes down, and still hit what has moved by less than the tolerance.
static constexpr float AimSeconds = 0.2f, AimTolerance = 0.3f;

void VerticalScrollableArea::Describe(Description<VerticalScrollableArea>& d) {
    d.Base<InteractableObject>();
    FIELDS(Content, BoxCollider, SortingLayerName, SortingOrder, MovementType, ScrollThreshold, ElasticityFactor,
           ElasticityOffset, ElasticityDuration, ForceEnabled, ThrowForceTimeMultiplier, ThrowForceMultiplier, HighCap,
           LowCap, ThrowElasticityFactor, ThrowMoveOffset, ThrowMoveDuration, ThrowMoveAmountThreshold);
}

void VerticalScrollableArea::OnCreate() {
    InteractableObject::OnCreate();
    Content->SetScrollableArea(this);
    UpdateScrollAreaSizeAndOffset();
    SetSortingLayer(SortingLayerName);
    // Drops the handlers present so far, so others must subscribe after `OnCreate`.
    OnTouchStarted.Clear();
    OnTouchEnded.Clear();
    Listen(OnTouchStarted, [this](Vec2 position) { StartScroll(position); });
    Listen(OnTouchEnded, [this](Vec2 position) { EndScroll(position); });
}

// ---- positions ----

float VerticalScrollableArea::BottomPosition() const {
    // With a window 10 high around 0, y = 5 puts the content's upper edge at the window's upper
    // edge. For content 30 high, the other bound is 30 - 5 = 25, where the lower edges meet.
    return _scrollAreaSize * 0.5f + _scrollAreaOffset + _externalBottomOffset;
}
float VerticalScrollableArea::TopPosition() const {
    // Content shorter than the window would give a top below the bottom: a height of 6 gives 1,
    // raised here to 5. Both bounds then coincide, and `std::clamp` keeps its required order of
    // limits.
    return std::max(Content->GetSize() - _scrollAreaSize * 0.5f + _scrollAreaOffset + _externalTopOffset,
                    BottomPosition());
}
float VerticalScrollableArea::Clamped(float y) const { return std::clamp(y, BottomPosition(), TopPosition()); }
bool VerticalScrollableArea::IsAtOrBeyondBound() const {
    // Exactly on a bound counts too, so a list shorter than its window is at a bound wherever it
    // stands.
    return ContentY() >= TopPosition() || ContentY() <= BottomPosition();
}
float VerticalScrollableArea::ContentY() const { return Content->Object()->LocalPosition().y; }

void VerticalScrollableArea::PlaceContent(float y) {
    Content->Object()->SetLocalY(y);
    // Raised even if y is unchanged, which lets a jump to the current position refresh the
    // listeners.
    OnScroll.Raise(y);
}

// ---- dragging ----

bool VerticalScrollableArea::IsInMotion(const InteractableObject& part) const {
    if (_isClamping || !part.Object()->IsBelow(Content->Object())) return false;
    if (_returnTween.IsActive()) return std::abs(ContentY() - Clamped(ContentY())) > AimTolerance;
    const bool isHeld = MovementType == ::MovementType::Clamped && IsAtOrBeyondBound();  // the throw runs on in vain
    // Speed times 60 times 0.2 s is the way covered while aiming, so the tolerance of 0.3 is
    // exceeded above 0.025 units per frame.
    return _throwTween.IsActive() && !isHeld && std::abs(_throwSpeed) * FrameRate * AimSeconds > AimTolerance;
}

void VerticalScrollableArea::StartScroll(Vec2 touchPosition) {
    _lastScrollPositionY = _lastFingerY = touchPosition.y;
    // The touch counts as a step without distance, which the first `Scroll` then takes as the step
    // before its own.
    _lastStep = {0, Time::RealDelta()};
    StopMoving();
}

void VerticalScrollableArea::Scroll(Vec2 touchPosition) {
    // Recorded below the threshold too, since the release speed needs every step. For the same
    // reason `_lastFingerY` advances on each call, but `_lastScrollPositionY` only when the list
    // moves.
    _stepBefore = std::exchange(_lastStep, {touchPosition.y - _lastFingerY, Time::RealDelta()});
    _lastFingerY = touchPosition.y;
    const float amount = touchPosition.y - _lastScrollPositionY;
    if (!ScrollStarted) {
        // With a threshold of 0.25, a finger at 0.1 and then 0.2 moves nothing; at 0.3 the list
        // catches up by the whole 0.3.
        if (std::abs(amount) <= ScrollThreshold) return;  // counted from where the finger came down
        ScrollStarted = true;
        OnScrollStarted.Raise();
        // A refusal holds for this call only. The starting point stays, so the next move beyond
        // the threshold asks again.
        if (!ScrollStarted) return;
    }
    StopMoving();  // the list may have been clamped meanwhile, and would return to where it was then
    // A return after this drag is due to the finger, and `IsInMotion` must count it again.
    _isClamping = false;
    ScrollContent(amount, false);
    _lastScrollPositionY = touchPosition.y;
}

/// Damps a step beyond a bound: the further out the content already is, the less it moves.
static float Stretch(float beyond, float offset, float factor) {
    // With offset 5 and factor 0.1, content 1 unit out moves by (5 - 1) * 0.1 = 0.4 of the step,
    // and from 5 units on not at all. Exactly on the bound the step is whole.
    const float distance = std::min(std::abs(beyond), offset);
    return distance > 0 ? std::clamp((offset - distance) * factor, 0.0f, 1.0f) : 1;
}

void VerticalScrollableArea::ScrollContent(float amount, bool fromThrow) {
    amount /= Object()->Scale().y;  // dialogs are enlarged on some screens
    const float y = ContentY();
    float target = y + amount;
    if (MovementType == ::MovementType::Clamped) {
        target = Clamped(target);
    } else if (MovementType == ::MovementType::Elastic) {
        // Only outward steps are damped; the way back inside is free. The position before the step
        // decides, so the step that crosses the bound is still whole.
        const float bound = amount > 0 ? TopPosition() : BottomPosition();
        if ((amount > 0 && y >= bound) || (amount < 0 && y <= bound)) {
            amount *= fromThrow ? Stretch(y - bound, ThrowMoveOffset, ThrowElasticityFactor)
                                : Stretch(y - bound, ElasticityOffset, ElasticityFactor);
            target = y + amount;
            if (fromThrow && std::abs(amount) < ThrowMoveAmountThreshold) {
                EndThrow();
                // `EndThrow` has just started the return from y; moving on would put the content
                // off that tween's start.
                target = y;
            }
        }
    }
    PlaceContent(target);
}

/// Returns the finger's speed in the last 1/30 s: over two frames, or over one on a slow phone, where the frame before
/// it only shows how the finger set out.
float VerticalScrollableArea::ReleaseSpeed() const {
    FingerStep way = _lastStep;
    // At 60 frames per second, steps of 0.2 and 0.3 give 0.5 over two frames, a speed of 0.25. At
    // 30, one step already spans two frames and stands alone.
    if (way.seconds * FrameRate < 1.5f) {
        way.distance += _stepBefore.distance;
        way.seconds += _stepBefore.seconds;
    }
    return way.distance / (way.seconds * FrameRate);
}

void VerticalScrollableArea::EndScroll(Vec2) {
    ScrollStarted = false;
    // Comes before the throw and applies even when `ForceEnabled` is off.
    if (MovementType == ::MovementType::Elastic && IsAtOrBeyondBound()) return ReturnToBounds(ElasticityDuration);
    if (!ForceEnabled) return;

    const float speed = ReleaseSpeed() * ThrowForceMultiplier;
    // The cap limits the duration, not the speed: a release at 3 is thrown at 1.8, but for 1 * 6 =
    // 6 s. With the default multiplier, releases slower than about 0.33 are not thrown.
    const float size = std::min(std::abs(speed), HighCap);
    if (size < LowCap) return;
    StopMoving();
    // Set at once, because `IsInMotion` may ask before the tween's first update.
    _throwSpeed = speed;
    _throwTween = TweenValue(
                      speed, 0.0f, size * ThrowForceTimeMultiplier, [this](float now) { ContinueThrow(now); }, this)
                      .SetEase(Ease::OutExpo);
}

// ---- after the drag ----

/// Moves in steps of about 1/60 s in long frames too, since beyond a bound each step depends on the one before.
void VerticalScrollableArea::ContinueThrow(float speed) {
    _throwSpeed = speed;
    const float frames = Time::Delta() * FrameRate;
    if (frames <= 0) return;
    const int steps = std::max(1, int(std::lround(frames)));
    // At 20 frames per second this makes three steps of `speed` each. `ScrollContent` may end the
    // throw in any of them, and the remaining steps must not disturb the return.
    for (int i = 0; i < steps && _throwTween.IsActive(); ++i) ScrollContent(speed * frames / float(steps), true);
}

void VerticalScrollableArea::EndThrow() {
    if (MovementType == ::MovementType::Elastic && IsAtOrBeyondBound()) ReturnToBounds(ThrowMoveDuration);
}

void VerticalScrollableArea::ClampContentAnimated() {
    // Exact comparison works here, because clamping hands back a value within the bounds
    // unchanged.
    const bool isWithinBounds = ContentY() == Clamped(ContentY());
    if (_throwTween.IsActive() && isWithinBounds) return;
    // Stays set until a drag next scrolls the list.
    _isClamping = true;
    ReturnToBounds(ThrowMoveDuration);
}

void VerticalScrollableArea::ReturnToBounds(float duration) {
    StopMoving();
    // The goal is fixed at the start; if the bounds change during the return, it takes another
    // `ClampContentAnimated` to redirect it.
    _returnTween = TweenValue(
                       ContentY(), Clamped(ContentY()), duration, [this](float y) { PlaceContent(y); }, this)
                       .SetEase(Ease::OutExpo);
}

void VerticalScrollableArea::StopMoving() {
    _throwTween.Kill();
    _returnTween.Kill();
}

void VerticalScrollableArea::StopScroll() {
    ScrollStarted = false;
    StopMoving();
}

void VerticalScrollableArea::CancelScroll() {
    StopScroll();
    // The touch may have halted a return halfway, which has to be taken up again.
    if (ContentY() != Clamped(ContentY())) EndThrow();
}

void VerticalScrollableArea::ScrollContentToTop() {
    StopScroll();
    PlaceContent(BottomPosition());
}

void VerticalScrollableArea::ScrollContentToBottom() {
    StopScroll();
    PlaceContent(TopPosition());
}

// ---- window ----

void VerticalScrollableArea::SetOffsets(float bottomOffset, float topOffset) {
    // Moves only the bounds; the content stays where it is until something clamps or scrolls it.
    _externalBottomOffset = bottomOffset;
    _externalTopOffset = topOffset;
}

void VerticalScrollableArea::SetSortingLayer(const std::string& layerName) {
    SortingLayerName = layerName;
    // Looked up once, so assigning `SortingLayerName` directly after creation does not change the
    // order.
    _sortingLayer = SortingLayers::IdOf(layerName);
}
int VerticalScrollableArea::GetOrder() const { return SortingLayerUtils::GetRenderOrder(_sortingLayer, SortingOrder); }

Vec2 VerticalScrollableArea::ColliderSize() const { return BoxCollider->Size(); }
Vec2 VerticalScrollableArea::ColliderOffset() const { return BoxCollider->Offset(); }
void VerticalScrollableArea::SetColliderSize(Vec2 size) {
    BoxCollider->SetSize(size);
    UpdateScrollAreaSizeAndOffset();
}
void VerticalScrollableArea::SetColliderOffset(Vec2 offset) {
    BoxCollider->SetOffset(offset);
    UpdateScrollAreaSizeAndOffset();
}
void VerticalScrollableArea::UpdateScrollAreaSizeAndOffset() {
    // These are copies: whoever resizes or moves the collider other than through the setters must
    // call this again.
    _scrollAreaSize = BoxCollider->Size().y;
    _scrollAreaOffset = BoxCollider->Offset().y + BoxCollider->Object()->LocalPosition().y;
}
