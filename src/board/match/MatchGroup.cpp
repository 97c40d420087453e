/*
 * Carries out what a tap or a magnet sets off. Cube groups send two separate waves, one to the
 * adjacent items and one to their own cubes, and the first must come before the second because the
 * neighbours are found from the cells that the cubes still occupy. A combo group works out its
 * combo, colour and scores once, in its constructor, and its action then hands the group to
 * ComboService. Actions call shared_from_this, so a group must be owned by a shared_ptr before it
 * is executed.
 */
#include "board/match/MatchGroup.h"

#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/specials/ComboService.h"
#include "board/specials/SpecialItemService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "items/CubeItem.h"
#include "items/character/CharacterAnimationService.h"
#include "items/collect/CubeCollectAnimation.h"
#include "items/specials/MagnetItem.h"
#include "level/parties/reflex/LevelReflexPartyService.h"
#include "level/strategies/LevelStrategyService.h"

// ---- cubes ----

void CubeBasedMatchGroup::ExecuteNeighbors(const ExecuteBy& neighborExecuteBy) {
    // Collect all neighbours before hitting any, since a hit may move items.
    std::vector<ItemBase*> neighbors;
    for (ItemBase* const item : MatchItems) {
        // A cube that has no physical cell has no neighbours to hit.
        if (!item->PhysicalCell()) continue;
        for (const Cell* const cell : item->PhysicalCell()->MatchNeighbors) {
            ItemBase* const neighbor = cell->PhysicalItem();
            // Cubes are left out, so a match doesn't hit the cubes of other colours around it.
            if (!neighbor || neighbor->ItemType == ItemType::CubeItem) continue;
            // An item can be reached through several cells. Going by its master and listing that
            // once gives it a single hit.
            ItemBase* const master = neighbor->MasterItem();
            if (std::find(neighbors.begin(), neighbors.end(), master) == neighbors.end()) neighbors.push_back(master);
        }
    }
    // The cell is looked up again for each item, since an earlier hit may have moved it or taken
    // it off the board.
    for (ItemBase* const item : neighbors)
        if (Cell* const cell = item->PhysicalCell()) cell->TryExecutePhysicalItem(neighborExecuteBy);
}

void CubeBasedMatchGroup::ExecuteSelf(const ExecuteBy& selfExecuteBy) {
    for (ItemBase* const item : MatchItems) {
        if (item->Removed) continue;
        // A cube that is no longer in a physical cell still has to take the hit, so it gets it
        // directly.
        if (Cell* const cell = item->PhysicalCell())
            cell->TryExecutePhysicalItem(selfExecuteBy);
        else
            item->TryExecute(selfExecuteBy);
    }
}

// The base class is built first, so Size is ready here. The result is fixed for the group's life,
// which keeps ExecuteAction and the later TryToCollectOrDestroy on the same branch.
CubeMatchGroup::CubeMatchGroup(std::vector<ItemBase*> items, ::MatchType matchType)
    : CubeBasedMatchGroup(std::move(items), matchType),
      CanCreateSpecialItem(Size >= SpecialItemService::MinimumComboSize &&
                           LevelStrategyService::Instance().CanCreateSpecialItems()) {}

bool CubeMatchGroup::IsCollectable() const { return CubeItem::IsCollectable(MatchType); }

