#pragma once

#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// Shows the move counter of the first puzzle, and then its first move.
class PuzzlePartyTutorial final : public LevelTutorial {
public:
    explicit PuzzlePartyTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Puzzle Party Tutorial"; }

private:
    static constexpr GridPoint FirstMove{8, 0};

    bool FitsLevel() const override { return IsOneGroup({FirstMove}); }
    void HighlightArea() override;
    void PlayStep2();
    void CleanUp() override;

    const Ref<DefaultTutorialDialog> _dialog;
};
