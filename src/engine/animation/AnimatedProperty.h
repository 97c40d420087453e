#pragma once

#include <string>
#include <string_view>

#include "engine/core/Describe.h"
#include "engine/core/SceneObject.h"

/// What a clip's track changes, named like "Body/Icon:SpriteRenderer.Color" from the animator's object: a described
/// field of a component or a part of one (".a"), whether the component is enabled, or one of the object's own keys.
class AnimatedProperty {
public:
    /// Returns false and sets `reason` if the field doesn't exist or can't be animated.
    bool Parse(std::string_view address, std::string& reason);

    const std::string& Address() const { return _address; }
    const ValueOps& Ops() const { return *_ops; }
    /// Returns true if the value is interpolated between keys; other kinds jump.
    bool IsBlended() const { return _ops->blend && IsPlain(); }

    /// The place of the property on one animator's object.
    struct Target {
        Ref<Entity> owner;
        Component* component = nullptr;  // null for properties of the object itself
        void* place = nullptr;           // the value itself, or what its setter takes
    };
    /// Returns false and sets `reason` if the object or component is missing.
    bool Find(const SceneObject& root, Target& target, std::string& reason) const;

    /// `value` must be created by `Ops`, except for blended properties.
    void Read(const Target& target, void* value) const;
    /// Returns true if a field changed, in which case its component must be notified.
    bool Write(const Target& target, const void* value) const;

    static constexpr size_t LargestPlain = 16;

private:
    /// A value that is read and written through functions.
    struct Accessor {
        std::string_view name;
        const ValueOps* ops;
        void (*read)(const void* owner, void* value);
        void (*write)(void* owner, const void* value);
    };
    template <class T, class Owner, auto Get, auto Set>
    static constexpr Accessor Access(std::string_view name, const ValueOps& ops);
    static const Accessor ObjectKeys[], Enabled;

    bool ParseField(std::string_view field, std::string& reason);
    bool IsPlain() const { return !_ops->copy && _ops->size <= LargestPlain; }

    std::string _address, _path;
    const ClassInfo* _class = nullptr;
    const Accessor* _accessor = nullptr;
    const ValueOps* _ops = nullptr;
    uint32_t _offset = 0;
};
