#pragma once

#include "tutorials/level/GameTutorial.h"

// Tutorials that work on any board. No level uses them.

/// Has the player tap neighbouring special items.
class SpecialComboTutorial final : public GameTutorial {
public:
    explicit SpecialComboTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Special Combo Tutorial"; }

private:
    void Begin() override;
    bool FitsLevel() const override { return !FindComboCells().empty(); }
    void HighlightArea() override;
    static Cells FindComboCells();
};

/// Has the player tap a rocket, bomb or magnet.
class SpecialItemTriggerTutorial final : public GameTutorial {
public:
    explicit SpecialItemTriggerTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Special Item Trigger Tutorial"; }
    void Show() override;

private:
    void Begin() override;
    void HighlightArea() override;

    GridPoint _targetCell;
};
