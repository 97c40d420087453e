#pragma once

#include <string>

/// Engine-internal: where the input system hands in what was typed. It goes to the open `Keyboard`; without one it is
/// dropped.
namespace KeyboardInput {
void TypeText(const std::string& utf8);
void Backspace();
/// Inserts a line break if the keyboard is multi-line; otherwise finishes the input.
void Return();
void Escape();
/// The window lost the focus, or the system took its keyboard away.
void LoseFocus();
/// Pixels that the system's keyboard hides; 0 on the desktop.
void SetCoveredHeight(int pixels);
/// Changes with every `Open`, so that a caller can tell whether it still owns the keyboard.
int Session();
}  // namespace KeyboardInput
