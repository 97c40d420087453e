/*
 * Plays the short effects around items and checks that they end in the pose or pool they started
 * from. Most tests interrupt or repeat an effect halfway, because that is when an offset, a hidden
 * part or a pending recycle could leak into the next use. Pooled effects are compared by their
 * idle count, their pool flag and the identity of the next spawned object.
 */
#include "app/scopes/ServiceScope.h"
#include "board/TestLevel.h"
#include "engine/text/Text.h"
#include "items/ItemBase.h"
#include "items/collect/MarathonGamePlayCollectAnimation.h"
#include "items/effects/ColoredParticleController.h"
#include "items/effects/ShakeAnimation.h"

static ParticleController* SpawnCubeBurst() {
    return PoolingExtensions::Spawn(LoadTemplate<ParticleController>("ItemParticles/CubeExplodeParticle"));
}

/// A repeated wobble starts from the rest pose, and both leave no trace.
TEST(ItemEffects, StartEachWrongTapWobbleFromRest) {
    TestLevel level("r");
    ItemBase* const cube = level.ItemAt(0, 0);
    const SceneObject* const body = cube->RelativeContainer();
    cube->PlayWrongMoveAnimation();
    level.Step(3);
    EXPECT_GT(body->LocalRotation(), 1);
    EXPECT_LT(body->LocalScale().x, 0.97f);
    // The second wobble starts three frames into the first. The pose is read before another frame
    // passes, so the restart itself has to reset it; otherwise the tilt would be taken as the new
    // rest pose.
    cube->PlayWrongMoveAnimation();
    EXPECT_EQ(body->LocalRotation(), 0);
    EXPECT_EQ(body->LocalScale(), Vec2(1, 1));
    level.Engine().StepSeconds(0.3f);
    EXPECT_EQ(body->LocalRotation(), 0);
    EXPECT_EQ(body->LocalScale(), Vec2(1, 1));
}

TEST(ItemEffects, SquashWhatLands) {
    TestLevel level("r/./.");
    // A falling cube may be registered at the top or already at the cell it will reach, so both
    // are tried once and the pointer is kept while it moves.
    ItemBase* const cube = level.ItemAt(0, 2) ? level.ItemAt(0, 2) : level.ItemAt(0, 0);
    float flattest = 1;
    for (int frame = 0; frame < 90; ++frame) {
        level.Step();
        flattest = std::min(flattest, cube->RelativeContainer()->LocalScale().y);
    }
    EXPECT_LT(flattest, 1);
    // The squash must be visible but stay under five percent of the height.
    EXPECT_GT(flattest, 0.95f);
    EXPECT_EQ(cube->RelativeContainer()->LocalScale(), Vec2(1, 1));
    EXPECT_EQ(cube->RelativeContainer()->LocalPosition(), Vec3());
}

/// A delayed recycle must not interrupt a later use of the pooled effect.
TEST(ItemEffects, GoBackToTheirPoolOnce) {
    TestLevel level("r");
    ParticleController* const effect = SpawnCubeBurst();
    const int idle = effect->PoolingManager->IdleCount(*effect->Source);
    effect->Play();
    effect->WaitAndRecycle(0.1f);
    level.Step(3);
    EXPECT_GT(effect->System()->ParticleCount(), 0);
    // Recycled by hand after 0.05 seconds, while the recycle requested for 0.1 seconds is still
    // pending. The next spawn hands out the same object, and the following 0.2 seconds pass the
    // old deadline, which must no longer apply to it.
    PoolingExtensions::Recycle(*effect);
    EXPECT_EQ(effect->System()->ParticleCount(), 0);
    EXPECT_EQ(SpawnCubeBurst(), effect);
    level.Engine().StepSeconds(0.2f);
    EXPECT_FALSE(effect->IsInPool);
    effect->Play();
    level.Engine().StepSeconds(2);  // ends by itself
    EXPECT_TRUE(effect->IsInPool);
    // The idle count was taken with the effect in use, so one return makes it one higher; a second
    // return would show here.
    EXPECT_EQ(effect->PoolingManager->IdleCount(*effect->Source), idle + 1);
}

TEST(ItemEffects, LeaveOutTheirSmokeOnlyOnce) {
    TestLevel level("r");
    auto* const effect = static_cast<CubeItemParticleController*>(SpawnCubeBurst());
    effect->DisableSmokeSubParticle();
    EXPECT_FALSE(effect->Object()->Find("Smoke")->IsActive());
    PoolingExtensions::Recycle(*effect);
    // Hiding the smoke holds for one use: after the recycle, a spawned burst must have it active
    // again.
    EXPECT_TRUE(SpawnCubeBurst()->Object()->Find("Smoke")->IsActive());
}

TEST(ItemEffects, ShakeAroundOnePlace) {
    TestEngine engine;
    SceneObject* const panel = CreateObject("Panel");
    panel->SetLocalPosition(Vec2(1, 2));
    auto* const shake = panel->AddComponent<ShakeAnimation>();
    shake->Shake(0.3f, 0.15f, 0.15f, ShakeAnimation::Direction::X);
    engine.Step(5);
    EXPECT_NE(panel->LocalPosition().x, 1);
    EXPECT_EQ(panel->LocalPosition().y, 2);
    // The panel is off its place at this moment. The offset must not become the new centre, or the
    // panel would come to rest beside (1, 2).
    shake->Shake();  // again, in the middle
    engine.StepSeconds(0.5f);
    EXPECT_FALSE(shake->IsShaking());
    EXPECT_EQ(panel->LocalPosition().XY(), Vec2(1, 2));
    panel->SetActive(false);
    // On an inactive object a shake must not even begin.
    shake->Shake();
    EXPECT_FALSE(shake->IsShaking());
}

TEST(ItemEffects, CountForTheMarathonAndGoBackToTheirPool) {
    TestLevel level("r");
    auto* const label = PoolingExtensions::Spawn(
        LoadTemplate<MarathonGamePlayCollectAnimation>("UI/Marathon/MarathonGamePlayCollectAnimation"));
    ASSERT_TRUE(label);
    label->Initialize(Vec3(1, 2, 0), 10, 3);
    EXPECT_EQ(label->Amount->GetText(), "+3");
    level.Engine().StepSeconds(0.5f);
    EXPECT_GT(label->Object()->Position().y, 2.5f);
    EXPECT_EQ(label->Amount->GetColor().a, 1);
    // The label is still out after 0.8 seconds and back after 0.9, so its life ends between the
    // two.
    level.Engine().StepSeconds(0.3f);
    EXPECT_FALSE(label->IsInPool);
    level.Engine().StepSeconds(0.1f);
    EXPECT_TRUE(label->IsInPool);
}
