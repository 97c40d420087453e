#pragma once

/// Prepares what other players typed for drawing, so that it stays inside its own row: one paragraph of limited length,
/// valid UTF-8, and emoji as pictures. The `Text` must have its markup turned off; it leaves out towering accents
/// itself.
namespace PlayerText {

/// Limits are in UTF-16 units. A longer text ends with an ellipsis.
std::string ForDisplay(std::string_view text, size_t limit);
/// Can stand in a sentence of the game: its writing direction ends with it.
std::string Name(std::string_view name);

}  // namespace PlayerText
