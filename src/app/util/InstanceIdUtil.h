#pragma once

#include <cstdint>

/// Issues the ids that distinguish a pooled object from its earlier uses.
class InstanceIdUtil {
public:
    static uint32_t NextInstanceId() { return _instanceIdCounter++; }

private:
    static inline uint32_t _instanceIdCounter = 0;
};
