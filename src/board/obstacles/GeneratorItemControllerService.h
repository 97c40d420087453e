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

/// Makes charged generators throw goal items onto the board while the level needs them, then removes the generators.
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

    /// Returns how many more such items the level needs, beyond those on the board and in flight.
    int GetMaxGenerateCount(const Data::Level::ItemData& itemData) const;
    /// Returns the best targets first, ties in random order.
    std::vector<GeneratorTarget> GetRandomEligibleTargets() const { return GetEligibleTargets({}); }
    /// Like the above, with ties sorted by distance from `position`.
    std::vector<GeneratorTarget> GetNearestEligibleTargets(Vec3 position) const { return GetEligibleTargets(position); }
    /// True if the missiles heading for generators already cover all remaining throws.
    bool PlaneMachineFinalHitCheck(const GeneratorItem& generator) const;

private:
    bool TryGenerate();
    void TryExecute();
    std::vector<GeneratorTarget> GetEligibleTargets(std::optional<Vec3> near) const;

    std::vector<Ref<GeneratorItem>> _generators;
    std::vector<Ref<GeneratorSubItem>> _subItems;
};
