/*
 * Keeps the tree of scene objects with their transforms, and passes creation, activity changes and
 * destruction on to `World`. Local setters only mark the subtree as moved; `ToWorld` recomputes
 * the cached matrix when it is next asked for, parents first. Setters that take world values
 * convert them through the parent and end in the local setters. Destroyed objects stay in the
 * child lists for a while, so lookups skip them, except when called on an object that is itself
 * dead and needs to see its dead children.
 */
#include "engine/core/SceneObject.h"

#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/render/Sorting.h"

Affine Affine::Inverted() const {
    const float determinant = a * d - b * c;
    // An object flattened by a zero scale has no inverse; the zero matrix maps every point to (0,
    // 0) instead of dividing by zero.
    if (std::abs(determinant) < 1e-12f) return {0, 0, 0, 0, 0, 0};
    const float f = 1 / determinant;
    // Scale 2 with tx 10 has determinant 4 and f 0.25, which gives scale 0.5 and tx -5: world x 14
    // maps back to 2.
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}

// ---- transform ----

void SceneObject::MarkMoved() const {
    if (_moved) return;  // the descendants are already marked
    _moved = true;
    for (const SceneObject* child : _children) child->MarkMoved();
}

const Affine& SceneObject::ToWorld() const {
    if (!_moved) return _world;
    const float angle = _rotation * (Pi / 180);
    const float cosine = _rotation == 0 ? 1 : std::cos(angle), sine = _rotation == 0 ? 0 : std::sin(angle);
    // The first pair is the x axis, the second the y axis: rotation 90 with scale (2, 3) gives
    // about (0, 2) and (-3, 0).
    const Affine local{cosine * _scale.x, sine * _scale.x, -sine * _scale.y,
                       cosine * _scale.y, _position.x,     _position.y};
    // The parent is brought up to date first, so this leaves no clean object below a marked one.
    // The early return in `MarkMoved` relies on that.
    _world = _parent ? _parent->ToWorld() * local : local;
    _moved = false;
    // Counts recomputations, so several moves between two reads raise it by one.
    ++_placeVersion;
    return _world;
}

void SceneObject::SetLocalPosition(Vec3 position) {
    if (position == _position) return;
    _position = position;
    MarkMoved();
}
void SceneObject::SetLocalScale(Vec2 scale) {
    if (scale == _scale) return;
    _scale = scale;
    MarkMoved();
}
void SceneObject::SetLocalRotation(float degrees) {
    if (degrees == _rotation) return;
    _rotation = degrees;
    MarkMoved();
}

Vec3 SceneObject::Position() const {
    const Affine& world = ToWorld();
    float z = 0;
    // The matrix has no z; depth is the plain sum of the local values, whatever the scales.
    for (const SceneObject* object = this; object; object = object->_parent) z += object->_position.z;
    return {world.tx, world.ty, z};
}
Vec2 SceneObject::Scale() const {
    Vec2 scale = _scale;
    for (const SceneObject* object = _parent; object; object = object->_parent) scale = scale * object->_scale;
    return scale;
}
// A mirrored ancestor, with just one negative scale factor, reverses the turns below it: 30
// degrees under a parent with rotation 10 and scale (-1, 1) gives 10 - 30 = -20.
float SceneObject::Rotation() const {
    float rotation = _rotation;
    for (const SceneObject* object = _parent; object; object = object->_parent)
        rotation = object->_rotation + (object->_scale.x * object->_scale.y < 0 ? -rotation : rotation);
    return rotation;
}

