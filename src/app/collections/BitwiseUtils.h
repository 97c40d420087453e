#pragma once

#include <cstdint>

/// Flags and small numbers packed into one integer. Positions count from the lowest bit and wrap around.
class BitwiseUtils {
public:
    static bool IsBitSet(int32_t value, int position) { return value >> (position & 31) & 1; }
    static bool IsBitSet(int64_t value, int position) { return value >> (position & 63) & 1; }
    static void ChangeBit(int32_t& value, int position, bool set);
    static void ChangeBit(int64_t& value, int position, bool set);
    /// Returns 0 for negative values.
    static int GetNumberOfSetBits(int64_t value);

    // Returns the `range` bits that start at `position`. Their sum must be below 32.
    static int64_t GetBitRange(int64_t value, int position, int range) {
        return (value & Mask(position, range)) >> position;
    }
    static void ClearBitRange(int64_t& value, int position, int range) { value &= ~Mask(position, range); }
    /// Throws `std::out_of_range` when the new number needs more bits.
    static void ChangeBitRange(int64_t& value, int position, int range, int64_t valueToSet);

private:
    static int64_t Mask(int position, int range) { return ((int64_t(1) << range) - 1) << position; }
};
