#pragma once

#include "tutorials/dialogs/ReflexPartyTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// Two guided taps, the second against a countdown that costs nothing. Only the board is darkened, since the player
/// must see the colour of the background.
class ReflexPartyTutorial final : public LevelTutorial {
public:
    explicit ReflexPartyTutorial(ReflexPartyTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Reflex Party Tutorial"; }

private:
    bool FitsLevel() const override { return IsOneGroup(_step1Cells); }
    void HighlightArea() override;
    Routine WaitAndPlayStep2();
    void CleanUp() override;

    const Ref<ReflexPartyTutorialDialog> _dialog;
    const Cells _step1Cells = Block({3, 5}, {4, 6}), _step2Cells = Block({2, 4}, {5, 7});
    Ref<SceneObject> _borderShadow;
};
