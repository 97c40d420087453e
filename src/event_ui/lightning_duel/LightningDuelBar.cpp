/*
 * Draws two scores as one bar of fixed length, split at the left side's share. SetBarView places
 * everything at once, while SetBarViewAnimated moves the split and both numbers together after a
 * delay; both end in PlaceParts. The drawn ratio and the target scores are kept apart, so a new
 * animation can start from wherever the last one stood.
 */
#include "event_ui/lightning_duel/LightningDuelBar.h"

#include "app/ui/widgets/NumberLabel.h"
#include "device/AudioService.h"
#include "engine/audio/Audio.h"

REGISTER_COMPONENT(LightningDuelBar);

static constexpr float MinRatio = 0.275f, TextOffset = 0.12f, ChangeDuration = 0.45f;

void LightningDuelBar::Describe(Description<LightningDuelBar>& d) {
    FIELDS(Length, BarLeft, BarRight, Separator, ProgressTextLeft, ProgressTextRight, Animator);
}

// Scores of 1 and 9 give 0.1, which is raised to 0.275; 0 and 0 give an even 0.5. The sum is made
// in floats, so large scores cannot overflow an int.
float LightningDuelBar::CalculateRatio(int progressLeft, int progressRight) {
    const float total = float(progressLeft) + float(progressRight);
    return total <= 0 ? 0.5f : std::clamp(float(progressLeft) / total, MinRatio, 1 - MinRatio);
}

void LightningDuelBar::SetBarView(int progressLeft, int progressRight) {
    _sequence.Kill();
    ProgressTextLeft->Set(_progressLeft = progressLeft);
    ProgressTextRight->Set(_progressRight = progressRight);
    PlaceParts(CalculateRatio(progressLeft, progressRight));
}

void LightningDuelBar::SetBarViewAnimated(int progressLeft, int progressRight, float delay) {
    // Compares with the targets, not with what is drawn, so repeating a call leaves a running
    // animation alone.
    if (progressLeft == _progressLeft && progressRight == _progressRight) return;
    _progressLeft = progressLeft;
    _progressRight = progressRight;
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.InsertCallback(delay, [this] { StartSound(); });
    const Tween divider = TweenValue(
        _ratio, CalculateRatio(progressLeft, progressRight), ChangeDuration, [this](float ratio) { PlaceParts(ratio); },
        this);
    for (Tween part : {divider, ProgressTextLeft->CountTo(progressLeft, ChangeDuration),
                       ProgressTextRight->CountTo(progressRight, ChangeDuration)})
        _sequence.Insert(delay, part.SetEase(Ease::InOutSine));
    // The stop hangs on the kill, so an animation that is cut short also silences its loop.
    _sequence.OnKill([this] { StopSound(); });
}

void LightningDuelBar::PlaceParts(float ratio) {
    _ratio = ratio;
    // With a Length of 6 and a ratio of 0.7, the left part is 4.2 wide around -0.9 and the right
    // part 1.8 wide around 2.1. They meet at 1.2, where the separator goes.
    const float left = ratio * Length, right = Length - left;
    const float leftCentre = (left - Length) / 2, rightCentre = (Length - right) / 2;
    BarLeft->SetSize({left, BarLeft->Size().y});
    BarRight->SetSize({right, BarRight->Size().y});
    BarLeft->Object()->SetLocalX(leftCentre);
    BarRight->Object()->SetLocalX(rightCentre);
    Separator->SetLocalX((ratio - 0.5f) * Length);
    ProgressTextLeft->Object()->SetLocalX(leftCentre - TextOffset);
    ProgressTextRight->Object()->SetLocalX(rightCentre + TextOffset);
}

void LightningDuelBar::PlayShineAnimation(int animationIndex) {
    static constexpr StateId states[] = {"ShineLeft", "ShineRight", "ShineAll"};
    Animator->PlayAt(states[std::clamp(animationIndex, 0, 2)], 0);
}

void LightningDuelBar::StartSound() {
    if (!_audioSource) _audioSource = Object()->AddComponent<AudioSource>();
    AudioService::Instance().PlayExternal(_audioSource.Get(), AudioTag::Lightning_Duel_Bar_Progress_Loop, true);
}

void LightningDuelBar::StopSound() {
    if (AudioService* const audio = AudioService::Find(); audio && _audioSource)
        audio->RemoveExternal(_audioSource.Get());
}
