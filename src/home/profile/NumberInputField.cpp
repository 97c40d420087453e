#include "home/profile/NumberInputField.h"

#include "engine/input/InputField.h"

REGISTER_COMPONENT(NumberInputField);

void NumberInputField::Describe(Description<NumberInputField>& d) {
    d.Base<ButtonBase>();
    FIELDS(Value, TextField);
}

void NumberInputField::Invoke(Vec2) {
    Keyboard::Open("", {.kind = KeyboardKind::Number});
    _hasKeyboard = true;
}

void NumberInputField::Update() {
    if (!_hasKeyboard || Keyboard::IsVisible()) return;
    _hasKeyboard = false;
    if (Keyboard::GetStatus() != Keyboard::Status::Done) return;
    Value = Keyboard::GetText();
    TextField->SetText(Value);
}
