#include "app/collections/BitwiseUtils.h"

#include <bit>
#include <stdexcept>

#include "engine/util/Format.h"

void BitwiseUtils::ChangeBit(int32_t& value, int position, bool set) {
    const uint32_t bit = 1u << (position & 31);
    value = int32_t(set ? uint32_t(value) | bit : uint32_t(value) & ~bit);
}
void BitwiseUtils::ChangeBit(int64_t& value, int position, bool set) {
    const uint64_t bit = uint64_t(1) << (position & 63);
    value = int64_t(set ? uint64_t(value) | bit : uint64_t(value) & ~bit);
}

int BitwiseUtils::GetNumberOfSetBits(int64_t value) { return value > 0 ? std::popcount(uint64_t(value)) : 0; }

void BitwiseUtils::ChangeBitRange(int64_t& value, int position, int range, int64_t valueToSet) {
    if (valueToSet >> range != 0)
        throw std::out_of_range(Format("valueToSet: {0} is out of bounds for Range: {1}", valueToSet, range));
    value = (value & ~Mask(position, range)) | valueToSet << position;
}
