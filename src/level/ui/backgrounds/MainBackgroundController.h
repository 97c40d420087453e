#pragma once

#include "level/ui/backgrounds/StrategyBackgroundController.h"

/// Of main levels: the set changes after a few hundred of them.
class MainBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<MainBackgroundController>& d) { d.Base<StrategyBackgroundController>(); }
    void Initialize() override;

protected:
    Asset<Sprite> GetBackgroundByType() const override;
};
