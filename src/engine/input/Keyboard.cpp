#include "engine/input/Keyboard.h"

#include "engine/core/World.h"
#include "engine/input/InputField.h"
#include "engine/util/Unicode.h"

namespace {

struct State {
    std::string text;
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

void End(Keyboard::Status status) {
    if (Keyboard::IsVisible()) state.status = status;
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
void Keyboard::SetText(std::string text) { state.text = std::move(text); }
bool Keyboard::IsVisible() { return state.status == Status::Visible; }
Keyboard::Status Keyboard::GetStatus() { return state.status; }
int Keyboard::CoveredHeight() { return IsVisible() ? state.coveredHeight : 0; }

void KeyboardInput::TypeText(const std::string& utf8) {
    if (!Keyboard::IsVisible()) return;
    for (size_t i = 0; i < utf8.size();) {
        char32_t code = 0;
        DecodeUtf8(utf8, i, code);
        if (HasKey(code)) AppendUtf8(state.text, code);
    }
}

void KeyboardInput::Backspace() {
    if (!Keyboard::IsVisible()) return;
    while (!state.text.empty()) {  // a character, or one broken byte
        const bool isInside = (uint8_t(state.text.back()) & 0xC0) == 0x80;
        state.text.pop_back();
        if (!isInside) break;
    }
}

void KeyboardInput::Return() {
    if (state.isMultiline)
        TypeText("\n");
    else
        End(Keyboard::Status::Done);
}
void KeyboardInput::Escape() { End(Keyboard::Status::Cancelled); }
void KeyboardInput::LoseFocus() { End(Keyboard::Status::LostFocus); }
void KeyboardInput::SetCoveredHeight(int pixels) { state.coveredHeight = pixels; }
int KeyboardInput::Session() { return session; }
