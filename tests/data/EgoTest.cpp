#include "app/ReadLog.h"
#include "app/time/TimeService.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "data/database/DatabaseService.h"
#include "data/inventory/InventoryService.h"
#include "level/extra_moves/EgoService.h"

namespace {

class ExtraMoves : public testing::Test {
protected:
    ExtraMoves() {
        for (const auto kind : {ServiceScopeEnum::GeneralDataScope, ServiceScopeEnum::UserDataScope})
            if (ServiceScope* const scope = ScopeManager::GetScope(kind); !scope->GetService<DatabaseService>())
                scope->RegisterService(std::make_shared<DatabaseService>(":memory:", "test"));
        if (!TimeService::Find())
            ScopeManager::ApplicationScope()->CreateSceneObject("Time")->AddComponent<TimeService>()->Initialize();
    }
    /// Returns the price paid, or -1.
    static int Buy() {
        const int before = InventoryService::Instance().Coins();
        StateService::Instance().InputLock.Increase();  // as the last move did
        return EgoService::Instance().TryBuyEgo() ? before - InventoryService::Instance().Coins() : -1;
    }
    TestLevel level{"rg/gr"};
};

}  // namespace

TEST_F(ExtraMoves, CostMoreWithEachPurchaseInAnAttempt) {
    InventoryService::Instance().SetCurrentLevel(31);
    InventoryService::Instance().SetCoins(14'399);
    const int moves = LevelMoveService::Instance().MovesLeft();
    for (const int price : {900, 1200, 2000, 2800, 3300, 3300, -1}) EXPECT_EQ(Buy(), price);
    EXPECT_EQ(EgoService::Instance().UsedEgoCount(), 6);
    EXPECT_EQ(EgoService::Instance().CurrentEgoData().PrelevelBoosters, (std::vector<int>{5, 3, 2}));
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), moves + 30);
    EXPECT_EQ(InventoryService::Instance().Coins(), 899);
    level.Retry();
    EXPECT_EQ(EgoService::Instance().CurrentEgoData().Price, 900);
}

TEST_F(ExtraMoves, AreFreeOnceForANewPlayer) {
    InventoryService::Instance().SetCurrentLevel(30);
    EXPECT_EQ(Buy(), 0);
    EXPECT_EQ(EgoService::Instance().UsedEgoCount(), 0);
    EXPECT_EQ(Buy(), 900);
    level.Retry();
    EXPECT_FALSE(EgoService::Instance().CanUseFreeEgo());
}

// A coin party offers its risk instead; see the party list's tests.
TEST_F(ExtraMoves, AreNotOfferedInParties) {
    for (const int type : {LevelType::Reflex, LevelType::Puzzle, LevelType::Rescue}) {
        LevelDataService::Instance().LevelType = type;
        const size_t lost = ReadLog("Level lost!").size();
        EgoService::Instance().ShowEgoDialog();
        level.Engine().StepSeconds(0.4f);
        EXPECT_EQ(ReadLog("Level lost!").size(), lost);
        level.Engine().StepSeconds(0.2f);
        EXPECT_EQ(ReadLog("Level lost!").size(), lost + 1);
    }
}
