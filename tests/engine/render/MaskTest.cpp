/*
 * Draws sprites under masks and reads colours at chosen points to see which parts remain. A
 * sprite's MaskInteraction decides whether it shows inside or outside the masks that apply to it,
 * and a mask's range of layers and orders decides which sprites it applies to. The tests go from
 * one mask to several, to hundreds, and to sorting groups.
 */
#include "engine/render/Stage.h"

// A white bar from -4 to 4, a mask over its left half.
TEST(Masks, ActOnWhatLiesInTheirRange) {
    struct Range {
        // Two ends, each a layer and an order within it; a sprite exactly at either end is in
        // range.
        int backLayer, back, frontLayer, front;
    };
    struct Case {
        const char* rule;
        MaskInteraction interaction;
        std::optional<Range> range;
        const char* left;
        const char* right;
    };
    // The bar sits at layer 1, order 10. Range{0, 900, 2, -900} holds it because layer 1 lies
    // between 0 and 2, whatever the orders; Range{1, 11, 1, 20} misses it by one.
    const Case cases[] = {
        {"without a range: all inside", MaskInteraction::Inside, {}, "white", "black"},
        {"and all outside", MaskInteraction::Outside, {}, "black", "white"},
        {"who does not interact is whole", MaskInteraction::None, {}, "white", "white"},
        {"the back end is included", MaskInteraction::Inside, Range{1, 10, 1, 20}, "white", "black"},
        {"the front end is included", MaskInteraction::Inside, Range{1, 0, 1, 10}, "white", "black"},
        {"layers come before orders", MaskInteraction::Inside, Range{0, 900, 2, -900}, "white", "black"},
        {"out of range, inside shows nothing", MaskInteraction::Inside, Range{1, 11, 1, 20}, "black", "black"},
        {"out of range, outside shows all", MaskInteraction::Outside, Range{1, 0, 1, 9}, "white", "white"},
    };
    Stage stage;
    SpriteRenderer* const bar = stage.Add("Square", {}, {8, 1});
    bar->SetLayerId(1);
    bar->SetOrder(10);
    SpriteMask* const mask = stage.AddMask({-2, 0}, {4, 2});
    for (const auto& [rule, interaction, range, left, right] : cases) {
        SCOPED_TRACE(rule);
        bar->SetMaskInteraction(interaction);
        // One mask serves all the cases, so its range is set or cleared each time and not carried
        // over.
        if (range)
            mask->SetRange(range->backLayer, range->back, range->frontLayer, range->front);
        else
            mask->ClearRange();
        stage.Shoot();
        EXPECT_EQ(stage.At({-2, 0}), left);
        EXPECT_EQ(stage.At({2, 0}), right);
    }
}

TEST(Masks, UniteAndCutByAlpha) {
    Stage stage;
    stage.Add("Square", {}, {12, 1})->SetMaskInteraction(MaskInteraction::Inside);
    stage.AddMask({-4, 0}, {2, 2});
    SpriteMask* const trimmed = stage.AddMask({0, 0}, {4, 2});  // its left half is empty
    trimmed->SetSprite(Load<Sprite>("Sprites/Trimmed"));
    stage.AddMask({4, 0}, {2, 2})->SetCutoff(1);  // nothing is above that
    stage.Shoot();
    // The masks cover -5 to -3, -2 to 2 and 3 to 5; the second is solid from 0 on, and the cutoff
    // empties the third.
    const std::pair<float, const char*> expected[] = {{-4, "white"}, {-1, "black"}, {1, "white"}, {4, "black"}};
    for (const auto& [x, color] : expected) EXPECT_EQ(stage.At({x, 0}), color) << x;
}

// One mask for each of 300 sprites: more than the stencil has values.
TEST(Masks, MayBeMoreThanTheStencilHasValues) {
    Stage stage;
    for (int i = 0; i < 300; ++i) {
        // 20 columns 0.7 apart and 15 rows 1 apart, starting at (-7, -7). Sprite 45 lands in
        // column 5 and row 2, at (-3.5, -5).
        const Vec2 place(float(i % 20) * 0.7f - 7, float(i / 20) - 7);
        // Far larger than its cell, so a sprite that escaped its mask would paint over its
        // neighbours, whose colours alternate along the row.
        SpriteRenderer* const sprite = stage.Add("Square", place, {16, 16}, i % 2 ? Color(1, 0, 0) : Color(0, 1, 0));
        sprite->SetOrder(i);
        sprite->SetMaskInteraction(MaskInteraction::Inside);
        // A range from order i to order i ties the mask to that one sprite.
        stage.AddMask(place, {0.7f, 1})->SetRange(0, i, 0, i);
    }
    stage.Shoot();
    for (int i = 0; i < 300; ++i)
        ASSERT_EQ(stage.At({float(i % 20) * 0.7f - 7, float(i / 20) - 7}), i % 2 ? "red" : "green") << i;
}

// For a mask outside a sorting group, the content has the group's order; for a mask inside, its own.
TEST(Masks, SeeSortingGroupsAsUnits) {
    Stage stage;
    SceneObject* const group = CreateObject("Group");
    group->AddComponent<SortingGroup>()->SetOrder(50);
    SpriteRenderer* const bar = stage.Add("Square", {}, {8, 1});
    bar->Object()->SetParent(group);
    bar->SetOrder(3);
    bar->SetMaskInteraction(MaskInteraction::Inside);
    stage.AddMask({-3, 0}, {1, 1})->SetRange(0, 50, 0, 50);
    stage.AddMask({-1, 0}, {1, 1})->SetRange(0, 3, 0, 3);
    SpriteMask* const inside = stage.AddMask({1, 0}, {1, 1});
    inside->Object()->SetParent(group);
    inside->SetRange(0, 3, 0, 3);
    stage.Shoot();
    // The mask at -3 matches the group's order 50, the one at -1 asks for 3 from outside and
    // misses, and the one at 1 asks for 3 from inside and hits. No mask covers 3.
    const std::pair<float, const char*> expected[] = {{-3, "white"}, {-1, "black"}, {1, "white"}, {3, "black"}};
    for (const auto& [x, color] : expected) EXPECT_EQ(stage.At({x, 0}), color) << x;
}
