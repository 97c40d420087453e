/*
 * Runs a pooled counter that adds up the points of one magnet and leaves when its time is over.
 * Initialize resets the object, each increase raises _progress and may push _leaveTime back, and
 * Update calls Leave once that time has passed. A filled _targetMagnetId means that the counter is
 * in use. Forget empties it, so Leave runs once per use.
 */
#include "event_ui/lightning_duel/level/LightningDuelGamePlayProgressAnimation.h"

#include "app/camera/CameraService.h"
#include "app/ui/widgets/NumberLabel.h"
#include "events/lightning_duel/LightningDuelProgressService.h"

REGISTER_COMPONENT(LightningDuelGamePlayProgressAnimation);

using Counter = LightningDuelGamePlayProgressAnimation;

static constexpr float IdleTime = 0.65f, IdleTimeAfterCounting = 0.1f;
static constexpr Vec2 TextContainerPosition{0.424f, -0.316f};
static constexpr float Reach = 1.2f;  // to the end of a number with two digits, at its largest

void Counter::Describe(Description<Counter>& d) { FIELDS(ViewContainer, SpriteContainer, TextContainer, ProgressText); }

void Counter::Initialize(uint32_t targetMagnetId, Vec2 appearPosition, float delay) {
    _targetMagnetId = targetMagnetId;
    _progress = 0;
    _leaveTime = 0;
    ProgressText->Set(0);
    Object()->SetPosition(CameraService::Instance().KeepInWidth(appearPosition, Reach));
    // Leave ends with the sprite and text at scale 0 and the text moved to the origin, so a reused
    // counter needs all of these set again. The view starts at 0 for Appear to grow it.
    ViewContainer->SetLocalScale(0);
    SpriteContainer->SetLocalScale(1);
    TextContainer->SetLocalScale(1);
    TextContainer->SetLocalPosition(TextContainerPosition);
    StayFor(delay + IdleTime);
    Appear(delay);
}

void Counter::IncreaseProgress(int amount) {
    ProgressText->Set(_progress += amount);
    StayFor(IdleTime);
}

void Counter::IncreaseProgressOverTime(int amount, float duration, float delay) {
    // _progress takes the full total at once while the label is still counting, so a further
    // increase adds to the right sum.
    _counting = ProgressText->CountTo(_progress += amount, duration).SetDelay(delay);
    StayFor(delay + duration + IdleTimeAfterCounting);
}

// The time is only ever extended. If a count at second 10 asks for 0.8 s and a single point at
// 10.1 asks for 0.65 s, the counter still leaves at 10.8, not 10.75.
void Counter::StayFor(float seconds) { _leaveTime = std::max(_leaveTime, Time::Real() + seconds); }

void Counter::Update() {
    if (_targetMagnetId && Time::Real() >= _leaveTime) Leave();
}

void Counter::Appear(float delay) {
    _viewSequence = Sequence(this);
    _viewSequence.AppendInterval(delay);
    _viewSequence.Append(ScaleTo(ViewContainer, 1.1f, 0.45f).SetEase(Ease::OutSine));
    _viewSequence.Append(ScaleTo(ViewContainer, 0.925f, 0.3f).SetEase(Ease::InOutSine));
    _viewSequence.Append(ScaleTo(ViewContainer, 1, 0.21f).SetEase(Ease::InOutSine));
    _viewSequence.OnComplete([this] {
        _viewSequence = Sequence(this);
        _viewSequence.Append(ScaleTo(ViewContainer, 0.95f, 0.21f).SetEase(Ease::InOutSine));
        _viewSequence.SetLoops(Forever, Loop::Yoyo);
    });
}

void Counter::Leave() {
    Forget();  // a later point of the same magnet gets a new counter
    // Appear may still be running: its three steps take 0.96 s after the delay, but a counter
    // without further points leaves 0.65 s after it.
    _viewSequence.Kill();
    _viewSequence = Sequence(this);
    _viewSequence.Append(ScaleTo(ViewContainer, 1.35f, 0.15f).SetEase(Ease::InOutSine));
    _viewSequence.Append(ScaleTo(SpriteContainer, 0, 0.23f).SetEase(Ease::InSine));
    // Inserted at a fixed time, so the text starts to shrink while the sprite, busy from 0.15 to
    // 0.38 s, is still going. The sequence ends at 0.5 s.
    _viewSequence.Insert(0.25f, ScaleTo(TextContainer, 0, 0.25f).SetEase(Ease::InSine));
    _viewSequence.Insert(0.25f, MoveTo(TextContainer, Vec2(), 0.23f).SetEase(Ease::InSine));
    _viewSequence.OnComplete([this] { PoolingExtensions::Recycle(*this); });
}

void Counter::Forget() {
    // The id is taken out before the service is called. When OnRecycle follows Leave, it finds
    // none and cannot remove a newer counter of the same magnet.
    const auto magnetId = std::exchange(_targetMagnetId, std::nullopt);
    if (auto* const service = LightningDuelProgressService::Find(); service && magnetId)
        service->RemoveProgressAnimation(*magnetId);
}

void Counter::OnRecycle() {
    Forget();
    _viewSequence.Kill();
    _counting.Kill();
}
