#include "app/ui/widgets/CountdownLabel.h"

#include "app/platform/Constants.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(CountdownLabel);

void CountdownLabel::Describe(Description<CountdownLabel>& d) {
    FIELDS(Style, FinishedText);
    FIELD(Clock).Optional();
}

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
    ShowTime(_secondsLeft());
}

void CountdownLabel::Tick() {
    const int64_t seconds = _secondsLeft();
    ShowTime(seconds);
    if (seconds < 1) std::exchange(_onFinished, {})();
}

void CountdownLabel::ShowTime(int64_t seconds) {
    if (seconds < 1 && !FinishedText.empty()) return ShowWord(FinishedText);
    Write(FormatTime(std::max<int64_t>(seconds, 0), Style), true);
}

void CountdownLabel::ShowWord(const std::string& word) { Write(word, false); }

void CountdownLabel::Write(const std::string& text, bool isTime) {
    Ref<Text>(GetComponent<Text>())->SetText(text);
    if (!Clock || Clock->IsActive() == isTime) return;
    Clock->SetActive(isTime);
    if (!isTime) _besideClock = Object()->LocalPosition().x;
    Object()->SetLocalX(isTime ? _besideClock : 0);
}
