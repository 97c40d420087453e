#include "app/resources/ResourcesService.h"

#include "app/ReadLog.h"
#include "board/goals/GoalType.h"
#include "data/inventory/InventoryType.h"
#include "engine/test/TestEngine.h"

TEST(ResourcesService, FindsAssetsByWhatTheyAreFor) {
    TestEngine engine;
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    ResourcesService& resources = ResourcesService::Instance();
    EXPECT_EQ(resources.GetGoalSprite(GoalType::BlueCubeGoal)->Name(), "CubeBlue");
    EXPECT_EQ(resources.GetShopBoosterSprite(InventoryType::Hammer)->Name(), "HammerShop");
    EXPECT_EQ(resources.GetSplashSprite()->Name(), "SplashScreen");
    EXPECT_EQ(resources.GetSquareSprite()->Name(), "square");
    EXPECT_FLOAT_EQ(resources.AnimationCurves->CubeCollectAnimationCurve.Evaluate(1), 1);

    EXPECT_FALSE(resources.GetGoalSprite(0));
    EXPECT_EQ(ReadLog("does not exist"),
              std::vector<std::string>{
                  "Warning | Service: Sprite with key 0 does not exist in GoalSpriteDictionary sprite dictionary!"});

    EXPECT_EQ(resources.LoadItemType("CubeItem"), resources.LoadItemType("CubeItem"));
    EXPECT_TRUE(resources.LoadItemType("CubeItem")->ItemTemplate);
    EXPECT_FALSE(resources.LoadItemType("NoSuchItem"));
}
