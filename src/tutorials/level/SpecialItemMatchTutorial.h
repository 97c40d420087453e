#pragma once

#include "tutorials/level/GameTutorial.h"

/// Has the player match a fixed group of cubes, and then tap the special item that it made.
class SpecialItemMatchTutorial final : public GameTutorial {
public:
    struct Script {
        const char* name = "";
        int itemType = 0;
        Cells cells;
        GridPoint handCell;
        const char* step1Text = "";
        const char* step2Text = "";
    };
    static const Script RocketBlueMatchTutorial, BlueMatchBombMatchTutorial, MagnetSquareMatchTutorial;
    /// No level uses these two.
    static const Script RocketYellowMatchTutorial, YellowMatchBombMatchTutorial;

    SpecialItemMatchTutorial(DefaultTutorialDialog& dialog, Script script);
    std::string GetTutorialName() const override { return _script.name; }

private:
    void Begin() override { Run(WaitAndStartTutorial(0.65f)); }
    bool FitsLevel() const override { return IsOneGroup(_script.cells); }
    void HighlightArea() override;
    Routine PlayStep2();
    GridPoint GetStep2TargetCell() const;

    const Script _script;
};
