#pragma once

#include "data/inventory/InventoryType.h"
#include "tutorials/level/GameTutorial.h"

/// Points at the button of the hammer, wrecking ball or dice. The button ends the tutorial when it is tapped.
class BoosterSelectionTutorial final : public GameTutorial {
public:
    BoosterSelectionTutorial(DefaultTutorialDialog& dialog, InventoryType boosterType, Action onComplete);
    std::string GetTutorialName() const override;

private:
    void Begin() override { Run(WaitAndStartTutorial(0.5f)); }
    bool FitsLevel() const override;
    void HighlightArea() override;
    void CleanUp() override;

    const InventoryType _boosterType;
};
