#pragma once

#include "app/pool/Pooling.h"

/// A pooled object that is looked up again in a later frame. Once it has gone back to its pool this is none, whoever
/// uses the object by then.
template <class T> class Remembered {
public:
    Remembered() = default;
    Remembered(T* object) : _object(object), _instanceId(object ? object->InstanceId : 0) {}

    T* Get() const {
        T* const object = _object.Get();
        return object && !object->IsInPool && object->InstanceId == _instanceId ? object : nullptr;
    }

private:
    Ref<T> _object;
    uint32_t _instanceId = 0;
};
