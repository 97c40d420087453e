#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Describe.h"
#include "engine/core/Event.h"
#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/util/Math.h"

class Component;
class SceneObject;
struct TemplateRoot;

enum class Inactive : uint8_t { Skip, Include };
/// What `SetParent` preserves: the world transform, the local transform, or nothing (local zero).
enum class Keep : uint8_t { World, Local, Nothing };

/// A node of the scene: a name, a transform, components and children.
///
/// Destruction is deferred. After `Destroy` the object and its descendants are dead (every `Ref` is null, searches and
/// updates skip them), but their memory, names and positions stay valid until the end of the frame.
class SceneObject final : public Entity {
public:
    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    // ---- tree ----
    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject* parent, Keep keep = Keep::World);
    /// Living children, in order.
    int ChildCount() const;
    SceneObject* Child(int index) const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    /// Child by path "a/b/c"; "." or "" is this object. Inactive ones are found too.
    SceneObject* Find(std::string_view path) const;
    bool IsBelow(const SceneObject* ancestor) const;  // also true for the object itself

    // ---- active ----
    void SetActive(bool active);
    bool IsActive() const { return _active; }  // its own flag, regardless of its parents
    bool IsActiveInHierarchy() const { return _activeInHierarchy; }

    // ---- transform: angles in degrees, counter-clockwise. A position given as {x, y} keeps z. ----
    Vec3 LocalPosition() const { return _position; }
    Vec2 LocalScale() const { return _scale; }
    float LocalRotation() const { return _rotation; }
    void SetLocalPosition(Vec3 position);
    void SetLocalPosition(Vec2 position) { SetLocalPosition(Vec3(position, _position.z)); }
    void SetLocalX(float x) { SetLocalPosition(Vec3(x, _position.y, _position.z)); }
    void SetLocalY(float y) { SetLocalPosition(Vec3(_position.x, y, _position.z)); }
    void SetLocalZ(float z) { SetLocalPosition(Vec3(_position.x, _position.y, z)); }
    void SetLocalScale(Vec2 scale);
    void SetLocalScale(float uniform) { SetLocalScale(Vec2(uniform, uniform)); }
    void SetLocalRotation(float degrees);

    Vec3 Position() const;  // in the world
    Vec2 Scale() const;
    float Rotation() const;
    void SetPosition(Vec3 position);
    void SetPosition(Vec2 position) { SetPosition(Vec3(position, Position().z)); }
    void SetX(float x);
    void SetY(float y);
    void SetScale(Vec2 scale);
    void SetRotation(float degrees);

    const Affine& ToWorld() const;
    Vec2 LocalToWorld(Vec2 point) const { return ToWorld().Apply(point); }
    Vec2 WorldToLocal(Vec2 point) const { return ToWorld().Inverted().Apply(point); }
    /// Increases whenever the world transform changes; an unchanged number means that nothing moved.
    uint32_t PlaceVersion() const {
        ToWorld();
        return _placeVersion;
    }

    // ---- components ----
    template <class T> T* AddComponent();  // also at run time
    Component* AddComponent(const ClassInfo& type);
    std::span<Component* const> Components() const { return _components; }
    /// Returns the first component of that class, base class or interface, or null.
    template <class T> T* GetComponent() const;
    /// Depth first, parents first, siblings in order, this object included.
    template <class T> std::vector<T*> GetComponentsBelow(Inactive inactive = Inactive::Skip) const;
    template <class T> T* GetComponentBelow(Inactive inactive = Inactive::Skip) const;
    /// Searches this object, then its ancestors.
    template <class T> T* GetComponentAbove() const;
    /// Calls `visit` for every component below, this object included. Nothing may be added or destroyed meanwhile.
    void VisitComponents(Inactive inactive, const std::function<void(Component&)>& visit) const;

    /// Decides which touch queries find this object's colliders; children are not affected. See `TouchLayers`.
    void SetTouchLayer(int layer) { _touchLayer = layer; }
    int TouchLayer() const { return _touchLayer; }

    /// A prototype: hooks never run, never drawn or hit.
    bool IsTemplate() const { return _isTemplate; }

private:
    friend class World;
    friend class Component;
    friend struct TemplateRoot;
    friend struct CloneMap;
    friend class TemplateLoader;
    friend SceneObject* CreateObject(std::string name, SceneObject* parent);

    SceneObject() = default;
    ~SceneObject() = default;
    void MarkMoved() const;

    std::string _name;
    SceneObject* _parent = nullptr;
    std::vector<SceneObject*> _children;  // includes destroyed children until the end of the frame
    std::vector<Component*> _components;
    Vec3 _position;
    Vec2 _scale{1, 1};
    float _rotation = 0;
    int _touchLayer = 0;
    int _doomedChildren = 0;
    bool _active = true;
    bool _activeInHierarchy = false;
    bool _isTemplate = false;
    mutable bool _moved = true;
    mutable uint32_t _placeVersion = 0;
    mutable Affine _world;
};

