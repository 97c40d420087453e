#pragma once

#include <cstdint>
#include <string>

/// A number as its decimal digits, for writing it: 0.digits times ten to the power of `point`.
struct Decimal {
    bool isNegative = false;
    std::string digits;  // no zeros at either end; empty for zero
    int point = 0;       // how many digits stand before the decimal point

    static Decimal From(int64_t number);
    static Decimal From(uint64_t number);
    /// The fewest digits that read back as the same number. Not for infinities.
    static Decimal From(double number);
    static Decimal From(float number);

    /// Rounds halves away from zero, as expected for prices.
    void Round(int decimals);
    /// The digit of that power of ten: 0 is the units, -1 the tenths.
    char Digit(int power) const {
        const int index = point - 1 - power;
        return index >= 0 && index < int(digits.size()) ? digits[size_t(index)] : '0';
    }

private:
    void DropZeros();
};
