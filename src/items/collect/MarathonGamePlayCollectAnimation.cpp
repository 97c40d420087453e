/*
 * Shows a pooled label that grows, rises and fades. OnSpawn hides it, Initialize fills and places
 * it, and PlayCollectSequence runs the tweens, whose end returns it to the pool.
 */
#include "items/collect/MarathonGamePlayCollectAnimation.h"

#include "app/camera/CameraService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(MarathonGamePlayCollectAnimation);

static constexpr float OutlineWidth = 0.1f;

void MarathonGamePlayCollectAnimation::Describe(Description<MarathonGamePlayCollectAnimation>& d) {
    FIELDS(CollectSpriteRenderer, Amount, AmountGlow);
}

std::array<RendererBase*, 3> MarathonGamePlayCollectAnimation::Parts() const {
    return {CollectSpriteRenderer.Get(), Amount.Get(), AmountGlow.Get()};
}

void MarathonGamePlayCollectAnimation::OnSpawn() {
    // An earlier run ends at scale 1, so growing from nothing needs this reset.
    Object()->SetLocalScale(0);
    for (RendererBase* part : Parts()) part->SetColor(Color(1, 1, 1, 0));
}

void MarathonGamePlayCollectAnimation::Initialize(Vec3 appearPosition, int, int amount) {
    const std::string text = "+" + std::to_string(amount);
    Amount->SetText(text);
    AmountGlow->SetText(text);
    // Needs the text set above. With x = 0.5 and a width of 1 the reach is 0.5 + 0.5 + 0.1 = 1.1.
    const float reach = Amount->AnchoredPosition().x + Amount->PreferredWidth() / 2 + OutlineWidth;
    Object()->SetPosition(CameraService::Instance().KeepInWidth(appearPosition.XY(), reach));
    // Comes after the placing, because the rise is measured from the current position.
    PlayCollectSequence();
}

void MarathonGamePlayCollectAnimation::PlayCollectSequence() {
    constexpr float FloatAmount = 1.5f, FloatDuration = 0.85f, FadeInDuration = 0.35f, FadeOutStart = 0.6f,
                    FadeOutDuration = 0.25f;
    KillAppearSequence();
    _appearSequence = Sequence(this);
    _appearSequence.Append(MoveWorldYTo(Object(), Object()->Position().y + FloatAmount, FloatDuration));
    _appearSequence.Join(ScaleTo(Object(), 1, FadeInDuration));
    for (RendererBase* part : Parts()) {
        _appearSequence.Insert(0, FadeTo(part, 1, FadeInDuration));
        // Fades out from 0.6 to 0.85 s and so ends together with the rise.
        _appearSequence.Insert(FadeOutStart, FadeTo(part, 0, FadeOutDuration));
    }
    _appearSequence.OnComplete([this] { PoolingExtensions::Recycle(*this); });
}
