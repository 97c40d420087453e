#pragma once

#include <string>

#include "engine/assets/Template.h"
#include "engine/core/Event.h"
#include "engine/render/Text.h"

enum class KeyboardKind : uint8_t { Default, Ascii, Number, Email, Url };

/// The device's keyboard; on the desktop typed text goes to the one that is open.
class Keyboard {
public:
    enum class Status : uint8_t { Visible, Done, Cancelled, LostFocus };

    static void Open(std::string text, KeyboardKind kind = KeyboardKind::Default, bool autocorrect = true, bool multiline = false, bool secure = false);
    static void Close();
    static const std::string& GetText();
    static void SetText(std::string text);
    static bool IsVisible();
    static Status GetStatus();
    static int CoveredHeight();  // pixels
};

/// Text set by code raises no event.
class InputField : public Component {
public:
    static void Describe(Description<InputField>& d);

    const std::string& GetText() const { return _value; }
    void SetText(std::string text);
    void SetCharacterLimit(int utf16Units) { _limit = utf16Units; }  // 0: none
    bool IsFocused() const { return _focused; }
    void Activate();
    void Deactivate();

    Event<const std::string&> OnChanged;
    Event<const std::string&> OnEndEdit;

    void Update() override;
    void OnDisable() override;

private:
    void Show();
    Ref<Text> _text, _placeholder;
    std::string _value;
    int _limit = 0;
    bool _multiline = false, _secure = false, _focused = false;
    BoundCall _onChanged, _onEndEdit;
};
