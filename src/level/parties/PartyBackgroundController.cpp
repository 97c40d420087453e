/*
 * Gives party levels a fixed background: the override looks at no level data and returns the
 * sprite "002" from the resources service. The class is registered here, beside its definition.
 */
#include "app/resources/ResourcesService.h"
#include "level/ui/backgrounds/StrategyBackgroundController.h"

/// The picture behind puzzle and coin parties.
class PartyBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<PartyBackgroundController>& d) { d.Base<StrategyBackgroundController>(); }

private:
    Asset<Sprite> GetBackgroundByType() const override {
        return ResourcesService::Instance().GetBackgroundSprite("002");
    }
};
REGISTER_COMPONENT(PartyBackgroundController);
