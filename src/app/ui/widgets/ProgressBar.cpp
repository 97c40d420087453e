#include "app/ui/widgets/ProgressBar.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"

REGISTER_COMPONENT(ProgressBar);

void ProgressBar::Describe(Description<ProgressBar>& d) {
    FIELDS(Trough, Fill);
    FIELD(Label).Optional();
    FIELDS(Padding, Pattern);
}

void ProgressBar::Set(int current, int target) {
    _animation.Kill();
    _target = target;
    Show(float(current));
}

Tween ProgressBar::AnimateTo(int current, float seconds) {
    _animation.Kill();
    return _animation = TweenValue(_current, float(current), seconds, [this](float shown) { Show(shown); }, this);
}

float ProgressBar::LocalXAt(float ratio) const { return (ratio - 0.5f) * (Trough->Size().x - 2 * Padding); }

void ProgressBar::Show(float current) {
    _current = current;
    const float height = Fill->Size().y;
    const float width = std::max(LocalXAt(Ratio()) - LocalXAt(0), height);  // any narrower would squash its round ends
    Fill->SetEnabled(Ratio() > 0);
    Fill->SetSize({width, height});
    Fill->Object()->SetLocalX(LocalXAt(0) + width / 2);
    if (Label) Label->SetText(Format(Pattern, int(std::lround(current)), _target));
}
