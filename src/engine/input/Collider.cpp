#include "engine/core/World.h"
#include "engine/input/Input.h"

REGISTER_COMPONENT(BoxCollider);
REGISTER_COMPONENT(CircleCollider);

/// All active and enabled colliders. Scanning a few thousand is cheaper than updating a grid on every move.
static std::vector<Collider*> colliders;

void Collider::Describe(Description<Collider>& d) { d.Base<Component>(); }

void Collider::OnEnable() {
    _listIndex = int(colliders.size());
    colliders.push_back(this);
}

void Collider::OnDisable() {
    Collider* const last = colliders.back();
    colliders[size_t(_listIndex)] = last;
    last->_listIndex = _listIndex;
    colliders.pop_back();
    _listIndex = -1;
}

int QueryPoint(Vec2 world, uint32_t layerMask, std::span<Collider*> found) {
    size_t count = 0;
    for (Collider* collider : colliders) {
        if (count == found.size()) break;
        const int layer = collider->Object()->TouchLayer();
        if (layerMask >> layer & 1 && collider->IsAlive() && collider->Contains(world)) found[count++] = collider;
    }
    return int(count);
}

/// Converts a point to local space. Returns false if the object has zero scale and can't be hit.
static bool ToLocal(const SceneObject& object, Vec2 world, Vec2& local) {
    const Affine inverse = object.ToWorld().Inverted();
    if (inverse.a * inverse.d == inverse.b * inverse.c) return false;
    local = inverse.Apply(world);
    return true;
}

void BoxCollider::Describe(Description<BoxCollider>& d) {
    d.Base<Collider>();
    FIELDS(_size, _offset);
}

bool BoxCollider::Contains(Vec2 world) const {
    Vec2 local;
    if (!ToLocal(*Object(), world, local)) return false;
    const Vec2 distance = local - _offset;
    return std::abs(distance.x) * 2 <= _size.x && std::abs(distance.y) * 2 <= _size.y;
}

Rect BoxCollider::Bounds() const {
    const Affine& place = Object()->ToWorld();
    const Vec2 center = place.Apply(_offset);
    const Vec2 half{(std::abs(place.a * _size.x) + std::abs(place.c * _size.y)) / 2,
                    (std::abs(place.b * _size.x) + std::abs(place.d * _size.y)) / 2};
    return {center - half, center + half};
}

void CircleCollider::Describe(Description<CircleCollider>& d) {
    d.Base<Collider>();
    FIELDS(_radius, _offset);
}

bool CircleCollider::Contains(Vec2 world) const {
    Vec2 local;
    return ToLocal(*Object(), world, local) && (local - _offset).Length() <= _radius;
}

Rect CircleCollider::Bounds() const {
    const Affine& place = Object()->ToWorld();
    const Vec2 center = place.Apply(_offset);
    const Vec2 half = Vec2(std::hypot(place.a, place.c), std::hypot(place.b, place.d)) * _radius;
    return {center - half, center + half};
}
