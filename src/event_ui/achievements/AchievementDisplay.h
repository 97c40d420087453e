#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class Text;

/// The button on the league's background that opens the achievements, with the number of those not yet presented.
class AchievementDisplay final : public Component {
public:
    static void Describe(Description<AchievementDisplay>& d);

    Ref<Text> CounterText;
    Ref<SceneObject> CounterContainer;
    Ref<ActionButton> DisplayButton;
    /// While set, the button ignores the lock of the episode page.
    bool InTutorialMode = false;

    void Initialize();
    void UpdateAchievementDisplayView();
    void FadeOut() { FadeToAlpha(0); }
    void FadeIn() { FadeToAlpha(1); }
    /// Activates it with a pop.
    void Appear();

    // ---- for the tutorial ----
    void SetSortingLayer(int layerId);
    /// A tap runs `endAction` before the button's own action.
    void SetTutorialAction(std::function<void()> endAction);
    void AssignDefaultAction();

private:
    void OnActionButtonClick();
    void FadeToAlpha(float alpha);

    Tween _fade;
};
