#pragma once

#include "engine/animation/AnimatedProperty.h"
#include "engine/animation/Animator.h"

/// A contiguous array of loaded values of one type.
class ValueList {
public:
    ValueList(const ValueOps& ops, size_t count);
    ValueList(ValueList&& other) noexcept
        : _ops(other._ops), _count(std::exchange(other._count, 0)), _bytes(std::move(other._bytes)) {}
    ~ValueList();
    void* operator[](size_t index) { return &_bytes[index * _ops->size]; }
    const void* operator[](size_t index) const { return &_bytes[index * _ops->size]; }

private:
    const ValueOps* _ops;
    size_t _count;
    std::unique_ptr<std::byte[]> _bytes;
};

/// The runtime form of an animator file: names are resolved to indices into these lists.
struct AnimatorFile::Content {
    struct Key {
        float time = 0;
        Ease ease = Ease::Linear;  // towards the next key
        float easeAmount = 0;
        bool holds = false;  // jumps at the next key
    };
    struct Track {
        size_t property;
        std::vector<Key> keys;
        ValueList values;

        /// Returns a key's own value, or `buffer` filled with a value interpolated between two keys.
        const void* Evaluate(float time, const AnimatedProperty& property, void* buffer) const;
    };
    struct Event {
        float time = 0;
        std::string method;
        int argument = 0;
    };
    struct Clip {
        std::string name;
        float length = 0;
        bool loops = false;
        std::vector<Track> tracks;
        std::vector<Event> events;  // sorted by time
    };
    struct State {
        std::string name;
        StateId id;
        int clip = -1;
        float speed = 1;
    };
    enum class Test : uint8_t { Equal, NotEqual, Less, LessOrEqual, Greater, GreaterOrEqual };
    struct Condition {
        size_t parameter = 0;
        Test test = Test::Equal;
        double value = 0;
        bool Holds(double now) const;
    };
    struct Transition {
        int from = -1;  // -1: from any state
        int to = 0;
        bool atEnd = false;
        bool hasTrigger = false;
        float blend = 0;  // seconds
        std::vector<Condition> conditions;
    };
    struct Layer {
        int initial = 0;
        std::vector<State> states;
        std::vector<Transition> transitions;

        int FindState(StateId id) const;
    };
    struct Parameter {
        StateId id;
        std::string name;
        bool isTrigger = false;
        double initial = 0;
    };

    std::vector<AnimatedProperty> properties;  // the animated properties, grouped by component
    std::vector<Clip> clips;
    std::vector<Parameter> parameters;
    std::vector<Layer> layers;
    std::vector<std::string> faults;
};
