#include "app/resources/ResourcesService.h"
#include "level/ui/backgrounds/StrategyBackgroundController.h"

/// The premiere night behind the rounds of the champions league.
class ChampionsLeagueGameplayBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<ChampionsLeagueGameplayBackgroundController>& d) {
        d.Base<StrategyBackgroundController>();
    }

private:
    Asset<Sprite> GetBackgroundByType() const override {
        return ResourcesService::Instance().GetBackgroundSprite("006");
    }
};
REGISTER_COMPONENT(ChampionsLeagueGameplayBackgroundController);
