/*
 * Pins down the layers and orders that `SortingService` hands out: by row and item type on a board
 * of normal size, packed closer on a wide one, and falling with each new collected item. The
 * expected values are written as text, layer name first, so that a failed test shows both parts.
 */
#include "board/grid/SortingService.h"

#include "board/Level.h"
#include "board/TestLevel.h"
#include "items/ItemBase.h"
#include "items/collect/BaseCollectAnimation.h"

static std::string Text(const Sorting& sorting) {
    return SortingLayers::NameOf(sorting.LayerId) + " " + std::to_string(sorting.Order);
}

TEST(SortingService, GivesEachRowItsBand) {
    struct Case {
        int itemType, x, y;
        const char* sorting;
    };
    // For cubes the order rises by 1000 with each row and ignores the column: 3000 in row 0, 5000
    // in row 2.
    const Case cases[] = {
        {ItemType::CubeItem, 0, 0, "Gameplay 3000"},
        {ItemType::CubeItem, 4, 2, "Gameplay 5000"},
        {ItemType::CageItem, 0, 1, "Gameplay 4050"},
        {ItemType::BubbleItem, 4, 0, "GameplayCell 3010"},
        {ItemType::ChainItem, 4, 0, "GameplayCell 3011"},
        {ItemType::PomegranateItem, 0, 2, "Gameplay 24000"},
        {ItemType::DoubleBombComboItem, 3, 1, "GameplayCell 15002"},
        {ItemType::CannonItem, 0, 2, "Gameplay 24000"},
    };
    TestLevel level("rrrrr/rrrrr/rrrrr");
    const SortingService& sorting = SortingService::Instance();
    for (const Case& c : cases) {
        ItemBase& item = *level.ItemAt(c.x, c.y);
        // Dresses up the cube as the wanted type, since the sorting goes by type and cell; the
        // real type is put back afterwards.
        const int cube = std::exchange(item.ItemType, c.itemType);
        EXPECT_EQ(Text(sorting.GetSorting(item)), c.sorting) << c.itemType;
        item.ItemType = cube;
    }
}

TEST(SortingService, PacksTheRowsOfLargeLevels) {
    // The same three rows but twice as wide: a cube in row 2 now gets 500 instead of 5000.
    TestLevel level("rrrrrrrrrr/rrrrrrrrrr/rrrrrrrrrr");
    const SortingService& sorting = SortingService::Instance();
    EXPECT_EQ(Text(sorting.GetSorting(*level.ItemAt(0, 2))), "Gameplay 500");
    EXPECT_EQ(Text(sorting.GetSortingForLargeLevelOrder({4, 1})), "Gameplay 406");
    EXPECT_EQ(Text(sorting.GetSortingForLargeLevelReversedOrder({4, 1})), "Gameplay 1600");
}

TEST(SortingService, PutsEachCollectedItemBelowTheOnesInFlight) {
    TestLevel level("r");
    class Flight final : public BaseCollectAnimation {
    public:
        using BaseCollectAnimation::BaseCollectAnimation;
    };
    auto& flights = level.Level().CollectAnimationList;
    std::string orders;
    for (int i = 0; i < 22; ++i) {
        // Orders fall in steps of 100 from 2000. The 21st flight gets 0, and the 22nd starts at
        // 2000 again instead of going below zero.
        const int order = SortingService::Instance().GetSortingForCollection().Order;
        flights.push_back(std::make_shared<Flight>(nullptr, order));
        if (i < 3 || i > 19) orders += std::to_string(order) + " ";
    }
    EXPECT_EQ(orders, "2000 1900 1800 0 2000 ");
    // Takes the made-up flights off the level's list before the level is destroyed.
    flights.clear();
}
