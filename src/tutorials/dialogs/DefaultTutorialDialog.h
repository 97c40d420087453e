#pragma once

#include "app/NotBuiltYet.h"
#include "tutorials/framework/TutorialDialog.h"

/// The dialog of most tutorials. Its arrow starts hidden.
class DefaultTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/DefaultTutorialDialog";
    static void Describe(Description<DefaultTutorialDialog>& d);

    NOT_BUILT_YET("the speech bubble with its continue button, and the hand");
    Ref<SceneObject> ArrowTransform;  // points up when it is not rotated

    /// The arrow bounces from `position`, in the world. The scale multiplier applies again on every call.
    void ShowTutorialArrow(bool show, Vec3 position = {}, float rotation = 0, float scaleMultiplier = 1,
                           bool moveHorizontally = false);

private:
    Tween _arrowTweener;
};