void CubeMatchGroup::ExecuteAction(Cell& clickedCell) {
    // Holds the group alive until the end of this method, whatever the hits and listeners release.
    const std::shared_ptr<::MatchGroup> self = shared_from_this();
    ExecuteNeighbors(ExecuteBy(ExecutionService::GetMatchExecuteType(MatchType), ExecuteClass::Match, self));

    if (LevelGoalService::Instance().DoesGoalExist(GoalTypeExtensions::ToGoalType(MatchType)) || IsCollectable()) {
        // The delay grows with the position in the group, and the tapped cube leads with 0. Five
        // cubes start at 0, 0.04, 0.08, 0.12 and 0.16 seconds, or 0.1 apart when they form a
        // special item.
        const float delay = CanCreateSpecialItem ? CollectableSpecialDelayMultiplier : CollectableNormalDelayMultiplier;
        // One settings object is shared by all cubes of the group. Cubes that merge into a special
        // item get none.
        const auto settings =
            CanCreateSpecialItem ? nullptr : std::make_shared<CubeCollectAnimationSettings>(MatchItems);
        for (size_t i = 0; i < MatchItems.size(); ++i)
            static_cast<CubeItem*>(MatchItems[i])->SetCollectSettings(float(i) * delay, CanCreateSpecialItem, settings);
    }
    // Raised before the group's own cubes are hit, but after the hits on the neighbours.
    LevelActionService::Instance().OnBeforeCubeMatchExecuted.Raise(*this, clickedCell);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);

    if (CanCreateSpecialItem) {
        for (ItemBase* const item : MatchItems) item->DestroyOnRemove = false;  // they leave the board but stay visible
        ExecuteSelf(ExecuteBy(ExecuteType::Self, ExecuteClass::User));
        // The service receives shared ownership of the group, because the merged cubes still need
        // it when TryToCollectOrDestroy ends them.
        SpecialItemService::Instance().CreateSpecialItem(std::static_pointer_cast<CubeMatchGroup>(self), clickedCell);
    } else {
        ExecuteSelf(ExecuteBy(ExecuteType::Touch, ExecuteClass::User));
        // The party service may be absent, and then the plain cube sound is played.
        LevelReflexPartyService* const reflex = LevelReflexPartyService::Find();
        const bool isTarget = reflex && reflex->TargetMatchType == MatchType;
        AudioService::Instance().Play(isTarget ? AudioTag::Item_Lantern_Activate : AudioTag::Item_Cube_Explode,
                                      AudioPlayMode::Frame);
        if (isTarget)
            reflex->GenerateCollectParticle(clickedCell.FixedPosition + clickedCell.Grid.Container->Position());
    }
    LevelActionService::Instance().OnAfterCubeMatchExecuted.Raise(*this, clickedCell);
}

void CubeMatchGroup::TryToCollectOrDestroy() {
    LevelGoalService& goals = LevelGoalService::Instance();
    const int goalType = GoalTypeExtensions::ToGoalType(MatchType);
    for (ItemBase* const item : MatchItems) {
        auto* const cube = static_cast<CubeItem*>(item);
        // The goal is asked again for each cube, since the cubes before it may have completed it.
        // The rest of the group then goes to a collector or is destroyed.
        if (!goals.DoesGoalExist(goalType) || goals.IsGoalCompleted(goalType, false)) {
            if (IsCollectable())
                cube->StartCollectToItem();
            else
                cube->DestroyItem();
        } else if (CanCreateSpecialItem) {
            // The cubes have merged into the special item, so they count for the goal without a
            // flight of their own.
            cube->DecreaseGoalAndDestroy();
        } else {
            cube->StartCollectToGoal();
        }
    }
}

void CubeMatchGroup::DestroyItems() {
    for (ItemBase* const item : MatchItems) item->DestroyItem();
}

void MagnetMatchGroup::Execute() {
    const ExecuteBy neighborExecuteBy(ExecutionService::GetMatchExecuteType(MatchType), ExecuteClass::Match,
                                      shared_from_this());
    // The neighbours see an ordinary match of the group's colour, while the cubes themselves are
    // hit by a magnet of the booster class.
    const ExecuteBy selfExecuteBy(ExecuteType::Magnet, ExecuteClass::Booster);
    ExecuteNeighbors(neighborExecuteBy);
    ExecuteSelf(selfExecuteBy);
}

// ---- special items ----

