#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// A mistake in a level text.
class LevelTextError : public std::runtime_error {
public:
    explicit LevelTextError(const std::string& reason, int line = 0) : std::runtime_error(reason), Line(line) {}

    /// Counted from 1; 0 when the mistake belongs to no single line.
    int Line = 0;
};

/// Splitting and number parsing for level texts. The parsers throw `LevelTextError`.
namespace Words {

/// Splits at runs of blanks.
std::vector<std::string_view> Of(std::string_view text);
/// Splits at each separator and trims the pieces. Empty pieces are kept.
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string_view Trim(std::string_view text);
std::string Quote(std::string_view text);

int ToInt(std::string_view word);
float ToFloat(std::string_view word);
/// Removes the digits at the start of `text` and returns their value, or `otherwise` when there are none.
int TakeNumber(std::string_view& text, int otherwise);

}  // namespace Words
