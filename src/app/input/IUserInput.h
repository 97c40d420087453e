#pragma once

#include "engine/input/Input.h"

/// What the first finger did in this frame.
enum class TouchState { None = 0, Started = 1, Moved = 2, Ended = 3, Cancelled = 4 };

class IUserInput {
public:
    virtual ~IUserInput() = default;
    virtual TouchState GetTouchState() const = 0;
    /// Returns pixels.
    virtual Vec2 GetTouchPosition() const = 0;
};

class MouseInput final : public IUserInput {
public:
    TouchState GetTouchState() const override;
    Vec2 GetTouchPosition() const override;
};

class TouchInput final : public IUserInput {
public:
    TouchState GetTouchState() const override;
    Vec2 GetTouchPosition() const override;
};
