/*
 * Turns a track's address into a way to reach one value, then reads and writes that value on
 * concrete objects. `Parse` comes first and settles the kind of value and either an accessor or an
 * offset into the component; `Find` applies this to one animator's object, and `Read` and `Write`
 * work on the target it fills in. Accessors go through getters and setters, while other values are
 * copied straight from and to memory, which is why `Write` reports whether the component has to be
 * notified.
 */
#include "engine/animation/AnimatedProperty.h"

#include "engine/animation/Curve.h"
#include "engine/core/CloneContext.h"

// ---- properties with accessors ----

template <class T, class Owner, auto Get, auto Set>
constexpr AnimatedProperty::Accessor AnimatedProperty::Access(std::string_view name, const ValueOps& ops) {
    // The getter and setter are template arguments, so these lambdas capture nothing and convert
    // to plain function pointers. The `void*` must have been made from an `Owner*`, since the cast
    // back doesn't adjust the address between base and derived types.
    return {name, &ops,
            [](const void* owner, void* value) { *static_cast<T*>(value) = Get(*static_cast<const Owner*>(owner)); },
            [](void* owner, const void* value) { Set(*static_cast<Owner*>(owner), *static_cast<const T*>(value)); }};
}

using O = SceneObject;
// Setting one part of the scale passes the other part back unchanged, so tracks for "scaleX" and
// "scaleY" can run together.
const AnimatedProperty::Accessor AnimatedProperty::ObjectKeys[] = {
    Access<bool, O, [](const O& o) { return o.IsActive(); }, [](O& o, bool active) { o.SetActive(active); }>(
        "active", detail::BoolOps),
    Access<Vec2, O, [](const O& o) { return o.LocalPosition().XY(); }, [](O& o, Vec2 p) { o.SetLocalPosition(p); }>(
        "position", detail::Vec2Ops),
    Access<float, O, [](const O& o) { return o.LocalPosition().x; }, [](O& o, float x) { o.SetLocalX(x); }>(
        "x", detail::FloatOps),
    Access<float, O, [](const O& o) { return o.LocalPosition().y; }, [](O& o, float y) { o.SetLocalY(y); }>(
        "y", detail::FloatOps),
    Access<float, O, [](const O& o) { return o.LocalPosition().z; }, [](O& o, float z) { o.SetLocalZ(z); }>(
        "z", detail::FloatOps),
    Access<Vec2, O, [](const O& o) { return o.LocalScale(); }, [](O& o, Vec2 s) { o.SetLocalScale(s); }>(
        "scale", detail::Vec2Ops),
    Access<float, O, [](const O& o) { return o.LocalScale().x; },
           [](O& o, float x) { o.SetLocalScale({x, o.LocalScale().y}); }>("scaleX", detail::FloatOps),
    Access<float, O, [](const O& o) { return o.LocalScale().y; },
           [](O& o, float y) { o.SetLocalScale({o.LocalScale().x, y}); }>("scaleY", detail::FloatOps),
    Access<float, O, [](const O& o) { return o.LocalRotation(); }, [](O& o, float r) { o.SetLocalRotation(r); }>(
        "rotation", detail::FloatOps),
};
const AnimatedProperty::Accessor AnimatedProperty::Enabled =
    Access<bool, Component, [](const Component& c) { return c.IsEnabled(); },
           [](Component& c, bool enabled) { c.SetEnabled(enabled); }>("enabled", detail::BoolOps);

template <class T> static const T& As(const void* value) { return *static_cast<const T*>(value); }

// ---- addresses ----

bool AnimatedProperty::Parse(std::string_view address, std::string& reason) {
    _address = address;
    // "Body/Icon:SpriteRenderer.Color.a" splits into the path "Body/Icon", the type
    // "SpriteRenderer" and the field "Color.a": the last colon ends the path, and the first dot
    // after it ends the type. Without a colon the path stays empty.
    const size_t colon = address.rfind(':');
    if (colon != address.npos) {
        _path = address.substr(0, colon);
        address.remove_prefix(colon + 1);
    }
    const size_t dot = address.find('.');
    if (dot == address.npos) {
        reason = "not an address like \"path:Component.Field\"";
        return false;
    }
    const std::string_view type = address.substr(0, dot), field = address.substr(dot + 1);
    if (type == "Object") {
        for (const Accessor& key : ObjectKeys)
            if (key.name == field) _accessor = &key;
        if (_accessor)
            _ops = _accessor->ops;
        else
            reason = "objects have no key " + std::string(field);
        return _accessor;
    }
    _class = ClassInfo::Find(type);
    if (!_class || !_class->create) {
        reason = "unknown component " + std::string(type);
        return false;
    }
    return ParseField(field, reason);
}

