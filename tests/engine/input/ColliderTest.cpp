/*
 * Asks which colliders lie under a point and checks that the answer follows the scene: parents'
 * position, scale and rotation, active and enabled flags, destruction and touch layers. Queries
 * see changes at once, so most checks run without stepping the engine. Each test creates its
 * engine first, because the scene objects live in it.
 */
#include "engine/test/TestEngine.h"

namespace {

bool IsHit(Vec2 point, uint32_t mask = ~0u) {
    Collider* found[4];
    return QueryPoint(point, mask, found) > 0;
}

}  // namespace

TEST(Collider, FollowsItsParents) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("Parent");
    SceneObject* const object = CreateObject("Object", parent);
    auto* const box = object->AddComponent<BoxCollider>();
    box->SetSize({4, 2});
    box->SetOffset({3, 0});  // from 1 to 5 and -1 to 1

    // An inside point at the origin means that no point can be hit; the flat case uses this.
    struct Case {
        const char* what;
        Vec2 position, scale;
        float rotation;
        Vec2 inside, outside;
    };
    // Turned by 90 degrees and moved to x = 10, the box spans 9 to 11 across and 1 to 5 upwards.
    // Stretched by 0.5 and 3, it spans 0.5 to 2.5 and -3 to 3.
    const Case cases[] = {
        {"plain", {}, {1, 1}, 0, {4.9f, 0.9f}, {0.9f, 0}},
        {"mirrored", {}, {-1, 1}, 0, {-4.9f, 0.9f}, {4.9f, 0.9f}},
        {"turned", {10, 0}, {1, 1}, 90, {10, 4.9f}, {14.9f, 0}},
        {"stretched", {}, {0.5f, 3}, 0, {2.4f, 2.9f}, {2.6f, 0}},
        {"flat", {}, {0, 1}, 0, {}, {0, 0}},
    };
    for (auto& [what, position, scale, rotation, inside, outside] : cases) {
        SCOPED_TRACE(what);
        parent->SetLocalPosition(position);
        parent->SetLocalScale(scale);
        parent->SetLocalRotation(rotation);
        EXPECT_EQ(IsHit(inside), inside != Vec2());  // at once, without a frame between
        EXPECT_FALSE(IsHit(outside));
        // With a width of zero the bounds shrink to a line that still contains the origin,
        // although the collider itself can't be hit there.
        EXPECT_EQ(box->Bounds().Contains(inside), inside != Vec2() || scale.x == 0);
    }

    // Position and rotation are still zero from the last case. The circle's centre moves from -5
    // to 10, and its radius becomes 2 across but stays 1 upwards. So {11.5, 0.9} lies within the
    // bounds but outside the ellipse: 0.75² + 0.9² is about 1.37, more than 1.
    parent->SetLocalScale({-2, 1});
    auto* const circle = CreateObject("Circle", parent)->AddComponent<CircleCollider>();
    circle->SetOffset({-5, 0});
    circle->SetRadius(1);
    EXPECT_TRUE(IsHit({11.9f, 0}) && !IsHit({10, 1.1f}) && !IsHit({11.5f, 0.9f}));
    EXPECT_EQ(circle->Bounds(), (Rect{{8, -1}, {12, 1}}));
}

TEST(Collider, IsHitOnlyWhenAliveActiveAndOnAQueriedLayer) {
    TestEngine engine;
    SceneObject* const parent = CreateObject("Parent");
    std::vector<SceneObject*> objects;
    for (int i = 0; i < 5; ++i) {
        objects.push_back(CreateObject("Object", parent));
        objects.back()->AddComponent<BoxCollider>();
        // Objects 0 to 2 go on one layer, 3 and 4 on the other.
        objects.back()->SetTouchLayer(TouchLayers::IdOf(i < 3 ? "Interactable All" : "Interactable Base"));
    }
    const uint32_t all = TouchLayers::MaskOf("Interactable All"), base = TouchLayers::MaskOf("Interactable Base");
    const auto hits = [](uint32_t mask) {
        Collider* found[24];
        return QueryPoint({0.2f, 0.2f}, mask, found);
    };
    EXPECT_EQ(hits(all), 3);
    EXPECT_EQ(hits(all | base), 5);
    EXPECT_EQ(hits(TouchLayers::MaskOf("Interactable Scroll")), 0);

    objects[0]->SetActive(false);
    objects[1]->GetComponent<BoxCollider>()->SetEnabled(false);
    // Objects 2 and 4 remain. The destroyed one must vanish from queries at once, not just after
    // the next step.
    Destroy(objects[3]);
    EXPECT_EQ(hits(all | base), 2);
    engine.Step();
    EXPECT_EQ(hits(all | base), 2);
    objects[0]->SetActive(true);
    // Object 0 is back, while the collider of object 1 stays disabled.
    EXPECT_EQ(hits(all | base), 3);
    parent->SetActive(false);
    EXPECT_EQ(hits(all | base), 0);

    parent->SetActive(true);
    Collider* two[2];
    // Three colliders match, but the result counts the entries written, so a caller can loop up to
    // it.
    EXPECT_EQ(QueryPoint({}, all | base, two), 2);  // no more than there is room for
}
