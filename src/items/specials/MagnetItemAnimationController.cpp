/*
 * Drives a magnet's animator, particles and colours. When the magnet is created, the electric
 * particles depend on both the clip's call and the end of the fall; when it is activated, the
 * animator speeds up and then changes to a blurred clip. Stop ends whatever is pending and
 * disables the animator, which is why Play enables it before starting a clip.
 */
#include "items/specials/MagnetItemAnimationController.h"

#include "app/scopes/ServiceScope.h"
#include "app/ui/Sorting.h"
#include "engine/render/Material.h"
#include "items/specials/MagnetItem.h"

REGISTER_COMPONENT(MagnetItemAnimationController);

static constexpr float ElectricDelayAfterFall = 0.175f;
static constexpr float SpeedUpDuration = 0.5f, SlowestSpeed = 0.3f, FastestSpeed = 4, BlurSpeed = 1.2f;

void MagnetItemAnimationController::Describe(Description<MagnetItemAnimationController>& d) {
    FIELDS(_magnetItem, _animator, _electricSprites, _idleParticle, _glowParticle, _creationParticle, _colorParticles,
           _colorSprites, _magnetRotateBody);
    METHOD(PlayElectricParticlesFromAnimation);
    METHOD(PlayMergeParticle);
    METHOD(PlayIdleParticle);
    METHOD(EnableElectricSprites);
}

void MagnetItemAnimationController::Play(StateId state) {
    _animator->SetEnabled(true);
    _animator->Play(state);
}

// ---- creation ----

void MagnetItemAnimationController::PlayCreationAnimation() {
    _glowParticle->Play();
    _fallEnded = _magnetItem->ItemFall->OnFallEnded.Subscribe([this](float) {
        PlayElectricParticlesFromFallEnd();
        // Serves one fall only. It comes last because the handler may go away together with its
        // subscription.
        _fallEnded = {};
    });
    Play("CreationStart");
}

void MagnetItemAnimationController::PlayElectricParticlesFromAnimation() {
    // During a fall the call is only noted, and PlayElectricParticlesFromFallEnd acts on it 0.175
    // s after landing. If the magnet has already landed, the particles play at once.
    if (_magnetItem->ItemFall->IsFalling())
        _isReadyToPlayParticles = true;
    else
        _creationParticle->Play();
}

void MagnetItemAnimationController::PlayElectricParticlesFromFallEnd() {
    if (!_isReadyToPlayParticles) return;
    _isReadyToPlayParticles = false;
    // The task belongs to the level session and may outlive this component, so it captures the
    // particles instead of this and checks them after the wait. Stop ends it through _waitTask.
    _waitTask = ScopeManager::LevelSessionScope()->CreateTask([particles = _creationParticle]() -> Routine {
        co_await Seconds(ElectricDelayAfterFall);
        if (particles) particles->Play();
    });
}

void MagnetItemAnimationController::PlayMergeParticle() { _magnetItem->PlayMergeParticle(); }

// Under a ceil item the particles move to the gameplay layer, otherwise they use the particle
// layer. Inactive renderers are included, so that they are right when switched on later.
void MagnetItemAnimationController::UpdateCreationParticleSorting(bool isUnder) {
    const int layer = isUnder ? SortingLayerUtils::GameplayLayerId : SortingLayerUtils::ParticleLayerId;
    for (const Ref<ParticleSystem>& particles : {_glowParticle, _creationParticle})
        for (Sortable* const renderer : particles->Object()->GetComponentsBelow<Sortable>(Inactive::Include))
            renderer->SetLayerId(layer);
}

// ---- pulling ----

void MagnetItemAnimationController::PlayActivateAnimation() {
    _creationParticle->Stop(StopMode::StopAndClear);
    Play("Activate");
    // An earlier ramp would go on setting the speed against the new one.
    _speedUpSequence.Kill();
    _animator->SetSpeed(SlowestSpeed);
    _speedUpSequence = Sequence(this);
    // Rises evenly from 0.3 to 4 in 0.5 s, passing 2.15 halfway; the blurred clip then runs at
    // 1.2.
    _speedUpSequence.Append(SpeedTo(_animator.Get(), FastestSpeed, SpeedUpDuration).SetEase(Ease::Linear));
    _speedUpSequence.OnComplete([this] {
        _animator->SetSpeed(BlurSpeed);
        _animator->Play("ActivateBlur");
    });
}

void MagnetItemAnimationController::RecolorAnimations(MatchType color) {
    struct Tint {
        Color light, body;
        float opacity;
    };
    static constexpr Tint Tints[] = {
        {{1, 1, 1}, Color::Hex(0xFFFFFF), 0},
        {{1, 0.927f, 0, 0.93f}, Color::Hex(0xF3AD0D), 1.24f},
        {{1, 0, 0, 0.93f}, Color::Hex(0xF52626), 1.17f},
        {{0.066f, 0.603f, 0.96f, 0.98f}, Color::Hex(0x0099EF), 1.6f},
        {{0, 1, 0, 0.93f}, Color::Hex(0x29CD07), 1.215f},
        {{0.835f, 0, 1, 0.93f}, Color::Hex(0xB655F8), 1.485f},
        {{1, 0.466f, 0, 0.93f}, Color::Hex(0xFB7400), 1},
    };
    // The row number is the enum value, so the rows must keep the enum's order. Colours outside
    // the range get row 0, white with no opacity.
    const Tint& tint = Tints[color >= MatchType::Yellow && color <= MatchType::Orange ? int(color) : 0];
    for (const Ref<ParticleSystem>& particles : _colorParticles) particles->SetStartColor(tint.light);
    for (const Ref<SpriteRenderer>& renderer : _colorSprites) renderer->SetColor(tint.light);
    static const PropertyId TintColor = "_TintColor", Opacity = "_Opacity";
    Material& whirl = _magnetRotateBody->OwnMaterial();
    whirl.SetColor(TintColor, tint.body);
    whirl.SetFloat(Opacity, tint.opacity);
}

void MagnetItemAnimationController::Stop() {
    if (const auto task = std::exchange(_waitTask, nullptr)) task->Destroy();
    // Killed before the speed is reset below, or the ramp could change it again.
    _speedUpSequence.Kill();
    _fallEnded = {};
    _isReadyToPlayParticles = false;
    if (!_animator) return;  // the whole magnet is being destroyed
    _electricSprites->SetActive(false);
    // A ramp may have been cut short at any speed; the next use starts at the normal one.
    _animator->SetSpeed(1);
    _animator->SetEnabled(false);
    UpdateCreationParticleSorting(false);
}
