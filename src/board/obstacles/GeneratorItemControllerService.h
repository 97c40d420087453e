#pragma once

#include <vector>

#include "app/scopes/ServiceScope.h"
#include "board/obstacles/GeneratorTarget.h"
#include "board/obstacles/ItemControllerService.h"

class GeneratorItem;
class GeneratorSubItem;
namespace Data::Level {
class ItemData;
}

/// Lets charged generators throw goal items onto the board as long as the level needs some, then ends them.
class GeneratorItemControllerService final : public ItemControllerService,
                                             public GamePlayScoped<GeneratorItemControllerService> {
public:
    GeneratorItemControllerService() { RegisterWithGameManager(); }

    void RegisterGenerator(GeneratorItem& generator);
    void DeregisterGenerator(GeneratorItem& generator);
    void RegisterGeneratorSubItem(GeneratorSubItem& subItem);
    void DeregisterGeneratorSubItem(GeneratorSubItem& subItem);

    int GetUpdateOrder() const override { return ItemControllerServiceManager::GeneratorItemControllerServiceOrder; }
    void Update() override;
    void Reset() override;
    void Destroy() override { Reset(); }

    /// How many more of those the level needs, beyond what is on the board and in the air.
    int GetMaxGenerateCount(const Data::Level::ItemData& itemData) const;
    /// Best first, equal ones in random order.
    std::vector<GeneratorTarget> GetRandomEligibleTargets() const { return GetEligibleTargets({}); }
    /// Equal ones by their distance from that place.
    std::vector<GeneratorTarget> GetNearestEligibleTargets(Vec3 position) const { return GetEligibleTargets(position); }
    /// The missiles on their way to generators already cover all that is left to throw.
    bool PlaneMachineFinalHitCheck(const GeneratorItem& generator) const;

private:
    bool TryGenerate();
    void TryExecute();
    std::vector<GeneratorTarget> GetEligibleTargets(std::optional<Vec3> near) const;

    std::vector<Ref<GeneratorItem>> _generators;
    std::vector<Ref<GeneratorSubItem>> _subItems;
};
