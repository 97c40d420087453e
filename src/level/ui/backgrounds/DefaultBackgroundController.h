#pragma once

#include "level/ui/backgrounds/StrategyBackgroundController.h"

/// For modes without a picture of their own.
class DefaultBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<DefaultBackgroundController>& d) { d.Base<StrategyBackgroundController>(); }

protected:
    Asset<Sprite> GetBackgroundByType() const override;
};
