#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/SceneObject.h"

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger = 0;  // 0 is the mouse
    Vec2 position;   // pixels from the lower left corner
    TouchPhase phase = TouchPhase::Began;
};

/// Sampled in the frame's first phase. A press and its release that arrive in one frame are reported in two successive
/// ones.
class Input {
public:
    /// In the order in which they began.
    static std::span<const Touch> Touches();
    static bool IsBackPressed();  // back key or Escape, in this frame
};

/// The game's touch layers, by the names it gave at launch. A mask is a sum of bits. (In core/Layers.cpp.)
class TouchLayers {
public:
    static int IdOf(std::string_view name);
    static uint32_t MaskOf(std::string_view name) { return 1u << IdOf(name); }
};

/// What can be hit. Moves, resizing and activation count at once; negative scales mirror it too.
class Collider : public Component {
public:
    static void Describe(Description<Collider>& d);
    virtual bool Contains(Vec2 world) const = 0;
    virtual Rect Bounds() const = 0;
    void OnEnable() override;
    void OnDisable() override;

private:
    int _listIndex = -1;
};

class BoxCollider : public Collider {
public:
    static void Describe(Description<BoxCollider>& d);
    Vec2 Size() const { return _size; }
    Vec2 Offset() const { return _offset; }
    void SetSize(Vec2 size) { _size = size; }
    void SetOffset(Vec2 offset) { _offset = offset; }
    bool Contains(Vec2 world) const override;
    Rect Bounds() const override;

private:
    Vec2 _size{1, 1}, _offset;
};

class CircleCollider : public Collider {
public:
    static void Describe(Description<CircleCollider>& d);
    float Radius() const { return _radius; }
    void SetRadius(float radius) { _radius = radius; }
    void SetOffset(Vec2 offset) { _offset = offset; }
    bool Contains(Vec2 world) const override;
    Rect Bounds() const override;

private:
    float _radius = 0.5f;
    Vec2 _offset;
};

/// Fills `found` with all hits at any depth and returns their number. Doesn't allocate.
int QueryPoint(Vec2 world, uint32_t layerMask, std::span<Collider*> found);
