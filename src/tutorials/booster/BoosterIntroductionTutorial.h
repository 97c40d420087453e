#pragma once

#include "tutorials/booster/BoosterTutorialDialog.h"
#include "tutorials/framework/TutorialBase.h"

/// Presents a booster in the home scene, before the level that teaches it. Claiming it is only a show: every player
/// owns three from the start.
class BoosterIntroductionTutorial final : public TutorialBase {
public:
    BoosterIntroductionTutorial(BoosterTutorialDialog& dialog, InventoryType boosterType);

    std::string GetTutorialName() const override { return _boosterName + " Booster Introduction Tutorial"; }
    void Start() override;
    void End() override;

private:
    void HighlightArea() override {}
    void Claim();

    const InventoryType _boosterType;
    std::string _boosterName, _shownKey;
};
