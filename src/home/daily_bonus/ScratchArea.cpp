#include "home/daily_bonus/ScratchArea.h"

#include "app/random/RandomService.h"
#include "app/ui/Sorting.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/Material.h"

REGISTER_COMPONENT(ScratchArea);

static constexpr float DrawThickness = 0.5f;  // the brush's radius
// The share that completes the cover when the finger lifts, and the share that does so in mid-stroke.
static constexpr float CompletionRatio = 0.55f, StrokeCompletionRatio = 0.9f;

void ScratchArea::Describe(Description<ScratchArea>& d) {
    d.Base<DrawableArea>();
    FIELDS(SpriteRenderer, Collider, TouchParticle);
}

int ScratchArea::GetOrder() const {
    return SortingLayerUtils::GetRenderOrder(SpriteRenderer->LayerId(), SpriteRenderer->Order());
}

void ScratchArea::Initialize() {
    _mask.emplace(SpriteRenderer->Size() * SpriteRenderer->Object()->LocalScale());
    SpriteRenderer->OwnMaterial().SetTexture("_ScratchMap", _mask->Texture());
}

void ScratchArea::Draw(Vec2 point) {
    _mask->EraseCircle(Object()->WorldToLocal(point), DrawThickness);
    if (!Enabled) return;
    if (!std::exchange(_scratched, true)) {
        Collider->SetRadius(Collider->Radius() * 2);  // a stroke that overshoots the cover goes on
        OnScratchStarted();
    }
    StartFeedback();
}

void ScratchArea::Draw(Vec2 start, Vec2 end) {
    _mask->EraseLine(Object()->WorldToLocal(start), Object()->WorldToLocal(end), DrawThickness);
    TouchParticle->Object()->SetPosition(end);
    if (Enabled && !TouchParticle->IsPlaying()) TouchParticle->Play();
    CheckScratchComplete(StrokeCompletionRatio);
}

void ScratchArea::DrawStopped(Vec2) {
    CheckScratchComplete(CompletionRatio);
    StopFeedback();
}

void ScratchArea::CheckScratchComplete(float ratio) {
    if (!Enabled || _completed || _mask->ScratchedRatio() <= ratio) return;
    _completed = true;
    Enabled = false;
    StopFeedback();
    OnScratchCompleted();
}

void ScratchArea::AutoScratch() {
    _hapticFeedbackAvailable = false;
    _scratchingSequence.Kill();
    _scratchingSequence = Sequence(this);
    Vec2 from(-1, 1);
    for (Vec2 to : {Vec2(1, 1), Vec2(-1, 0), Vec2(1, 0), Vec2(-1, -1), Vec2(-1, -1)}) {
        to.y += RandomService::Instance().Random(-0.3f, 0.3f);
        const auto draw = [this](Vec2 point) { Draw(Object()->LocalToWorld(point)); };
        _scratchingSequence.Append(TweenValue(from, to, 0.2f, draw, this).SetEase(Ease::InSine));
        from = to;
    }
    _scratchingSequence.OnComplete([this] { StopFeedback(); });
}

// ---- sound and haptics ----

static Routine HapticFeedbackLoop() {
    for (int pulse = 0; pulse < 42; ++pulse) {
        HapticFeedbackService::Instance().PlayHapticFeedback(pulse % 2 == 0 ? HapticFeedbackType::Light
                                                                            : HapticFeedbackType::Medium);
        co_await Seconds(0.06f);
    }
}

void ScratchArea::StartFeedback() {
    if (!_audioSource)
        _audioSource = AudioService::Instance().CreateAndPlayExternal(Object(), AudioTag::Daily_Bonus_Scrape, true);
    if (!_hapticFeedbackAvailable) return;
    _hapticFeedbackTask.Kill();
    _hapticFeedbackTask = StartRoutine(HapticFeedbackLoop());
}

void ScratchArea::StopFeedback() {
    _hapticFeedbackTask.Kill();
    if (TouchParticle) TouchParticle->Stop();
    AudioSource* const source = std::exchange(_audioSource, {}).Get();
    if (!source) return;
    if (AudioService* const audio = AudioService::Find()) audio->RemoveExternal(source);
    Destroy(source);
}
