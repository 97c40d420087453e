#pragma once

#include <cstdint>

/// Tells a pooled object from its earlier lives.
class InstanceIdUtil {
public:
    static uint32_t NextInstanceId() { return _instanceIdCounter++; }

private:
    static inline uint32_t _instanceIdCounter = 0;
};
