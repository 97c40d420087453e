#pragma once

#include "tutorials/dialogs/HandTutorialDialog.h"
#include "tutorials/home/HomeTutorial.h"

class AchievementDisplay;

/// Points at the achievements' button on the league's background. The dialog that it leads to records it as shown.
class AchievementButtonTutorial final : public HomeTutorial {
public:
    explicit AchievementButtonTutorial(HandTutorialDialog& dialog) : HomeTutorial(dialog), _handDialog(&dialog) {}
    std::string GetTutorialName() const override { return "Achievement Button Tutorial"; }

private:
    void HighlightArea() override;
    Routine EndWithTheDisplay();
    void OnEnd() override;

    const Ref<HandTutorialDialog> _handDialog;
    Ref<AchievementDisplay> _display;
};
