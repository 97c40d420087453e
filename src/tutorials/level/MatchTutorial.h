/*
 * Declares a tutorial built on two fixed neighbouring cells, which decide both whether it fits and
 * where to tap.
 */
#pragma once

#include "tutorials/level/GameTutorial.h"

/// The first match, and then the goals.
class MatchTutorial final : public GameTutorial {
public:
    explicit MatchTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Match Tutorial"; }

private:
    void Begin() override { Run(WaitAndStartTutorial(0.65f)); }
    bool FitsLevel() const override { return IsOneGroup(_targetCells); }
    void HighlightArea() override;
    Routine PlayStep2();
    void CleanUp() override;

    // Both must be in one match group, or the tutorial is skipped.
    const Cells _targetCells{{3, 3}, {4, 3}};
};
