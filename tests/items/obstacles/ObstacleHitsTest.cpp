/*
 * Checks how every kind of obstacle in one table reacts to being hit, shown on its own and put
 * back into its pool. `Kinds` holds the boards and expected results, and `Attacks` holds the ways
 * to set an obstacle off. The parameterised tests run once for each row of `Kinds`, while the
 * plain tests loop over the table themselves. Boards are put together as text with the obstacle's
 * anchor in column 2 of the bottom row, which is why boosters, lookups and direct hits all aim at
 * cell (2, 0).
 */
#include "app/pool/Pooling.h"
#include "board/Level.h"
#include "board/TestLevel.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Format.h"
#include "items/CeilItem.h"
#include "items/FloorItem.h"
#include "items/Looks.h"
#include "play_levels/BoardAudit.h"
#include "protocol/level/LevelData.pb.h"

namespace {

/// An obstacle whose anchor is the first cell of `lower`. `upper` is the row above; both have three cells.
struct Kind {
    // Cells are separated by spaces because one cell may need several characters, as in `gWb9`.
    // Both strings must keep three cells, since they are pasted to the right of two others to make
    // rows of five.
    const char *lower, *upper;
    // Must be the type that `lower` puts on the board: `FindItem` searches for it, and a mismatch
    // would read as an obstacle that is gone.
    int itemType;
    /// The layers left after a red match, a rocket, a bomb (two blasts), a red magnet, a plane (three missiles), a
    /// glove, a hammer, a wrecking ball and a shuffle. A dot means that the obstacle is gone.
    const char* outcomes;
};

// Rows for `upper`. A dash is a cell covered by an obstacle anchored elsewhere, so `Large`
// together with a dash in `lower` makes two by two cells, and `Tall` makes one by two.
constexpr const char *None = ". . .", *Large = "- - .", *Tall = "- . .";
// clang-format off
constexpr Kind Kinds[] = {
    // match rocket bomb magnet plane glove hammer ball shuffle
    {"a . .",     None,    ItemType::BalloonItem,      ". . . . . . . . 1"},
    {"c3 . .",    None,    ItemType::CrateItem,        "2 2 1 2 . . 2 2 3"},
    {"gU2 . .",   None,    ItemType::BubbleItem,       "2 1 1 2 . . 1 1 2"},
    {"d . .",     None,    ItemType::BirdItem,         "1 1 1 1 1 1 1 1 1"},
    {"e . .",     None,    ItemType::PopcornItem,      "8 8 7 8 6 8 8 8 9"},
    {"l . .",     None,    ItemType::LanternItem,      "1 1 . 1 . . 1 1 2"},
    {"gk2 . .",   None,    ItemType::CageItem,         "1 1 . 1 . . 1 1 2"},
    {"t9 - .",    Large,   ItemType::CanTossItem,      "8 7 5 8 . . 8 6 9"},
    {"Ab . .",    None,    ItemType::ColorBalloonItem, "1 . . 1 . . . . 1"},
    {"G . .",     None,    ItemType::GnomeItem,        "1 . . 1 . . . . 1"},
    {"Cr3 . .",   None,    ItemType::ColorCrateItem,   "2 2 1 2 . . 2 2 3"},
    {"q . .",     None,    ItemType::PomegranateItem,  "2 2 1 2 . . 2 2 3"},
    {"i . .",     None,    ItemType::IceItem,          ". . . . . . . . 1"},
    {"Errby - .", Large,   ItemType::PopsicleItem,     "3 3 2 3 1 . 3 3 4"},
    {"Egby - .",  Large,   ItemType::PopsicleItem,     "3 2 1 3 . . 2 2 3"},
    {"f . .",     None,    ItemType::FlowerItem,       "1 1 . 1 . . 1 1 2"},
    {"gv . .",    None,    ItemType::IvyItem,          ". . . . . . . . 1"},
    {"N - .",     Large,   ItemType::GiantGnomeItem,   "4 3 2 4 1 . 3 3 4"},
    {"L>3 - -",   None,    ItemType::LogItem,          "1 1 . 1 . 1 1 1 2"},
    {"j . .",     None,    ItemType::JarItem,          "1 1 . 1 . . 1 1 2"},
    {"S . .",     None,    ItemType::StoneItem,        "4 4 3 4 2 . 4 4 5"},
    {"n . .",     None,    ItemType::CannonItem,       "1 1 1 1 1 1 1 1 1"},
    {"u . .",     None,    ItemType::PiggyItem,        "2 1 . 2 . . 1 1 2"},
    {"w w .",     ". w .", ItemType::BillboardItem,    "1 1 1 1 . 1 1 1 2"},
    {"s . .",     None,    ItemType::SoapItem,         ". . . . . . . . 1"},
    {"D - .",     Large,   ItemType::BirdHouseItem,    "4 4 3 4 2 . 4 4 5"},
    {"gWb9 . .",  None,    ItemType::WallItem,         "9 9 9 9 9 9 9 9 9"},
    {"O . .",     None,    ItemType::OysterItem,       "3 3 2 3 1 . 3 3 4"},
    {"h . .",     None,    ItemType::IvyBasketItem,    ". . . . . . . . 1"},
    {"m . .",     None,    ItemType::MailboxItem,      "1 1 1 1 1 . . . 1"},
    {"gx . .",    None,    ItemType::ChainItem,        "1 . . 1 . . . . 1"},
    {"Vb>9 - .",  None,    ItemType::GloveItem,        "9 9 9 9 9 9 9 9 9"},
    {"K . .",     Tall,    ItemType::GiantKeyItem,     "1 1 1 1 1 1 1 1 1"},
    {"T . .",     Tall,    ItemType::TotemItem,        "1 1 1 1 1 1 1 1 1"},
};
// clang-format on

void UseBooster(TestLevel& level, InventoryType type) {
    // Adds one booster to the stock before selecting it, so it can be called repeatedly on one
    // level. The selection has to come before the tap, because the tap then uses the booster on
    // the obstacle's anchor instead of playing the cell.
    BoosterService::Instance().InitializeBoosters();
    InventoryService::Instance().AddItemAmount(type, 1);
    BoosterService::Instance().SelectBooster(type);
    level.Tap(2, 0);
}

/// What stands in the two columns to the left of the obstacle, and how it is set off.
struct Attack {
    // Two cells each. `top` is completed with three empty cells, `upper` and `lower` with the rows
    // of the `Kind`.
    const char *top, *upper, *lower;
    // A plain function pointer keeps the table constexpr, so the lambdas below cannot capture
    // anything.
    void (*play)(TestLevel&);
    bool isBooster = false;  // needs a board without any lock
};
// The order must match the words in `Kind::outcomes`, as results are joined in this order. For the
// crate `c3`, the third entry is a bomb whose two blasts leave 1 of 3 layers, and the fifth is a
// plane whose three missiles leave a dot.
constexpr Attack Attacks[] = {
    {". .", ". .", "r r", [](TestLevel& level) { level.Tap(0, 0); }},
    {". .", ". .", ". H", [](TestLevel& level) { level.Tap(1, 0); }},
    {". .", ". .", ". B", [](TestLevel& level) { level.Tap(1, 0); }},
    {". .", ". .", "M r", [](TestLevel& level) { level.Tap(0, 0); }},
    {". .", ". .", "P .", [](TestLevel& level) { level.Tap(0, 0); }},
    {"r .", "r .", "Vr>2 -", [](TestLevel& level) { level.Tap(0, 1); }},
    {"y y", "c3 c3", ". .", [](TestLevel& level) { UseBooster(level, InventoryType::Hammer); }, true},
    {"y y", "c3 c3", ". .", [](TestLevel& level) { UseBooster(level, InventoryType::AnvilAndGlove); }, true},
    {"y .", "p .", "y .", [](TestLevel& level) { level.Level().GameManager->TryShuffle(true); }},
};

// Finds the goal that a level needs for this kind, from a record that carries nothing but the item
// type.
int GoalOf(int itemType) {
    Data::Level::ItemData record;
    // A cannon is looked up as a balloon.
    record.set_itemtype(itemType == ItemType::CannonItem ? ItemType::BalloonItem : itemType);
    // For a cage the record is ignored and the goal is green cubes.
    return itemType == ItemType::CageItem ? int(GoalType::GreenCubeGoal) : GoalTypeExtensions::ToGoalType(record);
}

// An obstacle may lie above, below or in place of the cell's ordinary item, so all three places
// are searched and empty ones skipped. Comparing the type keeps a cube in the same cell from
// passing for the obstacle. Null means that the obstacle is gone.
ItemBase* FindItem(const Cell& cell, int itemType) {
    for (ItemBase* const item :
         std::initializer_list<ItemBase*>{cell.CeilItem(), cell.FloorItem(), cell.LogicalItemWithoutCeilItem()})
        if (item && item->ItemType == itemType) return item;
    return nullptr;
}

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of
// `Kind`. Without it, a failing parameter would be printed as raw bytes.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.lower; }

class ObstacleHits : public testing::TestWithParam<Kind> {};

// Each attack gets a new level, so damage does not add up from one to the next. The results are
// compared as one string, and a failure therefore shows the whole row of the table.
TEST_P(ObstacleHits, TakeTheRightNumberOfLayers) {
    const Kind& kind = GetParam();
    std::string outcomes;
    for (const Attack& attack : Attacks) {
        // The rocket against the crate, for example, gives `. . . . ./. . . . ./. H c3 . .`, with
        // the rocket in column 1 right beside the anchor.
        const std::string picture =
            Format("{0} . . ./{1} {2}/{3} {4}", attack.top, attack.upper, kind.upper, attack.lower, kind.lower);
        SCOPED_TRACE(picture);
        // Only the booster attacks switch shuffles on. The last attack leaves them off and calls
        // `TryShuffle` itself.
        TestLevel level(picture, {.goals = {{GoalOf(kind.itemType), 9}, {GoalType::OrangeCubeGoal, 1}},
                                  .shuffles = attack.isBooster});
        attack.play(level);
        // Second blasts and later missiles land long after `play` returns, so the layers can be
        // read only now.
        level.RunUntilSettled();
        const ItemBase* const item = FindItem(level.At(2, 0), kind.itemType);
        outcomes += (outcomes.empty() ? "" : " ") + (item ? std::to_string(item->LayerCount()) : ".");
    }
    EXPECT_EQ(outcomes, kind.outcomes) << kind.lower;
}

/// A hammer is spent only if it changes something, also where earlier ones have hit already.
TEST_P(ObstacleHits, CostNoHammerInVain) {
    const Kind& kind = GetParam();
    TestLevel level(Format("y y . . ./c3 c3 {0}/. . {1}", kind.upper, kind.lower),
                    {.goals = {{GoalOf(kind.itemType), 9}, {GoalType::OrangeCubeGoal, 1}}, .shuffles = true});
    // Stops early once the obstacle is gone: a balloon gets one hammer, a crate with three layers
    // gets all three.
    for (int hammer = 1; hammer <= 3 && FindItem(level.At(2, 0), kind.itemType); ++hammer) {
        const uint64_t before = level.Checksum();
        UseBooster(level, InventoryType::Hammer);
        // A booster that is still selected after the tap was not used up. This has to be read
        // before the deselection below, which would make every hammer look spent.
        const bool isSpent = !BoosterService::Instance().IsBoosterSelected();
        level.RunUntilSettled();
        // Fails both ways: for a hammer spent without effect and for a change that cost nothing.
        EXPECT_EQ(isSpent, level.Checksum() != before) << "hammer " << hammer;
        // Keeps an unspent hammer from staying selected into the next round.
        BoosterService::Instance().DeselectBooster();
    }
}

// ---- the same kinds outside a game ----

TEST(Obstacles, ShowThemselvesForTheirIntroduction) {
    TestLevel level("rr");
    for (const Kind& kind : Kinds) {
        SCOPED_TRACE(kind.lower);
        Data::Level::ItemData record;
        record.set_itemtype(kind.itemType);
        SceneObject* const copy = ItemBuilder::Instance().CreateDummyItemForTutorial(record);
        level.Step(2);
        EXPECT_NE(Looks(*copy), "");
        for (const SpriteRenderer* const renderer : copy->GetComponentsBelow<SpriteRenderer>(Inactive::Skip)) {
            const Sortable* sortable = renderer;  // inside a group only the group's layer counts
            // Climbs to the root, and each group found replaces the one before, so the outermost
            // group decides.
            for (const SceneObject* object = renderer->Object(); object; object = object->Parent())
                if (const auto* const group = object->GetComponent<SortingGroup>()) sortable = group;
            EXPECT_EQ(sortable->LayerId(), SortingLayerUtils::TutorialLayerId) << renderer->Object()->Name();
        }
        Destroy(copy);
    }
    level.Tap(0, 0);  // no copy has joined the game
    level.RunUntilSettled();
    EXPECT_EQ(level.Picture(), "..");
    // The whole log has to be empty, not just free of errors.
    EXPECT_EQ(level.Engine().Log(), std::vector<std::string>());
}

/// An atlas page is loaded when one of its sprites is drawn, so kinds that share a page would load each other's
/// pictures.
TEST(Obstacles, KeepTheirPicturesOnPagesOfTheirOwn) {
    TestLevel level("r");
    // Maps each page to the first item type seen on it, starting with the page of the red cube.
    std::map<int, int> owners{{level.ItemAt(0, 0)->SpriteRenderers().front()->GetSprite()->Page(), ItemType::CubeItem}};
    for (const Kind& kind : Kinds) {
        Data::Level::ItemData record;
        record.set_itemtype(kind.itemType);
        const SceneObject* const copy = ItemBuilder::Instance().CreateDummyItemForTutorial(record);
        for (const SpriteRenderer* const renderer : copy->GetComponentsBelow<SpriteRenderer>(Inactive::Skip)) {
            // A renderer that is off or has no sprite draws nothing, so it says nothing about the
            // page.
            if (!renderer->IsEnabled() || !renderer->GetSprite()) continue;
            // `emplace` keeps an existing entry and returns it, so this compares with the page's
            // first owner. The second popsicle row finds its own type there and passes.
            EXPECT_EQ(owners.emplace(renderer->GetSprite()->Page(), kind.itemType).first->second, kind.itemType)
                << kind.lower;
            break;  // later pictures may be borrowed: digits, or the birds of a house
        }
    }
}

/// Items go back to their pools in the middle of falls, hits and flights. The next attempt must not show any of that.
TEST_P(ObstacleHits, LeaveNoTraceOnTheNextAttempt) {
    const Kind& kind = GetParam();
    const std::string picture = Format("b y b y g/r a {0}/r H {1}", kind.upper, kind.lower);
    TestLevel level(picture, {.goals = {{GoalOf(kind.itemType), 9}, {GoalType::OrangeCubeGoal, 1}}});
    // Describes all three layers of the board, then the state and looks of each ordinary item, so
    // that a leftover shows up even where the picture is the same.
    const auto describe = [&] {
        std::string board = level.Picture() + level.Picture(ItemLayer::Ceil) + level.Picture(ItemLayer::Floor);
        for (const Cell* const cell : level.Grid().ExistingCells) {
            const ItemBase* const item = cell->LogicalItemWithoutCeilItem();
            if (!item) continue;
            board += Format("\n{0} {1} {2} {3}\n", item->LayerCount(), item->Reserved(), item->WillBeRemoved(),
                            item->CanFall());
            if (item->ItemType != ItemType::StoneItem) board += Looks(*item->Object());  // whose cracks are random
        }
        return board;
    };
    // Taken before the first tap, and the standard for all four attempts.
    const std::string fresh = describe();
    for (const int frames : {1, 4, 12, 30}) {
        level.Tap(0, 0);
        // Longer attempts get more hits: 1, 1, 3 and 6 waves for 1, 4, 12 and 30 frames. No frame
        // passes between the waves.
        for (int wave = 0; wave < 1 + frames / 6; ++wave)
            level.At(2, 0).TryExecuteLogicalItem(ExecuteBy(ExecuteType::Rocket, ExecuteClass::Booster));
        level.Step(frames);
        // Comes without settling first, since the items must be returned while they are still
        // moving.
        level.Retry();
        EXPECT_EQ(describe(), fresh) << "after " << frames << " frames";
    }
    level.RunUntilSettled();
    EXPECT_EQ(BoardAudit::FindLeftEffects(level.Grid()), "");
    EXPECT_EQ(level.Engine().Log(), std::vector<std::string>());
}

// GoogleTest needs unique names, and the item name alone would clash for the two popsicle rows, so
// the row's index is added.
INSTANTIATE_TEST_SUITE_P(Kinds, ObstacleHits, testing::ValuesIn(Kinds), [](const auto& row) {
    return ItemTypeExtensions::ToItemName(row.param.itemType) + std::to_string(row.index);
});

}  // namespace
