#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"

/// Turns the touches of fingers or the mouse, one after another, and the back key into events.
///
/// Thumbs that tap in turn overlap, so a finger that comes down while another presses something waits for its turn, and
/// both taps count. A hand that rests on the screen keeps nobody waiting: its touch is cancelled. Other fingers are
/// ignored while one drags, and so is a second finger that comes down together with the first.
///
/// Lives as long as the application.
class InputController final : public Component {
public:
    static void Describe(Description<InputController>& d);

    // Positions are in world space.
    Event<Vec3> TouchStarted, TouchEnded;
    /// Raised in every frame of a touch, also while the finger rests: lists measure its speed in these calls.
    Event<Vec3> TouchMoved;
    /// The system took the touch away, or it was only a resting hand.
    Event<Vec3> TouchCancelled;
    Event<> EscapeButtonTriggered;

    void Initialize() { Enable(true); }
    void Enable(bool value);

    void OnCreate() override;
    void Update() override;

private:
    struct Finger {
        Touch touch;        // its latest state
        Vec2 start, place;  // in pixels; it has been near `place` since `placeTime`
        double placeTime = 0;
        bool isMoving = false;    // came to `place` faster than a resting hand drifts
        bool isFollowed = false;  // its start has been reported
    };

    void Track(const Touch& touch);
    static bool IsResting(const Finger& finger);
    /// Reports what the first finger does. Returns true if its touch is over.
    bool FollowFirst();

    Ref<Camera> _camera;
    std::vector<Finger> _fingers;  // in the order in which they came down; all but the first wait
    bool _enabled = false;
};
