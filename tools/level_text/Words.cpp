/*
 * Cuts text into views and parses numbers strictly. The views point into the caller's text, which
 * must outlive them.
 */
#include "level_text/Words.h"

#include <algorithm>
#include <charconv>

namespace {

// The carriage return counts as blank, so texts with Windows line ends read the same.
constexpr std::string_view Blanks = " \t\r";

template <class Number> Number Parse(std::string_view word) {
    Number number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // from_chars stops at the first character that doesn't fit, so "12a" is caught only by
    // comparing the end. Empty and overflowing words set the error.
    if (error != std::errc() || end != word.data() + word.size())
        throw LevelTextError("expected a number, found " + Words::Quote(word));
    return number;
}

}  // namespace

std::vector<std::string_view> Words::Of(std::string_view text) {
    std::vector<std::string_view> words;
    while (!(text = Trim(text)).empty()) {
        words.push_back(text.substr(0, text.find_first_of(Blanks)));
        text.remove_prefix(words.back().size());
    }
    return words;
}

std::vector<std::string_view> Words::Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    // At the last piece end is npos, and end + 1 wraps to 0, so nothing is removed and the loop
    // stops. "a," gives "a" and an empty piece; empty text gives one empty piece.
    for (size_t end = 0; end != text.npos; text.remove_prefix(std::min(end + 1, text.size()))) {
        end = text.find(separator);
        pieces.push_back(Trim(text.substr(0, end)));
    }
    return pieces;
}

std::string_view Words::Trim(std::string_view text) {
    const size_t first = text.find_first_not_of(Blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

std::string Words::Quote(std::string_view text) { return '"' + std::string(text) + '"'; }

int Words::ToInt(std::string_view word) { return Parse<int>(word); }
float Words::ToFloat(std::string_view word) { return Parse<float>(word); }

// "3red" returns 3 and leaves "red"; "red" stays whole and returns the fallback.
int Words::TakeNumber(std::string_view& text, int otherwise) {
    const std::string_view digits = text.substr(0, text.find_first_not_of("0123456789"));
    text.remove_prefix(digits.size());
    return digits.empty() ? otherwise : ToInt(digits);
}
