#pragma once

#include "data/inventory/InventoryType.h"
#include "tutorials/level/GameTutorial.h"

/// Shows without words where to use the selected booster, and ends when its effect has played.
class BoosterUseTutorial : public GameTutorial {
public:
    BoosterUseTutorial(DefaultTutorialDialog& dialog, InventoryType boosterType, Action onComplete);
    std::string GetTutorialName() const override { return NameOf(_boosterType) + " Use Tutorial"; }

    /// Leaves Orvo where he is: he would cover the bar that describes the booster.
    void Show() override { LevelTutorial::Show(); }

    static std::string NameOf(InventoryType boosterType);
    /// The cells that take the tap; empty if the level doesn't fit.
    static Cells TargetCells(InventoryType boosterType);

protected:
    virtual void HighlightTarget() = 0;

private:
    bool FitsLevel() const override { return !TargetCells(_boosterType).empty(); }
    void HighlightArea() override;
    Routine WaitAndEndTutorial();
    void CleanUp() override;

    const InventoryType _boosterType;
    bool _endTaskStarted = false;
};

class HammerUseTutorial final : public BoosterUseTutorial {
public:
    HammerUseTutorial(DefaultTutorialDialog& dialog, Action onComplete)
        : BoosterUseTutorial(dialog, InventoryType::Hammer, std::move(onComplete)) {}

private:
    void HighlightTarget() override;
};

class WreckingBallUseTutorial final : public BoosterUseTutorial {
public:
    WreckingBallUseTutorial(DefaultTutorialDialog& dialog, Action onComplete)
        : BoosterUseTutorial(dialog, InventoryType::AnvilAndGlove, std::move(onComplete)) {}

private:
    void HighlightTarget() override;
};

class DiceUseTutorial final : public BoosterUseTutorial {
public:
    DiceUseTutorial(DefaultTutorialDialog& dialog, Action onComplete)
        : BoosterUseTutorial(dialog, InventoryType::Dice, std::move(onComplete)) {}

private:
    void HighlightTarget() override;
};
