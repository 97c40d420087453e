/*
 * Plays each party kind to its reward while the server cannot be reached, kills the game, and
 * checks that the reward is kept and the result is sent later. Each test enters a party online,
 * loses the network, wins or claims, and then hands over to a shared check that restarts the game
 * twice. The first restart is still offline and shows what was stored, the second has the server
 * back and empties the queue. Rewards are compared at the end, so a restart that paid again would
 * show.
 */
#include "board/StateService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "game/WholeGame.h"
#include "level/parties/coin/CoinPartyRiskDialog.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/labyrinth/LabyrinthLevelDialogs.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyListSteps.h"
#include "parties/PartyService.h"
#include "parties/coin/CoinParty.h"

using namespace PartyRuns;

namespace {

/// The network goes away inside the level, and the game is killed after the win.
class PartyRunOffline : public PartyListSteps<WholeGame> {
protected:
    static int Coins() { return InventoryService::Instance().Coins(); }

    // The backend is waited for before it is cut off, so that the requests made on entering are
    // done and only the result of the level is left to send.
    void EnterAndLoseNetwork(StandIn::EventKind kind) {
        OpenWithParties({kind});
        OpenList();
        Reveal();
        Enter();
        WaitForBackend();
        server->SetReachable(false);
    }

    void KillAndExpectTheWinIsSentLater(PartyType type) {
        Restart();
        // After a restart the command can only come from stored data. Exactly one is expected, as
        // a second would report the same result twice.
        EXPECT_EQ(PartyService::ServiceOf(type).GetSyncCommands().size(), 1u);
        server->SetReachable(true);
        Restart();
        WaitForBackend();
        // An empty queue means that the command went out. The loop below then makes sure that no
        // party can still be entered for another win.
        EXPECT_TRUE(PartyService::ServiceOf(type).GetSyncCommands().empty());
        for (const auto& party : PartyService::ServiceOf(type).Parties())
            EXPECT_FALSE(party->IsPartyActive() && party->IsAvailable());
    }
};

}  // namespace

TEST_F(PartyRunOffline, APuzzleWinIsPaidOnceAndSentLater) {
    EnterAndLoseNetwork(StandIn::EventKind::PuzzleParty);
    SolvePuzzle();
    ASSERT_TRUE(engine->StepUntil([] { return StateService::Instance().LevelWinFlowStarted; }));
    engine->Step(2);
    KillAndExpectTheWinIsSentLater(PartyType::Puzzle);
    // Accepts 840 to 900 seconds: fifteen minutes of unlimited lives, of which up to one has
    // passed. A second payment would give close to 1800.
    EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 15 * 60 - 30, 30);
}

TEST_F(PartyRunOffline, TakenCoinsAreKeptAndAKillInsideAPaidTryRefundsNothing) {
    EnterAndLoseNetwork(StandIn::EventKind::CoinParty);
    LevelCoinPartyService::Instance().CurrentCoins = 40;
    RunOutOfMoves();
    ASSERT_TRUE(WaitForDialog<CoinPartyRiskDialog>());
    // Read once the risk dialog is up, when the coins of the level are settled, and before the
    // claim moves them to the inventory.
    const int coins = Coins() + LevelCoinPartyService::Instance().CurrentCoins;
    Tap("ClaimButton");
    Restart();
    EXPECT_EQ(Coins(), coins);

    OpenList();
    // The second try costs 250 coins. The kill comes inside it, and neither of the two restarts
    // may give them back.
    Enter();
    KillAndExpectTheWinIsSentLater(PartyType::Coin);
    EXPECT_EQ(Coins(), coins - 250);
}

TEST_F(PartyRunOffline, AReflexWinIsPaidOnceAndSentLater) {
    EnterAndLoseNetwork(StandIn::EventKind::ReflexParty);
    WaitForCountdown(*engine);
    // The count is only an upper bound: the loop ends when the level's target is reached.
    CatchColors(*engine, 99);
    engine->Step(2);  // the rewards are stored before any of the show
    KillAndExpectTheWinIsSentLater(PartyType::Reflex);
    EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 15 * 60 - 30, 30);
}

TEST_F(PartyRunOffline, ALabyrinthIsPaidOnceAndSentLater) {
    EnterAndLoseNetwork(StandIn::EventKind::LabyrinthParty);
    const int coins = Coins();
    // Leaves enough moves for all three stages, so that the run cannot end for lack of them.
    LeaveRunMoves(50);
    for (const int stage : {0, 1, 2}) {
        WaitForStage(*engine, stage);
        Dig(*engine);
    }
    engine->Step(2);
    KillAndExpectTheWinIsSentLater(PartyType::Labyrinth);
    EXPECT_EQ(Coins(), coins + 600);
}
