#pragma once

#include "tutorials/framework/TutorialDialog.h"

/// Only a pointing hand, which starts hidden.
class HandTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/HandTutorialDialog";
    static void Describe(Description<HandTutorialDialog>& d);

    Ref<SceneObject> HandTransform;  // its origin is the fingertip

    /// `position` is in the world.
    void ShowTutorialHand(bool show, Vec3 position = {});
    /// Pass false before showing the dialog to leave the screen undimmed.
    void SetContainsBackground(bool value) { _containsBackground = value; }
    bool HasBackground() const override { return _containsBackground; }

private:
    bool _containsBackground = true;
};
