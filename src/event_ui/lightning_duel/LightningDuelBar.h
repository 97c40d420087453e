#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class AudioSource;
class NumberLabel;

/// A tug of war: the player's score on the left, the opponent's on the right, divided at the player's share.
class LightningDuelBar final : public Component {
public:
    static void Describe(Description<LightningDuelBar>& d);

    float Length = 6;
    Ref<SpriteRenderer> BarLeft, BarRight;  // sliced
    Ref<SceneObject> Separator;
    Ref<NumberLabel> ProgressTextLeft, ProgressTextRight;
    Ref<::Animator> Animator;

    void SetBarView(int progressLeft, int progressRight);
    void SetBarViewAnimated(int progressLeft, int progressRight, float delay);
    /// Returns the left side's share, limited so that both numbers keep their room.
    static float CalculateRatio(int progressLeft, int progressRight);
    /// 0 is the left side, 1 the right side, 2 both.
    void PlayShineAnimation(int animationIndex);

private:
    void PlaceParts(float ratio);
    void StartSound();
    void StopSound();

    float _ratio = 0.5f;                        // as drawn now
    int _progressLeft = 0, _progressRight = 0;  // as they will be when the animation ends
    Sequence _sequence;
    Ref<AudioSource> _audioSource;
};
