#pragma once

#include "tutorials/framework/TutorialDialog.h"

/// A hand, an arrow and a small box of text. All three start hidden.
class ReflexPartyTutorialDialog final : public TutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/Tutorial/ReflexPartyTutorialDialog";
    static void Describe(Description<ReflexPartyTutorialDialog>& d);

    Ref<SceneObject> HandTransform, ArrowTransform, MatchInfoDialog;
    Ref<Text> InfoText;

    void ShowMatchInfoDialog(bool show, const std::string& text = "", Vec3 localPosition = {});
    void ShowTutorialHand(bool show, Vec3 position = {});
    /// The arrow bounces up and to the right from `position`, in the world.
    void ShowTutorialArrow(bool show, Vec3 position = {}, float rotation = 0);

private:
    Tween _arrowTweener;
};
