#include "analytics/SentEvents.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LabyrinthLevelDialogs.h"
#include "level/parties/labyrinth/LevelLabyrinthPartyService.h"
#include "level/parties/labyrinth/TopPanelControllerLabyrinthParty.h"
#include "level/parties/labyrinth/pieces/LabyrinthMoleAnimationController.h"
#include "level/parties/labyrinth/pieces/LabyrinthRewardContainer.h"
#include "level/parties/labyrinth/tunnel/TunnelArt.h"
#include "level/ui/top/CoinDisplay.h"
#include "parties/PartyGame.h"
#include "parties/PartyRuns.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "parties/tables/PartyDaos.h"

using namespace PartyRuns;

namespace {

class LabyrinthLevel : public PartyGame {
protected:
    static LabyrinthParty& Labyrinth() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }
    static GamePlayLabyrinthPartyService& Play() { return GamePlayLabyrinthPartyService::Instance(); }
    static TopPanelControllerLabyrinthParty& Panel() { return TopPanelControllerLabyrinthParty::Current(); }
    static int Coins() { return InventoryService::Instance().GetItemAmount(InventoryType::Coin); }

    void OpenFirstLabyrinth() {
        OpenPartyLevel(PartyType::Labyrinth, 1);
        WaitForStage(*engine, 0);
    }
    /// Digs the five groups that the tutorial of the first step lights.
    void DigFirstStep() {
        for (const int row : {8, 6, 4, 3, 0}) TapCell(*engine, {5, row});
    }
};

/// One member of each row of a level-end record's "tunnel_stages".
std::string Stages(const Json& report, const char* key) {
    Json column = Json::List();
    for (const Json& stage : report["tunnel_stages"].Items()) column.Add(stage[key]);
    return column.Dump();
}

}  // namespace

TEST(TunnelPlan, ExitsLeadToTheChamberAndEntrancesToTheMiddleShaft) {
    using Points = std::vector<GridPoint>;
    const auto roads = [](const std::function<void(TunnelPlan&)>& draw) {
        TunnelPlan plan(9, 8);
        draw(plan);
        return plan.Roads;
    };
    EXPECT_EQ(roads([](auto& plan) { plan.DrawRewardPrefabEnterFromCoordinate({0, 0}); }),
              (Points{{0, -1}, {0, -2}, {1, -2}, {2, -2}, {3, -2}}));
    EXPECT_EQ(roads([](auto& plan) { plan.DrawRewardPrefabEnterFromCoordinate({4, 1}); }),
              (Points{{4, 0}, {4, -1}, {4, -2}}));
    EXPECT_EQ(roads([](auto& plan) { plan.RewardContainer(); }),
              (Points{{3, -2}, {4, -2}, {5, -2}, {3, -3}, {4, -3}, {5, -3}}));
    EXPECT_EQ(roads([](auto& plan) { plan.DrawDirectEnterances(6, 6.5f); }),
              (Points{{4, 11}, {4, 10}, {4, 9}, {5, 9}, {6, 9}, {6, 8}}));
    EXPECT_EQ(roads([](auto& plan) { plan.DrawDirectPrefabExit(-7, 9); }), (Points{{4, -4}, {4, -5}}));
}

TEST_F(LabyrinthLevel, ATileFollowsItsNeighboursAndDecidesItsBeamOnce) {
    OpenHome(PlayerLevel);
    const TunnelArt art;
    LabyrinthSoil tile(art, nullptr, LabyrinthSoil::TileType::Inner, {2, 2}, {}, {});
    // Neighbours clockwise from up: open, closed or outside. Returns the names of what is drawn, without the back wall.
    const auto draw = [&](std::string_view states, bool isOpen) {
        LabyrinthSoil::Neighbors neighbors;
        for (size_t i = 0; i < 8; ++i)
            neighbors.states[i] = LabyrinthSoil::State(std::string_view(".x-").find(states[i]));
        tile.Update(neighbors, isOpen, false);
        std::string drawn;
        for (const SpriteRenderer* const renderer :
             tile.BorderTile->GetComponentsBelow<SpriteRenderer>(Inactive::Skip)) {
            const std::string path(renderer->GetSprite()->Name());
            const std::string name = path.substr(path.rfind('/') + 1);
            if (name.starts_with("Log") || name.starts_with("Shadow")) drawn += name + " ";
            if (name.starts_with("Beam")) drawn += "Beam ";
        }
        return drawn;
    };
    EXPECT_EQ(draw("xxxx---x", false), "");
    EXPECT_EQ(draw(".xxxxx..", false), "LogUp LogDown LogLeftLong LogRightShort ");
    EXPECT_EQ(draw("xx...xxx", true), "ShadowTop ShadowSide Beam ");
    EXPECT_EQ(draw("xx...x.x", true), "ShadowTop ShadowBottomCorner ");
    EXPECT_EQ(draw("xx...xxx", true), "ShadowTop ShadowSide ");
}

