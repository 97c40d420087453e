#include "app/ui/widgets/NumberLabel.h"

#include "engine/text/Text.h"
#include "engine/util/Format.h"

REGISTER_COMPONENT(NumberLabel);

void NumberLabel::Describe(Description<NumberLabel>& d) { FIELD(Pattern); }

void NumberLabel::Set(int value) {
    _counting.Kill();
    Write(value);
}

Tween NumberLabel::CountTo(int value, float seconds) {
    _counting.Kill();
    return _counting = TweenValue(_value, value, seconds, [this](int shown) { Write(shown); }, this);
}

void NumberLabel::Write(int value) {
    _value = value;
    Ref<Text>(GetComponent<Text>())->SetText(Format(Pattern, value));
}
