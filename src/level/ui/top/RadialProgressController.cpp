#include "level/ui/top/RadialProgressController.h"

#include "engine/render/Material.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(RadialProgressController);

static constexpr float SecondsPerFullRing = 1.75f;

void RadialProgressController::Initialize(SpriteRenderer& target, float startOffset, float endOffset) {
    _target = &target;
    target.OwnMaterial().SetFloat("_startOffset", startOffset);
    target.OwnMaterial().SetFloat("_endOffset", endOffset);
}

void RadialProgressController::SetRatio(float ratio) { _target->OwnMaterial().SetFloat("_ratio", ratio); }

void RadialProgressController::SetRatioAnimated(float targetRatio) {
    _progressSequence.Kill();
    const auto show = [this](float ratio) { SetRatio(_ratio = ratio); };
    _progressSequence = TweenValue(_ratio, targetRatio, std::abs(targetRatio - _ratio) * SecondsPerFullRing, show, this)
                            .SetEase(Ease::OutQuad);
}
