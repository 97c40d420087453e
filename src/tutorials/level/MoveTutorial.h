#pragma once

#include "tutorials/dialogs/DefaultTutorialDialog.h"
#include "tutorials/level/LevelTutorial.h"

/// Shows the move counter, on the first level that counts moves.
class MoveTutorial final : public LevelTutorial {
public:
    explicit MoveTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Move Tutorial"; }

private:
    void HighlightArea() override;
    void CleanUp() override;
    void OnClosed() override;
};