void SceneObject::SetPosition(Vec3 position) {
    if (!_parent) return SetLocalPosition(position);
    const Vec2 local = _parent->ToWorld().Inverted().Apply(position.XY());
    SetLocalPosition(Vec3(local, position.z - _parent->Position().z));
}
void SceneObject::SetX(float x) {
    const Vec3 p = Position();
    SetPosition(Vec3(x, p.y, p.z));
}
void SceneObject::SetY(float y) {
    const Vec3 p = Position();
    SetPosition(Vec3(p.x, y, p.z));
}
void SceneObject::SetScale(Vec2 scale) {
    const Vec2 parent = _parent ? _parent->Scale() : Vec2(1, 1);
    // World scale 3 below a parent of 2 becomes 1.5. Below a zero scale no local value can reach
    // the target, so 0 is stored.
    SetLocalScale({parent.x == 0 ? 0 : scale.x / parent.x, parent.y == 0 ? 0 : scale.y / parent.y});
}
void SceneObject::SetRotation(float degrees) {
    if (!_parent) return SetLocalRotation(degrees);
    const Vec2 mirror = _parent->Scale();
    const float difference = degrees - _parent->Rotation();
    // Undoes the reversal in `Rotation`: for -20 below that mirrored parent at 10 the difference
    // is -30, stored as 30.
    SetLocalRotation(mirror.x * mirror.y < 0 ? -difference : difference);
}

// ---- tree ----

void SceneObject::SetParent(SceneObject* parent, Keep keep) {
    if (!IsAlive()) return;  // it is destroyed with its current parent
    if (parent == _parent) {
        if (keep == Keep::Nothing) SetLocalPosition(Vec3());
        return;
    }
    if (parent && parent->IsBelow(this)) return EngineLog::Error("can't put " + _name + " below itself");
    // No parent counts as the scene, so a template can't be made a root either.
    if (_isTemplate != (parent && parent->_isTemplate))
        return EngineLog::Error("can't move " + _name + " between a template and the scene");
    // Read before `Detach`, since world values are computed through the old parents.
    const Vec3 position = Position();
    const Vec2 scale = Scale();
    const float rotation = Rotation();
    World::Get().Detach(this);
    World::Get().Attach(this, parent);
    if (keep == Keep::World) {
        SetScale(scale);
        SetRotation(rotation);
        SetPosition(position);
    } else if (keep == Keep::Nothing) {
        SetLocalPosition(Vec3());
    }
    if (_parent && !_parent->IsAlive()) World::Get().Doom(this, false);  // destroyed along with its new parent
    const bool active = _active && (!_parent || _parent->_activeInHierarchy);
    if (IsAlive() && active != _activeInHierarchy) World::Get().Refresh(this);
}

// With five children, two of them doomed, a living object reports 3 and a dead one 5.
int SceneObject::ChildCount() const { return int(_children.size()) - (IsAlive() ? _doomedChildren : 0); }

SceneObject* SceneObject::Child(int index) const {
    if (index < 0) return nullptr;
    if (_doomedChildren == 0 || !IsAlive())
        return size_t(index) < _children.size() ? _children[size_t(index)] : nullptr;
    // `index` drops only at living children. With A, a dead B and C, `Child(1)` lowers it to 0 at
    // A, skips B and returns C.
    for (SceneObject* child : _children)
        if (child->IsAlive() && index-- == 0) return child;
    return nullptr;
}

int SceneObject::SiblingIndex() const {
    int index = 0;
    for (const SceneObject* sibling : _parent ? _parent->_children : World::Get().Roots()) {
        if (sibling == this) return index;
        index += sibling->IsAlive();
    }
    return -1;
}

void SceneObject::SetSiblingIndex(int index) {
    if (!_parent) return;
    auto& siblings = _parent->_children;
    // Removed first, so the index refers to the other siblings: moving A to 2 in A, B, C leaves B,
    // C and puts A at the end. Too large an index also ends there, and a negative one acts like 0.
    std::erase(siblings, this);
    auto place = siblings.begin();  // the index counts only live siblings
    for (; place != siblings.end() && (index > 0 || !(*place)->IsAlive()); ++place) index -= (*place)->IsAlive();
    siblings.insert(place, this);
}

