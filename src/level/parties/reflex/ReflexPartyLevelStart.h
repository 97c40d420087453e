#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;
class TeleTypeTextAnimation;
class Text;

/// Counts "3, 2, 1" over a dimmed screen, then destroys its object.
class ReflexPartyLevelStart final : public Component {
public:
    static void Describe(Description<ReflexPartyLevelStart>& d);

    Ref<Text> CountdownText;
    Ref<SpriteRenderer> Backdrop, Burst;  // the burst shines behind the digit
    Ref<SceneObject> ActionTextContainer;
    std::vector<Ref<Text>> ActionTexts;
    std::vector<Ref<TeleTypeTextAnimation>> TeleTypeTextAnimations;

    /// With `playActionText`, the texts are typed before the digits.
    void PlayLevelStartCountdown(float delay, bool playActionText, std::function<void()> onComplete);

    void OnStart() override;

private:
    Routine StartCountdownTask(float delay, bool playActionText, std::function<void()> onComplete);
    Sequence GetCountdownFadeSequence(int number);
    void PlayActionText();
};
