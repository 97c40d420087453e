/*
 * Fixes the exact text that Format produces for numbers, dates and spans, and the rules by which
 * numbers are rounded and read. The cases are tables: a Format call is evaluated while its table
 * is built, and the loop just compares the finished strings. Two number rules differ on purpose in
 * the expectations: Format rounds halves away from zero, while RoundToEven picks the even
 * neighbour.
 */
#include "engine/util/Format.h"

#include "engine/util/Numbers.h"

TEST(Format, FormatsValues) {
    const DateTime date{2026, 3, 7, 15, 4, 9, 58};
    // Minus one day, 3 hours, 5 minutes and 7 seconds. The patterns print the parts without a
    // sign, giving 03:05 and 1, so the case passes "-" as an argument of its own.
    const TimeSpan span = TimeSpan::FromSeconds(-(86400 + 3 * 3600 + 5 * 60 + 7));
    struct Case {
        std::string formatted;
        const char* expected;
    };
    // Rounding follows the shortest decimal form, not the binary value: 1.005 is stored slightly
    // too low, yet F2 gives 1.01. A result that rounds to zero loses its minus, so -0.04 becomes
    // 0.0. A uint8_t counts as a number, not as a character.
    const Case cases[] = {
        {Format("{0:D2}:{1:D2} of {1}", 7, 125), "07:125 of 125"},
        {Format("{1}{0}{{{0}}}", "a", std::string("ü")), "üa{a}"},
        {Format("{0} {1}", true, false), "True False"},
        {Format("{0} {1} {2} {3}", 0.1f, 0.1, 3.0, -1e20), "0.1 0.1 3 -1E+20"},
        {Format("{0:D3} {0:X} {1:x4} {2}", -5, uint8_t(200), UINT64_MAX), "-005 FFFFFFFB 00c8 18446744073709551615"},
        {Format("{0:F0} {1:F1} {2:F2} {3:F1}", 2.5, 0.95, 1.005, -0.04), "3 1.0 1.01 0.0"},
        {Format("{0:N0} {1:N0} {2:N1}", 1234567, -999, 1234.55), "1,234,567 -999 1,234.6"},
        {Format("{0:# ##0}|{1:# ##0}|{2:# ##0}", 12500, 500, 1234567), "12 500| 500|1234 567"},
        {Format("{0:0.0} {0:0.##} {1:#,##0.#} {2:00.00}", 2.25, 1234.0, 3.14159), "2.3 2.25 1,234 03.14"},
        {Format("{0:dd-MM-yyyy | HH:mm:ss.fff}", date), "07-03-2026 | 15:04:09.058"},
        {Format("{0:dd-MM-yy_HH:mm:ss}.zip {0:d/M h}", date), "07-03-26_15:04:09.zip 7/3 3"},
        {Format("{0}{1:hh\\:mm} {1:d}", "-", span), "-03:05 1"},
        // A malformed placeholder stays visible and does no harm.
        {Format("{2} {x} {0:Q} {0 {", 1, 2), "{2} {x} {0:Q} {0 {"},
        {Format("100% of {0:D2}", "text"), "100% of text"},
    };
    for (auto& [formatted, expected] : cases) EXPECT_EQ(formatted, expected);
}

TEST(Numbers, RoundToEvenNeighbours) {
    // Values beyond the 64-bit range are clamped, so 1e30 becomes INT64_MAX, and NaN becomes 0.
    const std::pair<double, int64_t> cases[] = {
        {0.5, 0},          {1.5, 2}, {2.5, 2}, {-0.5, 0}, {-1.5, -2}, {2.51, 3}, {4102444800.5, 4102444800},
        {1e30, INT64_MAX}, {NAN, 0}};
    for (auto& [number, rounded] : cases) EXPECT_EQ(RoundToEven(number), rounded) << number;
}

TEST(Numbers, ReadOnlyWholeNumbersInRange) {
    // The two results are kept apart because a text can fail as an int and still be a double:
    // 2147483648 is one more than the largest int.
    struct Case {
        const char* text;
        std::optional<int> whole;
        std::optional<double> number;
    };
    const Case cases[] = {
        {" 42 ", 42, 42}, {"+7", 7, 7},      {"-0012", -12, -12}, {"2147483648", {}, 2147483648.0},
        {"1.5", {}, 1.5}, {"1e3", {}, 1000}, {"", {}, {}},        {"-", {}, {}},
        {"+-1", {}, {}},  {"1,5", {}, {}},   {"12a", {}, {}},     {"inf", {}, {}},
        {"0x10", {}, {}},
    };
    for (auto& [text, whole, number] : cases) {
        // The value -99 marks an untouched output: a failed parse must leave the variable as it
        // was, which value_or(-99) checks below.
        int i = -99;
        double d = -99;
        EXPECT_EQ(ParseNumber(text, i), whole.has_value()) << text;
        EXPECT_EQ(ParseNumber(text, d), number.has_value()) << text;
        EXPECT_EQ(i, whole.value_or(-99)) << text;
        EXPECT_EQ(d, number.value_or(-99)) << text;
    }
}