SceneObject* SceneObject::Find(std::string_view path) const {
    const SceneObject* object = this;
    while (object && !path.empty()) {
        const size_t cut = path.find('/');
        const std::string_view name = path.substr(0, cut);
        path = cut == path.npos ? std::string_view() : path.substr(cut + 1);
        if (name == ".") continue;
        // The first child with the name is final. If two are called "a" and only the second has a
        // "b", "a/b" finds nothing.
        const SceneObject* next = nullptr;
        for (const SceneObject* child : object->_children)
            if (child->_name == name && (child->IsAlive() || !IsAlive())) {
                next = child;
                break;
            }
        object = next;
    }
    return const_cast<SceneObject*>(object);
}

bool SceneObject::IsBelow(const SceneObject* ancestor) const {
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object == ancestor) return true;
    return false;
}

void SceneObject::SetActive(bool active) {
    if (active == _active) return;
    _active = active;
    if (!_isTemplate && IsAlive()) World::Get().Refresh(this);
}

void SceneObject::VisitComponents(Inactive inactive, const std::function<void(Component&)>& visit) const {
    const bool dead = !IsAlive();  // a destroyed object's hooks can still find its components
    const std::function<void(const SceneObject&)> walk = [&](const SceneObject& object) {
        // An inactive object hides its whole subtree. Ancestors of the starting object are covered
        // by the check before the walk, which templates are exempt from.
        if (inactive == Inactive::Skip && !object._active) return;
        for (Component* component : object._components)
            if (dead || component->IsAlive()) visit(*component);
        for (const SceneObject* child : object._children)
            if (dead || child->IsAlive()) walk(*child);
    };
    if (inactive == Inactive::Skip && !_isTemplate && !_activeInHierarchy) return;
    walk(*this);
}

// ---- components ----

Component* SceneObject::AddComponent(const ClassInfo& type) {
    if (!type.create) throw std::logic_error("component class without REGISTER_COMPONENT on " + _name);
    Component* const component = World::Get().NewComponent(this, const_cast<ClassInfo&>(type));
    World::Get().RefreshComponent(component);
    return component;
}

Component::~Component() = default;

void Component::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    World::Get().RefreshComponent(this);
}

RoutineHandle Component::PrepareRoutine(RoutineSource routine, RoutineOptions options) {
    if (!_routines) {
        _routines = std::make_unique<RoutineRunner>();
        _routines->_origin = std::string(_class->name) + " on " + _object->Name();
        _routines->_owner = this;
        // A routine prepared on a dead component is refused by `Start`, which logs an error and
        // kills it, so `onKilled` still runs.
        _routines->_frozen = !IsAlive();
    }
    return _routines->PrepareRoutine(std::move(routine), std::move(options));
}
RoutineHandle Component::StartRoutine(RoutineSource routine, RoutineOptions options) {
    RoutineHandle handle = PrepareRoutine(std::move(routine), std::move(options));
    handle.Start();
    return handle;
}
void Component::KeepSubscription(Subscription subscription) { _subscriptions.push_back(std::move(subscription)); }

// ---- creation and destruction ----

SceneObject* CreateObject(std::string name, SceneObject* parent) {
    // A child created below a template is a template too, in line with the rule in `SetParent`.
    return World::Get().NewObject(std::move(name), parent, parent && parent->_isTemplate);
}

void Destroy(SceneObject* object, float delay) {
    if (!object) return;
    if (delay > 0)
        World::Get().DoomLater(object, nullptr, delay);
    else
        World::Get().Doom(object, false);
}
void Destroy(Component* component, float delay) {
    if (!component) return;
    if (delay > 0)
        World::Get().DoomLater(nullptr, component, delay);
    else
        World::Get().Doom(component, false);
}
void DestroyNow(SceneObject* object) {
    if (object) World::Get().Doom(object, true);
}
void DestroyNow(Component* component) {
    if (component) World::Get().Doom(component, true);
}

void VisitRoots(const std::function<void(SceneObject&)>& visit) {
    const auto roots = World::Get().Roots();
    // Tested when each root's turn comes, so one destroyed by an earlier `visit` is skipped.
    for (SceneObject* root : roots)
        if (root->IsAlive()) visit(*root);
}
