#pragma once

#include <string>

#include "engine/util/Math.h"

/// Engine-internal: where the input system hands in what was typed. It goes to the open `Keyboard`; without one it is
/// dropped.
namespace KeyboardInput {
void TypeText(const std::string& utf8);
/// What an input method is composing. It is shown behind the text, replaced by the next call, and typed when finished.
void Compose(const std::string& utf8);
const std::string& Composition();
void Backspace();
/// Inserts a line break if the keyboard is multi-line; otherwise finishes the input.
void Return();
void Escape();
/// The window lost the focus, or the system took its keyboard away.
void LoseFocus();
/// The field being typed in, in pixels of the picture. An input method shows its suggestions beside it.
void SetField(Rect place);
Rect Field();
/// Pixels that the system's keyboard hides; 0 on the desktop.
void SetCoveredHeight(int pixels);
/// Changes with every `Open`, so that a caller can tell whether it still owns the keyboard.
int Session();
}  // namespace KeyboardInput
