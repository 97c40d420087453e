/*
 * Plays a short extra motion on an object that has just been revealed. Play ends any earlier run,
 * starts a new sequence with the delay, and passes it to the method for its kind. That method
 * reads the resting pose from the scene, puts the object in its starting pose at once, even if
 * there is a delay, and adds the tweens that lead back. Since the resting pose is stored nowhere
 * else, each motion has to end exactly where it began.
 */
#include "episodes/framework/RevealAccent.h"

#include "app/resources/CreateFromTemplate.h"
#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(RevealAccent);

static constexpr StateId GreetState = "Greet";
static constexpr float Duration = 0.5f;
static constexpr float DropHeight = 0.3f, DropDuration = 0.14f, DustLifetime = 1.5f;
static constexpr float SwingDegrees = 12;
static constexpr float KindleInterval = 0.06f, KindleDuration = 0.25f;

void RevealAccent::Describe(Description<RevealAccent>& d) { FIELDS(_kind, _delay, _dustWidth, _axis); }

void RevealAccent::PlayAllBelow(const SceneObject& root) {
    for (RevealAccent* const accent : root.GetComponentsBelow<RevealAccent>()) accent->Play();
    for (Animator* const animator : root.GetComponentsBelow<Animator>())
        if (animator->HasState(GreetState)) animator->PlayAt(GreetState, 0);
}

void RevealAccent::Play() {
    // Completing the old run puts the object back at rest. If it were merely stopped in mid-swing,
    // the tilted angle would be read as the new resting angle.
    _sequence.Kill(KillMode::Complete);
    _sequence = Sequence(this);
    _sequence.AppendInterval(_delay);
    switch (_kind) {
        case AccentKind::Settle: return Settle();
        case AccentKind::Unfurl: return Unfurl();
        case AccentKind::Swing: return Swing();
        case AccentKind::Kindle: return Kindle();
    }
}

void RevealAccent::OnDisable() { _sequence.Kill(KillMode::Complete); }

void RevealAccent::Settle() {
    const Vec2 scale = Object()->LocalScale();
    const float ground = Object()->LocalPosition().y;
    Object()->SetLocalY(ground + DropHeight);
    _sequence.Append(MoveYTo(this, ground, DropDuration).SetEase(Ease::InQuad));
    // Appended after the drop, so the dust rises on landing. The drop of 0.14 s and the squash of
    // 0.07 + 0.13 + 0.16 s make 0.5 s.
    _sequence.AppendCallback([this] {
        if (_dustWidth <= 0) return;
        auto& dust = CreateFromTemplate<ParticleSystem>("Episodes/Shared/Dust", Object());
        dust.SetShapeScale({_dustWidth, 1});
        Destroy(dust.Object(), DustLifetime);
    });
    _sequence.Append(ScaleTo(this, {scale.x * 1.08f, scale.y * 0.92f}, 0.07f).SetEase(Ease::OutSine));
    _sequence.Append(ScaleTo(this, {scale.x * 0.97f, scale.y * 1.03f}, 0.13f).SetEase(Ease::InOutSine));
    _sequence.Append(ScaleTo(this, scale, 0.16f).SetEase(Ease::InOutSine));
}

void RevealAccent::Unfurl() {
    const Vec2 scale = Object()->LocalScale();
    // With the axis {0, 1} the width stays and the height starts at 0.
    Object()->SetLocalScale({scale.x * (1 - _axis.x), scale.y * (1 - _axis.y)});
    _sequence.Append(ScaleTo(this, scale, Duration).SetEase(Ease::OutBack, 1.2f));
}

void RevealAccent::Swing() {
    const float rest = Object()->LocalRotation();
    Object()->SetLocalRotation(rest + SwingDegrees);
    // Around the resting angle the object goes from +12 degrees to -7.2, +3.6, -1.2 and 0.
    for (const float share : {-0.6f, 0.3f, -0.1f, 0.0f})
        _sequence.Append(RotateTo(this, rest + SwingDegrees * share, 0.22f).SetEase(Ease::InOutSine));
}

void RevealAccent::Kindle() {
    for (int i = 0; i < Object()->ChildCount(); ++i) {
        SceneObject* const light = Object()->Child(i);
        // Insert counts from the start of the sequence, so the delay is added again. The tween
        // must be made before the next line, which sets the scale it reads to 0.
        _sequence.Insert(_delay + KindleInterval * float(i),
                         ScaleTo(light, light->LocalScale(), KindleDuration).SetEase(Ease::OutBack, 3));
        light->SetLocalScale(0.0f);
    }
}
