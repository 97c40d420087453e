#pragma once

#include "engine/core/SceneObject.h"

NAMED_ENUM(CountdownStyle,
    Short,    // 1d 3h, 15m 4s
    Minutes,  // 75:09
    Hours,    // 01:15:09
    Clock,    // like Minutes below one hour, else like Hours
);

/// Writes a remaining time into the `Text` of its object, once a second.
///
///     RemainingTimeText->Run([] { return DuckRaceEventService::Instance().RemainingTime(); });
class CountdownLabel final : public Component {
public:
    static void Describe(Description<CountdownLabel>& d);

    CountdownStyle Style = CountdownStyle::Short;
    /// Shown when less than a second is left. If it is empty, the label shows a time of zero.
    std::string FinishedText = "Finished";
    /// Optional: the clock beside the text. It hides while the label shows a word, which stands in the middle.
    Ref<SceneObject> Clock;

    /// Shows the time at once. `onFinished` runs on the first tick that finds no time left, never inside this call.
    void Run(std::function<int64_t()> secondsLeft, Callback<> onFinished = {});
    /// Leaves the text as it is.
    void Stop() { _tick.End(); }

    /// For owners that keep the time themselves.
    void ShowTime(int64_t seconds);
    void ShowWord(const std::string& word);

private:
    void Tick();
    void Write(const std::string& text, bool isTime);

    std::function<int64_t()> _secondsLeft;
    Callback<> _onFinished;
    Subscription _tick;
    float _besideClock = 0;
};
