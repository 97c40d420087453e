#pragma once

#include "tutorials/dialogs/HandTutorialDialog.h"
#include "tutorials/home/HomeTutorial.h"

class TeamQuestEventDisplay;
class TeamQuestQuestEntry;

/// Points at the team quest's display, which ends the tutorial when it is tapped.
class TeamQuestButtonTutorial final : public HomeTutorial {
public:
    explicit TeamQuestButtonTutorial(HandTutorialDialog& dialog) : HomeTutorial(dialog), _handDialog(&dialog) {}
    std::string GetTutorialName() const override { return "Team Quest Button Tutorial"; }

private:
    void HighlightArea() override;
    Routine PointAtDisplay();
    void OnEnd() override;

    const Ref<HandTutorialDialog> _handDialog;
    Ref<TeamQuestEventDisplay> _display;
};

/// In the team quest's open info dialog, points at a free quest and then at its join button.
class TeamQuestQuestTutorial final : public HomeTutorial {
public:
    explicit TeamQuestQuestTutorial(HandTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Team Quest Quest Tutorial"; }
    void Show() override { ShowWith({.animate = false, .overlay = true}); }

private:
    void HighlightArea() override;
    Routine Play();
    /// Shows the hand there, and lets one tap through to the button. `onTap` runs before the button's action.
    void PointAt(ActionButton& button, Vec3 handPosition, std::function<void()> onTap);
    /// Only a tap on the join button records the tutorial as shown; any other end leaves it due.
    void OnEnd() override {}

    const Ref<HandTutorialDialog> _handDialog;
    Ref<TeamQuestQuestEntry> _selectedEntry;
};
