#pragma once

#include <string>

/// Engine side: where the input system hands in what was typed. It goes to the open `Keyboard`; without one it is
/// dropped.
namespace KeyboardInput {
void TypeText(const std::string& utf8);
void Backspace();
/// A line break where the keyboard is open for several lines, else done.
void Return();
void Escape();
/// The window lost the focus, or the system took its keyboard away.
void LoseFocus();
/// Pixels that the system's keyboard hides; 0 on the desktop.
void SetCoveredHeight(int pixels);
/// Another number for every `Open`: tells whether the keyboard is still one's own.
int Session();
}  // namespace KeyboardInput
