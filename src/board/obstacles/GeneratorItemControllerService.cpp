/*
 * Advances the thrown items on each update and then lets charged generators throw more, as far as
 * the goal still needs them. Only when nothing could be thrown does it check whether the need is
 * met, and then it executes all generators together. The list of items in flight is shared by both
 * steps: it lowers the remaining need, so a throw is not ordered twice.
 */
#include "board/obstacles/GeneratorItemControllerService.h"

#include "app/random/RandomService.h"
#include "board/Level.h"
#include "board/goals/GoalType.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "items/CubeItem.h"
#include "items/obstacles/generators/GeneratorItem.h"
#include "items/obstacles/generators/GeneratorSubItem.h"
#include "protocol/level/ItemData.pb.h"

void GeneratorItemControllerService::RegisterGenerator(GeneratorItem& generator) { _generators.push_back(&generator); }
void GeneratorItemControllerService::RegisterGeneratorSubItem(GeneratorSubItem& subItem) {
    _subItems.push_back(&subItem);
}
void GeneratorItemControllerService::DeregisterGenerator(GeneratorItem& generator) {
    std::erase(_generators, Ref<GeneratorItem>(&generator));
}
void GeneratorItemControllerService::DeregisterGeneratorSubItem(GeneratorSubItem& subItem) {
    std::erase(_subItems, Ref<GeneratorSubItem>(&subItem));
}

void GeneratorItemControllerService::Update() {
    for (size_t i = _subItems.size(); i-- > 0;)  // backwards, since a landing item removes itself
        if (i < _subItems.size() && _subItems[i]) _subItems[i]->UpdateAnimation(Time::Delta());
    // Dead references must go first, since TryGenerate and TryExecute dereference the entries
    // without a check.
    std::erase_if(_generators, [](const Ref<GeneratorItem>& generator) { return !generator; });
    if (!_generators.empty() && !TryGenerate()) TryExecute();
}

int GeneratorItemControllerService::GetMaxGenerateCount(const Data::Level::ItemData& itemData) const {
    // A goal count of 10 with 4 on the board and 3 in flight leaves 3. All items in flight are
    // subtracted, whatever their type, and a surplus gives 0.
    const int goalType = GoalTypeExtensions::ToGoalType(itemData);
    return std::max(0, LevelGoalService::Instance().GetGoalCount(goalType) -
                           GoalTypeCountService::Instance().GetGoalTypeAmount(goalType) - int(_subItems.size()));
}

// Returns true only if something was thrown. The item data of one charged generator sets the limit
// for all of them, and the shuffle makes it random which ones throw when the need is smaller than
// their number.
bool GeneratorItemControllerService::TryGenerate() {
    std::vector<Ref<GeneratorItem>> charged;
    for (const Ref<GeneratorItem>& generator : _generators)
        if (generator->CanGenerate()) charged.push_back(generator);
    if (charged.empty()) return false;
    RandomService::Instance().Shuffle(charged);
    const auto targets = GetRandomEligibleTargets();
    const int count = std::min(GetMaxGenerateCount(charged.front()->GetTargetItemData()), int(charged.size()));
    // If there are fewer targets than throws, the remaining generators are called with a null
    // cell.
    for (int i = 0; i < count; ++i)
        charged[size_t(i)]->Generate(size_t(i) < targets.size() ? targets[size_t(i)].Cell : nullptr);
    return count > 0;
}

void GeneratorItemControllerService::TryExecute() {
    if (GetMaxGenerateCount(_generators.front()->GetTargetItemData()) >= 1) return;
    // Emptying the list first keeps deregistration from disturbing the loop, and the next update
    // finds no generators to execute again.
    for (const Ref<GeneratorItem>& generator : std::exchange(_generators, {}))
        if (generator) generator->TryExecute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
}

std::vector<GeneratorTarget> GeneratorItemControllerService::GetEligibleTargets(std::optional<Vec3> near) const {
    std::vector<GeneratorTarget> targets;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        if (cell->Reserved || cell->CeilItem()) continue;
        const ItemBase* const item = cell->LogicalItem();
        if (!item) {
            targets.push_back({cell, 1});
        } else if (item->ItemType == ItemType::CubeItem && !item->Removed && !item->WillBeRemoved() &&
                   !item->Reserved()) {
            // Lower numbers come first here: hinted cubes are used only after empty cells and
            // other cubes.
            targets.push_back({cell, static_cast<const CubeItem*>(item)->IsHinted ? 2 : 1});
        }
    }
    // Shuffled before the stable sort, so targets that compare equal stay in random order. With
    // `near` given, only equal distances within one priority remain random.
    RandomService::Instance().Shuffle(targets);
    std::stable_sort(targets.begin(), targets.end(), [&](const GeneratorTarget& a, const GeneratorTarget& b) {
        if (a.Priority != b.Priority || !near) return a.Priority < b.Priority;
        const auto distance = [&](const GeneratorTarget& target) {
            return (target.Cell->FixedPosition - *near).XY().SquaredLength();
        };
        return distance(a) < distance(b);
    });
    return targets;
}

bool GeneratorItemControllerService::PlaneMachineFinalHitCheck(const GeneratorItem& generator) const {
    int hits = 0;
    // Hits are summed over all generators, since they serve one common need: with 3 items still
    // needed, hits of 2 and 1 on two generators are enough.
    for (const Ref<GeneratorItem>& other : _generators)
        if (other) hits += other->IncomingPlaneMissileHit;
    return hits >= GetMaxGenerateCount(generator.GetTargetItemData());
}

void GeneratorItemControllerService::Reset() {
    // Generators are merely forgotten, while the items in flight go back to the pool.
    _generators.clear();
    for (const Ref<GeneratorSubItem>& subItem : std::exchange(_subItems, {}))
        if (subItem) PoolingExtensions::Recycle(*subItem);
}