TEST_F(LabyrinthLevel, TheMoleWalksOnlyWhereTheTunnelIsDug) {
    OpenFirstLabyrinth();
    const SceneObject& mole = *Play().Mole->Object();
    TapCell(*engine, {5, 4});  // not joined to the entrance yet
    engine->StepSeconds(2);
    EXPECT_EQ(mole.LocalPosition().XY(), Vec2(5, 9));
    EXPECT_EQ(Play().GetPath({5, 9}, {5, 4}), std::nullopt);

    TapCell(*engine, {5, 8});
    engine->StepSeconds(0.7f);  // the next move interrupts its walk
    TapCell(*engine, {5, 6});
    for (int frame = 0; frame < 150; ++frame, engine->Step())
        if (const Cell* const cell = Level::Instance().Grid->Item(mole.LocalPosition().XY()))
            ASSERT_FALSE(cell->LogicalItem());
    EXPECT_EQ(mole.LocalPosition().XY(), Vec2(5, 4));
    EXPECT_TRUE(Play().Mole->MoleContainer->IsActive());
    EXPECT_EQ(Play().GetPath({3, 7}, {6, 4})->size(), 6u);

    TapCell(*engine, {5, 3});
    engine->StepSeconds(0.5f);
    EXPECT_FALSE(Play().LevelWinSequenceStarted);
    TapCell(*engine, {5, 0});
    EXPECT_TRUE(Play().LevelWinSequenceStarted);
}

TEST_F(LabyrinthLevel, AWholeRunSharesItsMovesAndReportsOnce) {
    OpenFirstLabyrinth();
    const int coins = Coins();
    LeaveRunMoves(50);
    DigFirstStep();
    WaitForStage(*engine, 1);
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 45);
    EXPECT_EQ(Panel().GetCoinDisplay()->GetCurrentAmountText(), "100");
    EXPECT_FLOAT_EQ(Panel().ProgressFill->Size().x, 3.75f);
    const int second = Dig(*engine);
    WaitForStage(*engine, 2);
    const int third = Dig(*engine);

    EXPECT_EQ(WaitForDialog<LabyrinthLevelWonDialog>()->InfoText->GetText(), "Thanks for completing all tunnels!");
    EXPECT_EQ(Coins(), coins + 600);
    EXPECT_FALSE(Labyrinth().IsAvailable());
    EXPECT_EQ(SentEvents("LevelStart").size(), 1u);
    ASSERT_EQ(SentEvents("LevelEnd").size(), 1u);
    const Json report = SentEvents("LevelEnd").back().data;
    EXPECT_EQ(Stages(report, "moves_made"), Format("[5,{0},{1}]", second, third));
    EXPECT_EQ(Stages(report, "reward_coins"), "[100,200,300]");
    EXPECT_EQ(report["where"].Text(), "Map");
    EXPECT_EQ(report["win_state"].Integer(), 1);
    ExpectNoErrors();
}

TEST_F(LabyrinthLevel, RunningOutOfMovesKeepsTheGold) {
    // With 5 moves, the last one opens the first tunnel.
    for (const int moves : {5, 6}) {
        SCOPED_TRACE(moves);
        OpenFirstLabyrinth();
        const int coins = Coins();
        LeaveRunMoves(moves);
        DigFirstStep();
        if (moves > 5) {
            WaitForStage(*engine, 1);
            Dig(*engine, 1);
        }
        EXPECT_EQ(WaitForDialog<LabyrinthLevelWonDialog>()->InfoText->GetText(), "Thanks for completing 1 tunnel!");
        engine->StepSeconds(3);
        EXPECT_TRUE(Shown<LabyrinthLevelWonDialog>());
        EXPECT_EQ(std::pair(Coins(), Labyrinth().GetLastLabyrinthStep()), std::pair(coins + 100, 1));
        const Json report = SentEvents("LevelEnd").back().data;
        EXPECT_EQ(Stages(report, "moves_made"), "[5,0,0]");
        EXPECT_EQ(Stages(report, "exit"), "[[5],[0],[0]]");
        EXPECT_EQ(Stages(report, "reward_coins"), "[100,0,0]");
        ExpectNoErrors();
    }
}

