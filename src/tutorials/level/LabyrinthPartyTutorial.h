#pragma once

#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// Shows a path through the first labyrinth and the moves for it, and then lets the player dig along that path only.
class LabyrinthPartyTutorial final : public LevelTutorial {
public:
    LabyrinthPartyTutorial(DefaultTutorialDialog& dialog, Action onComplete);
    std::string GetTutorialName() const override { return "Labyrinth Party Tutorial"; }

private:
    void Begin() override { Run(WaitAndStartTutorial(1)); }
    bool FitsLevel() const override;
    void HighlightArea() override;
    void PlayStep2();
    void PlayStep3();
    void PlayStep4();
    Routine HandlePathCompleted();
    void CleanUp() override;

    /// The bubble of the first and the third step lies over the top panel.
    void ShowPanel(bool show);
    void CreateFakeBorder();
    /// Lifts the mole, the gates and the tunnels outside the board above the backdrop, or puts them back.
    void LiftTunnel(bool lift);
    void CutPathHoles();
    void RedrawSpriteMasks();
    void AdvanceOnAnyTap(Action nextStep);

    const Ref<DefaultTutorialDialog> _dialog;
    Ref<SceneObject> _fakeBorderObject;
    Tween _panelFade;
    Subscription _itemRemoved, _pathCompleted;
};
