#include "engine/input/InputField.h"

#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/TextStyle.h"
#include "engine/util/Unicode.h"

REGISTER_COMPONENT(InputField);

void InputField::Describe(Description<InputField>& d) {
    d.UpdateOrder(-1);
    FIELD(_text);
    FIELD(_placeholder).Optional();
    FIELD(_value);
    d.Field("CharacterLimit", &InputField::_limit);
    FIELDS(_kind, _multiline, _secure);
    FIELD(_onChanged).Optional();
    FIELD(_onEndEdit).Optional();
}

void InputField::OnCreate() {
    if (_text) _text->SetMarkup(false);
    Show();
}

std::string InputField::Limited(std::string text) const {
    text = Composed(text);  // a pasted accent may be a character of its own
    if (_limit > 0) text.resize(CutToUtf16Length(text, size_t(_limit)).size());
    return text;
}

void InputField::SetText(std::string text) {
    _value = Limited(std::move(text));
    if (_focused) Keyboard::SetText(_value);
    Show();
}

void InputField::SetCharacterLimit(int utf16Units) {
    _limit = utf16Units;
    SetText(_value);
}

void InputField::Activate() {
    if (_focused || !IsActiveAndEnabled()) return;
    Keyboard::Open(_value, {.kind = _kind, .multiline = _multiline, .secure = _secure});
    FollowKeyboard();
}

void InputField::FollowKeyboard() {
    _focused = true;
    _value = _valueBefore = Keyboard::GetText();
    _activatedIn = Time::Frame();
    _session = KeyboardInput::Session();
    Show();
}

void InputField::Deactivate() {
    if (!_focused) return;
    if (_session == KeyboardInput::Session()) {
        Keyboard::Close();  // types what is being composed
        TakeTyped(Keyboard::GetText());
    }
    End();
}

void InputField::OnDisable() { Deactivate(); }

void InputField::Update() {
    if (!_focused) return;
    if (_session != KeyboardInput::Session()) return End();  // another field has taken the keyboard
    if (Keyboard::GetStatus() == Keyboard::Status::Cancelled) {
        TakeTyped(_valueBefore);
        return End();
    }
    TakeTyped(Keyboard::GetText());
    if (!_focused) return;  // a handler ended the editing
    TellPlace();
    if (!Keyboard::IsVisible())
        End();
    else if (IsTouchedElsewhere())
        Deactivate();
    else if (_composition != KeyboardInput::Composition())
        Show();
    else
        ShowCaret();
}

void InputField::TakeTyped(std::string text) {
    const std::string typed = std::exchange(text, Limited(text));
    if (text != typed) Keyboard::SetText(text);
    if (text == _value) return;
    _value = text;
    Show();
    OnChanged.Raise(text);
    if (_onChanged) _onChanged.Invoke(_onChanged.number, text);
}

void InputField::End() {
    if (!_focused) return;
    _focused = false;
    Show();
    const std::string text = _value;
    OnEndEdit.Raise(text);
    if (_onEndEdit) _onEndEdit.Invoke(_onEndEdit.number, text);
}

bool InputField::IsTouchedElsewhere() const {
    const Camera* const camera = Camera::Main();
    if (!camera || _activatedIn == Time::Frame()) return false;  // ignore the touch that activated the field
    const Collider* const collider = GetComponent<Collider>();
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != TouchPhase::Began) continue;
        const Vec2 place = camera->ScreenToWorld(touch.position);
        if (collider ? !collider->Contains(place) : _text && !_text->LayoutRect::Bounds().Contains(place)) return true;
    }
    return false;
}

/// An input method lists its suggestions beside the field.
void InputField::TellPlace() const {
    const Camera* const camera = Camera::Main();
    if (!camera || !_text) return;
    const Rect place = _text->LayoutRect::Bounds();
    KeyboardInput::SetField({camera->WorldToScreen(place.min), camera->WorldToScreen(place.max)});
}

// ---- display ----

void InputField::Show() {
    _shownAt = Time::Real();
    _composition = _focused ? KeyboardInput::Composition() : "";
    const std::string value = _composition.empty() ? _value : Limited(_value + _composition);
    if (_placeholder) _placeholder->Object()->SetActive(value.empty());
    if (_text) {
        std::string shown = DisplayFilter ? DisplayFilter(value) : value;
        if (_secure) {
            shown.clear();
            char32_t code;
            for (size_t i = 0; i < value.size(); DecodeUtf8(value, i, code)) shown += "\u2022";
        }
        _text->SetText(shown);
        // If the text is longer than the field, its end is shown while typing and its beginning otherwise.
        const float width = _text->Size().x;
        while (!_multiline && width > 0 && _text->PreferredWidth() > width) {
            size_t next = 0;
            char32_t code;
            if (_focused) DecodeUtf8(shown, next, code);
            if (_focused)
                shown.erase(0, next);
            else
                do {
                    next = uint8_t(shown.back()) & 0xC0;
                    shown.pop_back();
                } while (next == 0x80 && !shown.empty());
            _text->SetText(shown);
        }
    }
    ShowCaret();
}

void InputField::ShowCaret() {
    constexpr double blink = 0.5;
    const bool isShown = _focused && _text && int((Time::Real() - _shownAt) / blink) % 2 == 0;
    if (!isShown && !_caret) return;
    if (!_caret) {
        SceneObject* const caret = CreateObject("Caret", _text->Object());
        caret->AddComponent<SpriteRenderer>()->SetSprite(Load<Sprite>("Sprites/PrimitiveShapes/square"));
        _caret = caret;
    }
    _caret->SetActive(isShown);
    if (!isShown) return;
    auto* const line = _caret->GetComponent<SpriteRenderer>();
    line->SetLayerId(_text->LayerId());
    line->SetOrder(_text->Order());
    line->SetMaskInteraction(_text->GetMaskInteraction());
    line->SetColor(_text->GetColor() * TextStyle::Of(_text->SharedMaterial().Get()).face);
    const float em = _text->FontSize() / 10;
    _caret->SetLocalScale({em * 0.07f, em});
    Vec2 place = _text->CaretPosition() + Vec2(em * 0.08f, em * 0.35f);
    if (_placeholder && _placeholder->Object()->IsActive())  // in front of its words
        place.x = _text->Object()->WorldToLocal(_placeholder->Bounds().min).x - em * 0.08f;
    _caret->SetLocalPosition(place);
}