ComboMatchGroup::ComboMatchGroup(std::vector<ItemBase*> items) : MatchGroup(std::move(items), ::MatchType::Special) {
    for (const ItemBase* const item : MatchItems) {
        switch (item->ItemType) {
            case ItemType::RocketItem: ++RocketCount; break;
            case ItemType::BombItem: ++BombCount; break;
            case ItemType::PlaneMachineItem: ++PlaneMachineCount; break;
            case ItemType::MagnetItem:
                ++MagnetCount;
                // With several magnets the last one sets the colour. The plane and magnet combo
                // replaces it below.
                ComboColorType = int(static_cast<const MagnetItem*>(item)->TargetMatchType());
                break;
            default: break;
        }
    }
    // In rank order; the two highest kinds present decide the combo.
    enum { Plane, Magnet, Bomb, Rocket, Kinds };
    // The row is the higher kind and the column the lower one. The zeros below the diagonal aren't
    // reached, since the second kind taken never ranks above the first.
    constexpr int combos[Kinds][Kinds] = {
        {ItemType::DoublePlaneMachineComboItem, ItemType::PlaneMachineMagnetComboItem,
         ItemType::PlaneMachineBombComboItem, ItemType::PlaneMachineRocketComboItem},
        {0, ItemType::DoubleMagnetComboItem, ItemType::MagnetBombComboItem, ItemType::MagnetRocketComboItem},
        {0, 0, ItemType::DoubleBombComboItem, ItemType::BombRocketComboItem},
        {0, 0, 0, ItemType::DoubleRocketComboItem}};
    int left[Kinds] = {PlaneMachineCount, MagnetCount, BombCount, RocketCount};
    // Takes one item of the highest kind left and returns that kind, or Kinds when nothing is
    // left. A magnet, a bomb and two rockets give Magnet, then Bomb, so the combo is
    // MagnetBombComboItem and two rockets stay in the list.
    const auto takeHighest = [&left] {
        const int kind = int(std::find_if(left, left + Kinds, [](int count) { return count > 0; }) - left);
        if (kind < Kinds) --left[kind];
        return kind;
    };
    const int first = takeHighest(), second = takeHighest();
    // With fewer than two special items the column would lie outside the table, so the combo type
    // stays 0.
    if (second == Kinds) return;
    ComboItemType = combos[first][second];
    if (ComboItemType == ItemType::PlaneMachineMagnetComboItem) ComboColorType = GetPlaneMachineMagnetComboColorType();
    // The score starts at 2 for the pair itself. With two rockets left over it becomes 4, and the
    // extra score is 2 * 250 = 500.
    ComboPlaneMachineScore += left[Plane] + left[Magnet] + left[Bomb] + left[Rocket];
    ComboExtraItemScore = (left[Plane] + left[Magnet]) * 1000 + left[Bomb] * 500 + left[Rocket] * 250;
}

int ComboMatchGroup::GetPlaneMachineMagnetComboColorType() const {
    std::map<::MatchType, int> counts;
    std::vector<::MatchType> colors;  // in the order met
    // Each magnet colour is entered once with a count of 0. The separate list is needed because
    // the map sorts by colour and loses the order that decides ties.
    for (const ItemBase* const item : MatchItems)
        if (item->ItemType == ItemType::MagnetItem &&
            counts.emplace(static_cast<const MagnetItem*>(item)->TargetMatchType(), 0).second)
            colors.push_back(static_cast<const MagnetItem*>(item)->TargetMatchType());
    Level::Instance().Grid->FillCubeCountsToDictionary(counts);
    ::MatchType best = ::MatchType::None;
    int most = 0;
    for (const ::MatchType color : colors) {
        // The first colour passes even with no cubes on the board, so a single magnet still yields
        // its own colour.
        if (counts[color] < most) continue;  // on a tie the later colour wins
        most = counts[color];
        best = color;
    }
    return int(best);
}

std::pair<int, int> ComboMatchGroup::GetDoubleMagnetComboColorTypes(const Cell& clickedCell) const {
    // The huge distances lose to any real one, and the colour 0 remains if a magnet is missing.
    std::pair<float, int> nearest{1e9f, 0}, second{1e9f, 0};
    for (const ItemBase* const item : MatchItems) {
        const Cell* const cell = item->LogicalCell();
        if (item->ItemType != ItemType::MagnetItem || !cell) continue;
        const float distance = (cell->Coordinate - clickedCell.Coordinate).ToVec2().Length();
        const std::pair magnet{distance, int(static_cast<const MagnetItem*>(item)->TargetMatchType())};
        // The old nearest moves down to second place. Distances met as 2, 0, 1 end with 0 and 1.
        // At equal distance the magnet met earlier stays ahead.
        if (distance < nearest.first) {
            second = nearest;
            nearest = magnet;
        } else if (distance < second.first) {
            second = magnet;
        }
    }
    return {nearest.second, second.second};
}

void ComboMatchGroup::ExecuteAction(Cell& clickedCell) {
    CharacterAnimationService::Instance().OnComboLaunched();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShort);
    ComboService::Instance().LaunchCombo(std::static_pointer_cast<ComboMatchGroup>(shared_from_this()), clickedCell);
    LevelActionService::Instance().OnAfterComboMatchExecuted.Raise(ComboItemType);
}
