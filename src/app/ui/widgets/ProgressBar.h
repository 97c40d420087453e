#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class SpriteRenderer;
class Text;

/// A sliced sprite that grows from left to right, with an optional "3/10" on it. See "UI/Shared/ProgressBar".
class ProgressBar final : public Component {
public:
    static void Describe(Description<ProgressBar>& d);

    Ref<SpriteRenderer> Trough;  // its width is the bar's width
    Ref<SpriteRenderer> Fill;    // a child of the trough
    Ref<Text> Label;             // optional
    float Padding = 0.11f;       // between each end of the trough and the fill
    std::string Pattern = "{0}/{1}";

    /// The part that is filled now, from 0 to 1.
    float Ratio() const { return _target > 0 ? std::clamp(_current / float(_target), 0.0f, 1.0f) : 0; }
    /// Also stops the animation.
    void Set(int current, int target);
    /// Moves on from what is shown now, to the same target. The tween may be put into a sequence.
    Tween AnimateTo(int current, float seconds);
    /// Where the fill ends at that ratio, in the trough's coordinates: for gifts and marks along the bar.
    float LocalXAt(float ratio) const;

private:
    void Show(float current);

    float _current = 0;
    int _target = 0;
    Tween _animation;
};
