#include "app/ui/widgets/CountdownLabel.h"

#include "app/platform/Constants.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(CountdownLabel);

void CountdownLabel::Describe(Description<CountdownLabel>& d) { FIELDS(Style, FinishedText); }

static std::string FormatTime(int64_t seconds, CountdownStyle style) {
    if (style == CountdownStyle::Short) return TimeUtils::ToShortTimeFormat(seconds);
    const bool showsHours =
        style == CountdownStyle::Hours || (style == CountdownStyle::Clock && seconds >= Constants::OneHourInSeconds);
    return showsHours ? TimeUtils::ToHours(seconds) : TimeUtils::ToMinutes(seconds);
}

void CountdownLabel::Run(std::function<int64_t()> secondsLeft, Callback<> onFinished) {
    _secondsLeft = std::move(secondsLeft);
    _onFinished = std::move(onFinished);
    _tick = TimeService::Instance().OnSecondPass.Subscribe(WhileAlive([this] { Tick(); }));
    Write(_secondsLeft());
}

void CountdownLabel::Tick() {
    const int64_t seconds = _secondsLeft();
    Write(seconds);
    if (seconds < 1) std::exchange(_onFinished, {})();
}

void CountdownLabel::Write(int64_t seconds) {
    const bool isFinished = seconds < 1 && !FinishedText.empty();
    Ref<Text>(GetComponent<Text>())
        ->SetText(isFinished ? FinishedText : FormatTime(std::max<int64_t>(seconds, 0), Style));
}