bool AnimatedProperty::ParseField(std::string_view field, std::string& reason) {
    // Checked before the described fields, because enabling has to go through `SetEnabled` and not
    // straight to memory.
    if (field == Enabled.name) {
        _accessor = &Enabled;
        _ops = Enabled.ops;
        return true;
    }
    const size_t dot = field.find('.');
    const FieldInfo* const info = _class->FindField(field.substr(0, dot));
    if (!info) {
        reason = std::string(_class->name) + " has no field " + std::string(field.substr(0, dot));
        return false;
    }
    _ops = info->ops;
    _offset = info->offset;
    if (dot != field.npos) {  // one number of a vector or colour
        const std::string_view names = _ops == &detail::ColorOps  ? "rgba"
                                       : _ops == &detail::Vec2Ops ? "xy"
                                       : _ops == &detail::Vec3Ops ? "xyz"
                                                                  : "";
        // For "Color.a" the dot is at 5 and the size is 7, so exactly one letter follows; "a" is
        // at 3 in "rgba", which moves the offset by 12 bytes. "Color.ab" is refused, and so is any
        // part of a kind whose list of names is empty.
        const size_t part = field.size() == dot + 2 ? names.find(field.back()) : names.npos;
        if (part == names.npos) {
            reason = std::string(field.substr(0, dot)) + " has no part " + std::string(field.substr(dot + 1));
            return false;
        }
        _ops = &detail::FloatOps;
        _offset += uint32_t(part * sizeof(float));
    }
    const bool isAsset = _ops->assign && !_ops->resolve;
    if (IsPlain() || isAsset || _ops == &detail::TextOps || _ops == &detail::CurveOps || _ops == &detail::GradientOps)
        return true;
    reason = "clips can't change " + std::string(field);
    return false;
}

bool AnimatedProperty::Find(const SceneObject& root, Target& target, std::string& reason) const {
    SceneObject* const object = root.Find(_path);
    if (!object) {
        reason = "no object at " + _path;
        return false;
    }
    if (!_class) {
        target = {.owner = object, .place = object};
        return true;
    }
    for (Component* component : object->Components()) {
        // The class has to match exactly, so a component of a derived class is passed over, and
        // the first living match wins.
        if (&component->Class() != _class || !component->IsAlive()) continue;
        void* const field = _class->WholeOf(component) + _offset;
        // An accessor casts to `Component`, so it gets the component itself and not an address
        // inside it.
        target = {.owner = component, .component = component, .place = _accessor ? component : field};
        return true;
    }
    reason = "no " + std::string(_class->name) + " on " + object->Name();
    return false;
}

// ---- values ----

static void CopyValue(void* to, const void* from, const ValueOps& ops) {
    CloneContext none{0};  // no references among these kinds
    if (ops.copy)
        ops.copy(to, from, none, ops);
    else
        std::memcpy(to, from, ops.size);
}

void AnimatedProperty::Read(const Target& target, void* value) const {
    if (_accessor)
        _accessor->read(target.place, value);
    else
        CopyValue(value, target.place, *_ops);
}

bool AnimatedProperty::Write(const Target& target, const void* value) const {
    if (_accessor) {
        _accessor->write(target.place, value);
        return false;
    }
    // An equal value is skipped, so a track that holds still doesn't cause notifications. Text is
    // compared as text, since its bytes can include pointers; curves and gradients aren't compared
    // and count as changed each time. Other kinds are compared by bytes, so 0 and -0 count as
    // different.
    if (_ops == &detail::TextOps ? As<std::string>(target.place) == As<std::string>(value)
                                 : _ops != &detail::CurveOps && _ops != &detail::GradientOps &&
                                       std::memcmp(target.place, value, _ops->size) == 0)
        return false;
    CopyValue(target.place, value, *_ops);
    return true;
}
