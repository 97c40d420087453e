/*
 * Rates how much a missile gains by hitting an item. The rating depends on the item's type, and
 * for cubes and special items also on what is around them: a bird above or a bubble below. Cubes
 * gain more if they are collected or are a goal of the level. The service keeps no state, so each
 * call reads the board as it is at that moment.
 */
#include "board/planes/PlaneMachineScoreService.h"

#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "items/CubeItem.h"
#include "items/FloorItem.h"
#include "items/obstacles/generators/MailboxItem.h"
#include "items/obstacles/groups/StoneItem.h"

int PlaneMachineScoreService::GetScore(ItemBase& anyPart) const {
    // Scores the master item, so that every part of a larger item gets the rating of the whole.
    ItemBase& item = *anyPart.MasterItem();
    if (ItemTypeExtensions::IsSpecialCombo(item.ItemType)) return 0;
    switch (item.ItemType) {
        case ItemType::CubeItem:
            // The bonuses add up. A cube that is a goal scores 2 + 3 = 5, below ThresholdScore. If
            // it is also collectable it scores 7, and with a bird above instead 2 + 7 + 3 = 12, so
            // both of these pass the threshold.
            return CubeItemScore + (IsUnderDuck(item) ? CubeItemUnderDuckAddScore : 0) +
                   (IsOverBubble(item) ? CubeItemOverBubbleAddScore : 0) +
                   (IsCollectableItem(item) ? CollectableCubeItemAddScore : 0) +
                   (IsGoal(item) ? CubeItemAsGoalAddScore : 0);
        case ItemType::RocketItem:
        case ItemType::BombItem:
        case ItemType::MagnetItem:
        case ItemType::PlaneMachineItem:
            // A special item has no value of its own: it scores 0, or 4 for either bonus, or 8 for
            // both.
            return (IsUnderDuck(item) ? SpecialItemUnderDuckAddScore : 0) +
                   (IsOverBubble(item) ? SpecialItemOverBubbleAddScore : 0);
        case ItemType::BirdItem:
        case ItemType::WallItem:
        case ItemType::GloveItem: return 0;
        case ItemType::BubbleItem: return EmptyBubbleItemScore;
        case ItemType::StoneItem: {
            const auto* const stone = dynamic_cast<const StoneItem*>(&item);
            // A less damaged part scores 8 against 10, which steers missiles to the most damaged
            // part first.
            return stone && !stone->IsMostDamagedPart() ? StoneLessDamagedPartScore : DefaultItemScore;
        }
        case ItemType::MailboxItem: {
            const auto* const mailbox = dynamic_cast<const MailboxItem*>(&item);
            return mailbox && !mailbox->IsOpen() ? ClosedMailboxItemScore : DefaultItemScore;
        }
        default: return DefaultItemScore;
    }
}

bool PlaneMachineScoreService::IsUnderDuck(ItemBase& item) const {
    // The position comes from the root item. An item without a cell counts as not under a bird.
    const Cell* const cell = item.RootItem()->LogicalCell();
    return cell && cell->Grid.IsBirdItemExistInUpperCells(cell->Coordinate);
}

bool PlaneMachineScoreService::IsOverBubble(ItemBase& item) const {
    const Cell* const cell = item.RootItem()->LogicalCell();
    return cell && cell->FloorItem() && cell->FloorItem()->ItemType == ItemType::BubbleItem;
}

bool PlaneMachineScoreService::IsCollectableItem(const ItemBase& item) const {
    return CubeItem::IsCollectable(item.MatchType);
}
bool PlaneMachineScoreService::IsGoal(const ItemBase& item) const {
    return LevelGoalService::Instance().DoesGoalExist(item.GoalType);
}
