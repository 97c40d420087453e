#pragma once

#include "level/ui/backgrounds/StrategyBackgroundController.h"

/// The background of main levels, which changes after a few hundred levels.
class MainBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<MainBackgroundController>& d) { d.Base<StrategyBackgroundController>(); }
    void Initialize() override;

protected:
    Asset<Sprite> GetBackgroundByType() const override;
};
