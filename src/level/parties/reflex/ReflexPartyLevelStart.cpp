/*
 * Builds the start countdown as one long sequence: the backdrop darkens, the action texts are
 * typed if wanted, three digits pulse and the screen clears. At the end the caller's callback runs
 * and the object destroys itself, so an instance serves for one countdown. The task that builds
 * the sequence belongs to the level session scope.
 */
#include "level/parties/reflex/ReflexPartyLevelStart.h"

#include "app/camera/CameraService.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(ReflexPartyLevelStart);

static constexpr float FadeDuration = 0.15f, BackdropAlpha = 0.72f, ActionTextDuration = 0.95f, DigitDuration = 0.6f;

void ReflexPartyLevelStart::Describe(Description<ReflexPartyLevelStart>& d) {
    FIELDS(CountdownText, Backdrop, Burst, ActionTextContainer, ActionTexts, TeleTypeTextAnimations);
}

void ReflexPartyLevelStart::OnStart() {
    const CameraService& camera = CameraService::Instance();
    // The 5 extra units let the backdrop reach past the edges of the screen.
    Backdrop->Object()->SetLocalScale(Vec2(camera.ScreenWidth + 5, camera.ScreenHeight + 5));
}

void ReflexPartyLevelStart::PlayLevelStartCountdown(float delay, bool playActionText,
                                                    std::function<void()> onComplete) {
    ScopeManager::LevelSessionScope()->CreateTask(StartCountdownTask(delay, playActionText, std::move(onComplete)));
}

Routine ReflexPartyLevelStart::StartCountdownTask(float delay, bool playActionText, std::function<void()> onComplete) {
    // The text and the backdrop are made invisible before the frame is given up below, so they
    // don't flash up during the delay.
    CountdownText->SetAlpha(0);
    Backdrop->SetAlpha(0);
    ActionTextContainer->SetActive(playActionText);
    co_await NextFrame();

    Sequence sequence(this);
    sequence.AppendInterval(delay);
    sequence.Append(FadeTo(Backdrop, BackdropAlpha, FadeDuration));
    // The typing runs in tasks of its own, and the sequence doesn't wait for them. It just leaves
    // 0.95 seconds before the first digit.
    if (playActionText) sequence.AppendCallback([this] { PlayActionText(); }).AppendInterval(ActionTextDuration);
    sequence.AppendCallback([] { AudioService::Instance().Play(AudioTag::Reflex_Countdown, AudioPlayMode::Frame); });
    for (const int number : {3, 2, 1}) sequence.Append(GetCountdownFadeSequence(number));
    // Taken before the interval is appended, so the texts fade during that interval and the
    // backdrop after it. With a delay of 0.7 and the texts, the digits end at 0.7 + 0.15 + 0.95 +
    // 3 * 0.6 = 3.6 seconds, the texts are gone at 3.75 and the backdrop at 3.9.
    const float digitsEnd = sequence.Duration();
    sequence.AppendInterval(FadeDuration);
    if (playActionText)
        for (const Ref<Text>& text : ActionTexts) sequence.Insert(digitsEnd, FadeTo(text, 0, FadeDuration));
    sequence.Append(FadeTo(Backdrop, 0, FadeDuration));
    sequence.OnComplete([this, onComplete] {
        // The callback comes first because Destroy takes this component along with its object.
        onComplete();
        Destroy(Object());
    });
}

// Builds the pulse of one digit for the caller to append. Over 0.6 seconds the digit grows to 1.2,
// while it and the burst fade in for the first half and out for the second.
Sequence ReflexPartyLevelStart::GetCountdownFadeSequence(int number) {
    constexpr float Half = DigitDuration / 2;
    Sequence digit(this);
    // The text changes in a callback when the digit's turn comes. Set directly, it would show the
    // last number from the start, as the three sequences are built at once.
    digit.InsertCallback(0, [this, number] { CountdownText->SetText(std::to_string(number)); });
    const auto setScale = [this](float scale) { CountdownText->Object()->SetLocalScale(scale); };
    digit.Insert(0, TweenValue(1.0f, 1.2f, DigitDuration, setScale, this));
    digit.Insert(0, FadeTo(CountdownText, 1, Half).SetEase(Ease::OutSine));
    digit.Insert(0, FadeTo(Burst, 1, Half).SetEase(Ease::OutSine));
    digit.Insert(Half, FadeTo(CountdownText, 0, Half).SetEase(Ease::InSine));
    digit.Insert(Half, FadeTo(Burst, 0, Half).SetEase(Ease::InSine));
    return digit;
}

void ReflexPartyLevelStart::PlayActionText() {
    for (const auto& text : TeleTypeTextAnimations) ScopeManager::LevelSessionScope()->CreateTask(text->Animate());
}
