#pragma once

#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <type_traits>

/// Base of what a `Ref` can point to: scene objects and components. Destroying one makes every `Ref` to it null at
/// once, while its memory stays valid until the end of the frame.
class Entity {
public:
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;

    /// Returns false as soon as `Destroy` has been called.
    bool IsAlive() const { return Generations[_slot] == _generation; }

protected:
    Entity();
    ~Entity();
    void Expire();

private:
    template <class T> friend class Ref;
    friend struct RawRef;
    friend struct CloneMap;

    static constexpr uint32_t MaxSlots = 1 << 20;
    static uint32_t Generations[MaxSlots];

    uint32_t _slot, _generation;
    uint32_t _cloneSerial = 0;  // set on the source while a copy is made
    Entity* _clone = nullptr;
};

/// A `Ref` without its type, for code that loads, copies and binds fields.
struct RawRef {
    void* pointer = nullptr;
    Entity* entity = nullptr;
    uint32_t slot = 0, generation = 0;

    bool IsAlive() const { return entity && Entity::Generations[slot] == generation; }
};

/// Thrown by `->` on an empty reference. Ends the hook, handler or routine it happened in, not the game.
class EmptyReference : public std::logic_error {
public:
    EmptyReference() : std::logic_error("used an empty reference") {}
};

/// Weak handle to an object, a component, a base class or an interface. Trivially copyable: capture it by value,
/// keep it instead of a raw pointer beyond the current call, and test it again after every wait.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(U* target) {
        if (!target) return;
        _raw.pointer = static_cast<T*>(target);
        if constexpr (std::derived_from<U, Entity>)
            _raw.entity = target;
        else
            _raw.entity = dynamic_cast<Entity*>(target);  // an interface: the object behind it is an entity
        if (_raw.entity) {
            _raw.slot = _raw.entity->_slot;
            _raw.generation = _raw.entity->_generation;
        }
    }
    template <class U>
        requires(!std::same_as<U, T> && std::convertible_to<U*, T*>)
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    /// A pointer for the current call, or null.
    T* Get() const { return _raw.IsAlive() ? static_cast<T*>(_raw.pointer) : nullptr; }
    T* operator->() const {
        if (T* target = Get()) return target;
        throw EmptyReference();
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return _raw.IsAlive(); }

    /// Equal if both have the same target or both are null.
    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

    RawRef& Raw() { return _raw; }
    const RawRef& Raw() const { return _raw; }

private:
    RawRef _raw;
};
