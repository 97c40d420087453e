#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class TeleTypeTextAnimation;
class Text;
enum class AchievementType;

/// The texts around the badge while an achievement is presented.
class AchievementClaimText final : public Component {
public:
    static void Describe(Description<AchievementClaimText>& d);

    Ref<TeleTypeTextAnimation> Title;
    Ref<Text> ExplanationText, DetailText, TapToClaimText;

    /// The title is typed after `delay` seconds, and the other texts follow.
    void Initialize(AchievementType type, float delay);
    /// Shrinks the texts and then destroys the object.
    void PlayInfoTextSequenceDown();
    void OnDestroy() override;

private:
    Sequence _infoTextSequence;
};
