#pragma once

#include "app/pool/Pooling.h"

/// A reference to a pooled object that becomes null when the object is recycled, even if it is reused afterwards.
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