TEST_F(LabyrinthLevel, APaidStepPaysNothingAndARetryStartsAtTheTop) {
    OpenFirstLabyrinth();
    const int coins = Coins(), allMoves = Labyrinth().InitialMoveCount;
    LabyrinthPartyDao::Instance().SetLabyrinthStep(PartyId, 1);
    Level::Instance().Retry();
    engine->StepSeconds(1);
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_FALSE(LevelLabyrinthPartyService::Instance().RewardContainer->RewardDataContainer->IsActive());
        LeaveRunMoves(6);
        DigFirstStep();
        WaitForStage(*engine, 1);
        EXPECT_FLOAT_EQ(Panel().ProgressFill->Size().x, 3.75f);
        Dig(*engine, 1);
        WaitForDialog<LabyrinthLevelRetryDialog>();
        Tap("RetryButton");
        WaitForStage(*engine, 0);
        EXPECT_EQ(Stages(SentEvents("LevelEnd").back().data, "status"),
                  R"(["completed","not_completed","not_completed"])");
        EXPECT_EQ(std::pair(LevelDataService::Instance().LevelNo, LevelMoveService::Instance().MovesLeft()),
                  std::pair(1, allMoves));
        EXPECT_EQ(Panel().ProgressFill->Size().x, 0);
        EXPECT_EQ(Play().Mole->Object()->LocalPosition().XY(), Vec2(5, 9));
        engine->StepSeconds(1);
    }
    ExpectFreeLocks();

    LeaveRunMoves(5);  // the last one opens the paid tunnel
    DigFirstStep();
    ASSERT_TRUE(engine->StepUntil(TopDialog));
    EXPECT_EQ(std::pair(Coins(), Labyrinth().GetLastLabyrinthStep()), std::pair(coins, 1));
    ExpectNoErrors();
}

TEST_F(LabyrinthLevel, ARunGoesOnWhenAnotherDeviceHasTakenAllTheGold) {
    OpenFirstLabyrinth();
    LabyrinthPartyDao::Instance().SetLabyrinthStep(PartyId, 1);
    Level::Instance().Retry();
    engine->StepSeconds(1);
    LabyrinthPartyDao::Instance().SetLabyrinthStep(PartyId, LabyrinthPartyService::ClaimedState);
    DigFirstStep();
    WaitForStage(*engine, 1);
    EXPECT_FALSE(LevelLabyrinthPartyService::Instance().RewardContainer->RewardDataContainer->IsActive());
    Dig(*engine);
    WaitForStage(*engine, 2);
    EXPECT_EQ(Labyrinth().CurrentCollectedGold, 0);
    Dig(*engine);
    WaitForDialog<LabyrinthLevelWonDialog>();
    EXPECT_FALSE(Labyrinth().IsAvailable());
}

TEST_F(LabyrinthLevel, TheSongPlaysOnFromTunnelToTunnel) {
    for (const bool pressesBack : {false, true}) {
        SCOPED_TRACE(pressesBack);
        OpenFirstLabyrinth();
        DigFirstStep();
        if (pressesBack) {
            engine->PressBack();
            engine->Step();
        }
        int silentFrames = 0;
        ASSERT_TRUE(engine->StepUntil([&] {
            silentFrames += AudioService::Instance().PlayingSong() == nullptr;
            return Labyrinth().CurrentStage == 1 && !StateService::Instance().InputLock.IsLocked();
        }));
        EXPECT_EQ(silentFrames, 0);
    }
}

TEST_F(LabyrinthLevel, QuittingWhileTheBoardsMoveForfeitsTheGold) {
    OpenFirstLabyrinth();
    const int coins = Coins();
    DigFirstStep();
    engine->StepUntil([] { return LevelDataService::Instance().LevelNo == 3; });
    engine->PressBack();
    Tap("Body/QuitButton");
    WaitForHome();
    EXPECT_EQ(Coins(), coins);
    ExpectNoErrors();
}

TEST_F(LabyrinthLevel, EveryStepCanBeSelected) {
    OpenHome(PlayerLevel);
    for (int index = 0; index < std::ssize(LabyrinthPartyService::Instance().LevelIndexes()); ++index)
        for (const int step : {0, 1, 2})
            EXPECT_TRUE(LevelDataService::Instance().SetSelectedLevel(
                LabyrinthPartyService::GetLevelAtIndex(index, step), LevelType::Labyrinth));
}
