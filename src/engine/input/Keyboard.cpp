#include "engine/input/Keyboard.h"

#include "engine/core/World.h"
#include "engine/input/InputField.h"
#include "engine/util/Unicode.h"

namespace {

struct State {
    std::string text;
    std::string composition;      // shown, but not typed yet
    std::string lastComposition;  // no longer shown perhaps, but the input method may still type it
    size_t compositionStart = 0;  // where it belongs in the text
    Rect field;
    KeyboardKind kind = KeyboardKind::Default;
    bool isMultiline = false;
    Keyboard::Status status = Keyboard::Status::LostFocus;
    int coveredHeight = 0;
};
State state;
int session = 0;
const EngineReset reset([] { state = {}; });

/// A phone shows only the keys for the keyboard type; on the desktop the other keys are ignored.
bool HasKey(char32_t code) {
    if (code == '\n') return state.isMultiline;
    if (code < ' ' || code == 0x7F || code == 0xFFFD) return false;
    switch (state.kind) {
        case KeyboardKind::Default: return true;
        case KeyboardKind::Ascii: return code < 0x7F;
        case KeyboardKind::Number: return code >= '0' && code <= '9';
        case KeyboardKind::Email:
        case KeyboardKind::Url: return code > ' ' && code < 0x7F;
    }
    return false;
}

std::string Accepted(const std::string& utf8) {
    std::string accepted;
    for (size_t i = 0; i < utf8.size();) {
        char32_t code = 0;
        DecodeUtf8(utf8, i, code);
        if (HasKey(code)) AppendUtf8(accepted, code);
    }
    return accepted;
}

void End(Keyboard::Status status) {
    if (!Keyboard::IsVisible()) return;
    state.status = status;
    state.text += std::exchange(state.composition, "");  // the player saw it as part of the text
}

}  // namespace

void Keyboard::Open(std::string text, KeyboardOptions options) {
    state = {.text = std::move(text),
             .kind = options.kind,
             .isMultiline = options.multiline,
             .status = Status::Visible,
             .coveredHeight = state.coveredHeight};
    ++session;
}
void Keyboard::Close() { End(Status::LostFocus); }
const std::string& Keyboard::GetText() { return state.text; }
void Keyboard::SetText(std::string text) {
    state.text = std::move(text);
    state.compositionStart = state.text.size();
}
bool Keyboard::IsVisible() { return state.status == Status::Visible; }
Keyboard::Status Keyboard::GetStatus() { return state.status; }
int Keyboard::CoveredHeight() { return IsVisible() ? state.coveredHeight : 0; }

void KeyboardInput::TypeText(const std::string& utf8) {
    if (!Keyboard::IsVisible()) return;
    const std::string typed = Accepted(utf8);
    const bool isWhole = typed == state.lastComposition;  // a long composition is typed in parts
    if (state.lastComposition.empty() || (typed.size() == 1 && !isWhole)) {
        state.text += typed;  // a key; the space that finishes a word may come before the word
    } else {
        state.compositionStart = std::min(state.compositionStart, state.text.size());
        state.text.insert(state.compositionStart, typed);
        state.compositionStart += typed.size();
    }
    if (isWhole) state.composition.clear();
    if (state.composition.empty()) state.lastComposition.clear();
}

void KeyboardInput::Compose(const std::string& utf8) {
    if (!Keyboard::IsVisible()) return;
    const bool isNew = state.composition.empty();
    state.composition = Accepted(utf8);
    if (state.composition.empty()) return;
    state.lastComposition = state.composition;
    if (isNew) state.compositionStart = state.text.size();
}
const std::string& KeyboardInput::Composition() { return state.composition; }

void KeyboardInput::Backspace() {
    if (!Keyboard::IsVisible() || !state.composition.empty()) return;  // an input method edits its composition itself
    const auto isInside = [](char byte) { return (uint8_t(byte) & 0xC0) == 0x80; };
    size_t start = state.text.empty() ? 0 : state.text.size() - 1;  // of the last character
    while (start > 0 && isInside(state.text[start])) --start;
    state.text.resize(StartOfEmoji(state.text, start));
}

void KeyboardInput::Return() {
    if (state.isMultiline)
        TypeText("\n");
    else
        End(Keyboard::Status::Done);
}
void KeyboardInput::Escape() { End(Keyboard::Status::Cancelled); }
void KeyboardInput::LoseFocus() { End(Keyboard::Status::LostFocus); }
void KeyboardInput::SetField(Rect place) { state.field = place; }
Rect KeyboardInput::Field() { return state.field; }
void KeyboardInput::SetCoveredHeight(int pixels) { state.coveredHeight = pixels; }
int KeyboardInput::Session() { return session; }
