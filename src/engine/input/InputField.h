#pragma once

#include <string>

#include "engine/assets/Template.h"
#include "engine/core/Event.h"
#include "engine/text/Text.h"

NAMED_ENUM(KeyboardKind, Default, Ascii, Number, Email, Url);

struct KeyboardOptions {
    KeyboardKind kind = KeyboardKind::Default;
    bool autocorrect = true;
    bool multiline = false;
    bool secure = false;
};

/// The device's keyboard; on the desktop typed text goes to the one that is open.
class Keyboard {
public:
    enum class Status : uint8_t { Visible, Done, Cancelled, LostFocus };

    static void Open(std::string text, KeyboardOptions options = {});
    /// Counts as lost focus, not as done.
    static void Close();
    static const std::string& GetText();
    static void SetText(std::string text);
    static bool IsVisible();
    static Status GetStatus();
    static int CoveredHeight();  // pixels
};

/// A text input field. `Activate` it when it is tapped. Editing ends on Return, on Escape (which restores the old text)
/// and on a touch elsewhere. Setting the text from code raises no event.
class InputField : public Component {
public:
    static void Describe(Description<InputField>& d);

    const std::string& GetText() const { return _value; }
    /// Truncates to the character limit. An `OnChanged` handler may call it to sanitize the text.
    void SetText(std::string text);
    void SetCharacterLimit(int utf16Units);  // 0 means no limit
    bool IsFocused() const { return _focused; }
    void Activate();
    /// Becomes the input line of a `Keyboard` that the caller has just opened, and takes over its text.
    void FollowKeyboard();
    void Deactivate();

    /// Optional; turns the text into what is drawn.
    std::function<std::string(const std::string&)> DisplayFilter;

    Event<const std::string&> OnChanged;
    Event<const std::string&> OnEndEdit;

    void OnCreate() override;
    void Update() override;
    void OnDisable() override;

private:
    std::string Limited(std::string text) const;
    void TakeTyped(std::string text);
    void End();
    bool IsTouchedElsewhere() const;
    void TellPlace() const;
    void Show();
    void ShowCaret();

    Ref<Text> _text, _placeholder;
    Ref<SceneObject> _caret;
    std::string _value, _valueBefore;
    std::string _composition;  // shown behind the value, but not typed yet
    int _limit = 0, _session = 0;
    int64_t _activatedIn = 0;  // frame
    double _shownAt = 0;
    KeyboardKind _kind = KeyboardKind::Default;
    bool _multiline = false, _secure = false, _focused = false;
    BoundCall _onChanged, _onEndEdit;
};
