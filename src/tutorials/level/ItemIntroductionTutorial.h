#pragma once

#include "tutorials/level/LevelTutorial.h"

class ItemIntroductionTutorialDialog;

/// Presents a new kind of item with its rule. A tap anywhere closes it.
class ItemIntroductionTutorial final : public LevelTutorial {
public:
    ItemIntroductionTutorial(ItemIntroductionTutorialDialog& dialog, int itemType, Action onComplete);
    std::string GetTutorialName() const override { return _itemName + " Tutorial"; }

private:
    void Begin() override { Run(WaitAndStartTutorial(0.425f)); }
    void HighlightArea() override {}
    void OnEnded() override;

    const std::string _itemName;
};