/// Base of everything that hangs on scene objects. Hooks a class does not override cost nothing.
///
/// `OnCreate` sets up the component itself and runs inside `AddComponent` or `Instantiate` (on an inactive object at
/// its first activation); `OnStart` runs once in the next start phase, never inside the creating call, so the creator
/// can call `Initialize` and attach its handlers first.
class Component : public Entity {
public:
    static void Describe(Description<Component>&) {}

    SceneObject* Object() const { return _object; }
    const std::string& Name() const { return _object->Name(); }
    const ClassInfo& Class() const { return *_class; }

    /// A disabled renderer, collider, animator or source does not draw, hit, animate or sound.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }
    bool IsActiveAndEnabled() const { return _enabled && _object->IsActiveInHierarchy() && IsAlive(); }

    template <class T> T* GetComponent() const { return _object->GetComponent<T>(); }

    // ---- routines owned by this component: killed when its object becomes inactive in the hierarchy or dies ----
    RoutineHandle PrepareRoutine(RoutineSource routine, RoutineOptions options = {});
    RoutineHandle StartRoutine(RoutineSource routine, RoutineOptions options = {});

    // ---- handlers that end with this component: none runs after the destroy call, even in the same frame ----
    /// Subscribes for the rest of this component's life. To unsubscribe earlier, keep a `Subscription` instead.
    template <class... Args, class F> void Listen(Event<Args...>& event, F handler) {
        KeepSubscription(event.Subscribe(WhileAlive(std::move(handler))));
    }
    /// Wraps a callback, such as that of a server reply, so that it may capture `this`.
    template <class F> auto WhileAlive(F callback) {
        return [self = Ref<Component>(this), callback = std::move(callback)](auto&&... args) mutable {
            if (self) callback(std::forward<decltype(args)>(args)...);
        };
    }

    // ---- hooks ----
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnDisable() {}
    virtual void OnStart() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    /// Runs at the end of the frame in which it was destroyed. A replacement may exist by then, so clear only the state
    /// that still belongs to this component.
    virtual void OnDestroy() {}
    virtual void OnPause(bool paused) {}
    virtual void OnQuit() {}
    /// A loader, a copy or an animation clip has written described fields.
    virtual void OnFieldsChanged() {}

protected:
    Component() = default;
    virtual ~Component();

private:
    friend class World;
    friend class SceneObject;
    friend struct CloneMap;
    friend class TemplateLoader;

    void KeepSubscription(Subscription subscription);

    SceneObject* _object = nullptr;
    ClassInfo* _class = nullptr;
    std::unique_ptr<RoutineRunner> _routines;
    std::vector<Subscription> _subscriptions;
    uint32_t _serial = 0;  // creation order
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _ended = false;  // hooks that have run
};

// ---- creation and destruction ----

SceneObject* CreateObject(std::string name, SceneObject* parent = nullptr);

/// The object (or component) and its descendants are dead at once; hooks run and memory is freed at the end of the
/// frame. A second call does nothing. `delay` is in game time.
void Destroy(SceneObject* object, float delay = 0);
void Destroy(Component* component, float delay = 0);
/// Like `Destroy`, but runs the hooks inside the call. For quitting, and for swapping a view within one call.
void DestroyNow(SceneObject* object);
void DestroyNow(Component* component);

/// A copy of a live object: its described fields as they are now, references inside the subtree pointing into the copy.
SceneObject* Instantiate(const SceneObject* object, SceneObject* parent = nullptr);
/// Copies only objects, transforms, renderers, masks and sorting groups, leaving out all game components.
SceneObject* ClonePicture(const SceneObject* root, SceneObject* parent, bool active = true);

/// Runs `visit` on every living object without a parent.
void VisitRoots(const std::function<void(SceneObject&)>& visit);

// ---- template definitions ----

namespace detail {
template <class T> const ClassInfo& ClassInfoOf() { return ComponentRegistration<T>::info; }
template <class T> RawRef FindOn(SceneObject& object) { return Ref<T>(object.GetComponent<T>()).Raw(); }
}  // namespace detail

template <class T> T* SceneObject::AddComponent() { return static_cast<T*>(AddComponent(detail::ClassInfoOf<T>())); }

template <class T> T* SceneObject::GetComponent() const {
    for (Component* component : _components)
        if (T* found = dynamic_cast<T*>(component); found && (component->IsAlive() || !IsAlive())) return found;
    return nullptr;
}

template <class T> std::vector<T*> SceneObject::GetComponentsBelow(Inactive inactive) const {
    std::vector<T*> found;
    VisitComponents(inactive, [&](Component& component) {
        if (T* match = dynamic_cast<T*>(&component)) found.push_back(match);
    });
    return found;
}

template <class T> T* SceneObject::GetComponentBelow(Inactive inactive) const {
    T* found = nullptr;
    VisitComponents(inactive, [&](Component& component) {
        if (!found) found = dynamic_cast<T*>(&component);
    });
    return found;
}

template <class T> T* SceneObject::GetComponentAbove() const {
    for (const SceneObject* object = this; object; object = object->Parent())
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}
