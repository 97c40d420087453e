#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/time/TimeService.h"
#include "data/inventory/InventoryService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "game/WholeGame.h"
#include "home/parties/list/NewPartyCard.h"
#include "home/parties/list/PartyEntry.h"
#include "home/parties/list/PartyInfoBubble.h"
#include "level/parties/coin/CoinLevelDialogs.h"
#include "level/parties/coin/CoinPartyRiskDialog.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/labyrinth/LabyrinthLevelDialogs.h"
#include "level/parties/puzzle/PuzzleLevelDialogs.h"
#include "level/parties/reflex/ReflexLevelDialogs.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyListSteps.h"
#include "parties/PartyService.h"
#include "parties/tables/PartyEntities.h"
#include "parties/tables/PartyMappingDaos.h"
#include "protocol/events/setPuzzleStateResponseMessage.pb.h"

namespace Messages = Tessar::Protobuf::Messages;
using StandIn::EventKind;

namespace {

int Coins() { return InventoryService::Instance().Coins(); }

/// The running parties of that kind that the player can still enter.
int CountPlayable(PartyType type) {
    return int(std::ranges::count_if(PartyService::ServiceOf(type).Parties(),
                                     [](const auto& party) { return party->IsPartyActive() && party->IsAvailable(); }));
}

class PartyListGame : public PartyListSteps<WholeGame> {
protected:
    void EnterNewParty(EventKind kind) {
        OpenWithParties({kind});
        const int coins = Coins();
        OpenList();
        Tap("Cover/Button");
        Reveal();  // an impatient second tap, which must not pay again
        EXPECT_EQ(Coins(), coins + NewPartyCard::CoinReward);
        Enter();
    }

    template <class WonDialog> void ClaimAndGoHome() {
        ASSERT_TRUE(WaitForDialog<WonDialog>(40));
        Tap("ContinueButton");
        ASSERT_TRUE(WaitForHome());
        WaitForBackend();
        engine->StepSeconds(6);
    }
};

}  // namespace

TEST_F(PartyListGame, APuzzleIsRevealedSolvedAndLeavesTheList) {
    EnterNewParty(EventKind::PuzzleParty);
    SolvePuzzle();
    ClaimAndGoHome<PuzzleLevelWonDialog>();
    EXPECT_EQ(CountPlayable(PartyType::Puzzle), 0);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(PartyListGame, APuzzleWinSurvivesAKillAndIsPaidOnce) {
    EnterNewParty(EventKind::PuzzleParty);
    SolvePuzzle();
    ASSERT_TRUE(WaitForDialog<PuzzleLevelWonDialog>(40));
    const int coins = Coins();
    Restart(60);
    WaitForBackend();
    engine->StepSeconds(6);
    EXPECT_EQ(CountPlayable(PartyType::Puzzle), 0);
    EXPECT_EQ(Coins(), coins);
}

TEST_F(PartyListGame, ACoinPartyPaysWhatIsTakenAndNothingForALostRisk) {
    EnterNewParty(EventKind::CoinParty);
    int coins = Coins();
    LevelCoinPartyService::Instance().CurrentCoins = 40;
    RunOutOfMoves();
    ASSERT_TRUE(WaitForDialog<CoinPartyRiskDialog>());
    coins += LevelCoinPartyService::Instance().CurrentCoins;
    Tap("ClaimButton");
    ClaimAndGoHome<CoinLevelWonDialog>();
    EXPECT_EQ(Coins(), coins);

    if (!Shown<PartyDialog>()) OpenList();
    Enter();
    EXPECT_EQ(Coins(), coins - 250) << "the second try is bought";
    RunOutOfMoves();
    Tap("RiskButton");
    engine->StepSeconds(3);
    RunOutOfMoves();
    ASSERT_TRUE(WaitForDialog<CoinPartyRiskLostDialog>());
    Tap("Body/QuitButton");
    ASSERT_TRUE(WaitForHome());
    WaitForBackend();
    EXPECT_EQ(Coins(), coins - 250);
    EXPECT_EQ(CountPlayable(PartyType::Coin), 0);
    engine->StepSeconds(6);
    EXPECT_FALSE(Shown<PartyDialog>()) << "there is no try left to offer";
    ExpectNoErrors();
}

TEST_F(PartyListGame, APaidCoinTryWhoseLevelIsMissingIsRefunded) {
    OpenWithParties({});
    constexpr int LevelIndex = 50, MissingLevel = 999;
    CoinPartyMappingDao::Instance().InsertMapping(LevelIndex, MissingLevel);
    const int now = int(TimeService::Instance().CurrentTimeInSeconds());
    const auto row = MakePartyRow(PartyType::Coin, {.id = 7,
                                                    .start = now - 60,
                                                    .finish = now + 600,
                                                    .level = LevelIndex,
                                                    .progress = 1,
                                                    .data = R"({"try_cost": [0, 250, -1]})"});
    PartyService::ServiceOf(PartyType::Coin).UpdatePartyList({row});
    OpenList();
    Reveal();
    const int coins = Coins();
    Tap("Contents/PlayButton");
    engine->StepSeconds(2);
    ASSERT_EQ(ReadLog("can't be played: no valid file").size(), 1u);
    EXPECT_TRUE(Shown<PartyDialog>());
    EXPECT_EQ(Coins(), coins);
    EXPECT_EQ(CountPlayable(PartyType::Coin), 1) << "the last try isn't used up";
}

TEST_F(PartyListGame, AReflexPartyIsPlayedFromTheListToTheClaim) {
    EnterNewParty(EventKind::ReflexParty);
    PartyRuns::WaitForCountdown(*engine);
    PartyRuns::CatchColors(*engine, 99);
    ClaimAndGoHome<ReflexLevelWonDialog>();
    EXPECT_EQ(CountPlayable(PartyType::Reflex), 0);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(PartyListGame, ALabyrinthIsPlayedFromTheListToTheClaim) {
    EnterNewParty(EventKind::LabyrinthParty);
    const int coins = Coins();
    PartyRuns::LeaveRunMoves(200);
    for (int stage = 0; stage < 3; ++stage) {
        PartyRuns::WaitForStage(*engine, stage);
        PartyRuns::Dig(*engine);
    }
    ClaimAndGoHome<LabyrinthLevelWonDialog>();
    EXPECT_EQ(Coins(), coins + 600);
    EXPECT_EQ(CountPlayable(PartyType::Labyrinth), 0);
    ExpectNoErrors();
}

TEST_F(PartyListGame, ALabyrinthThatEndsEarlyIsOfferedAgainOnceItsCoinsHaveLanded) {
    EnterNewParty(EventKind::LabyrinthParty);
    const int coins = Coins();
    PartyRuns::LeaveRunMoves(200);
    PartyRuns::Dig(*engine);
    PartyRuns::WaitForStage(*engine, 1);
    PartyRuns::LeaveRunMoves(1);
    PartyRuns::Dig(*engine, 1);
    ClaimAndGoHome<LabyrinthLevelWonDialog>();
    EXPECT_EQ(Coins(), coins + 100);
    EXPECT_TRUE(Shown<PartyDialog>());
    ExpectNoErrors();
}

TEST_F(PartyListGame, TheInfoBubbleBecomesVisibleEachTime) {
    OpenWithParties({EventKind::PuzzleParty});
    OpenList();
    Reveal();
    for (int round = 0; round < 2; ++round) {
        Tap("Contents/InfoButton");
        engine->StepSeconds(0.5f);
        const PartyInfoBubble& bubble = Shown<PartyDialog>()->GetInfoBubble(PartyType::Puzzle);
        EXPECT_EQ(bubble.InfoText->Alpha(), 1);
        engine->Tap({0, 0});
        engine->StepSeconds(0.5f);
        EXPECT_FALSE(bubble.Object()->IsActive());
    }
}

TEST_F(PartyListGame, AnInfoBubbleClosesUnderQuickTaps) {
    OpenWithParties({EventKind::PuzzleParty});
    OpenList();
    Reveal();
    Tap("Contents/InfoButton");
    engine->StepSeconds(0.5f);
    const SceneObject& bubble = *Shown<PartyDialog>()->GetInfoBubble(PartyType::Puzzle).Object();
    for (int taps = 0; taps < 2; ++taps) {
        engine->Tap({0, 0});
        engine->StepSeconds(0.2f - TestEngine::TapSeconds);
    }
    EXPECT_FALSE(bubble.IsActive());
}

TEST_F(PartyListGame, WithoutAConnectionOrvoWaitsOnEveryScreen) {
    for (const ScreenSize size : {ScreenSize{1080, 1920}, {1080, 2640}, {1536, 2048}, {800, 1280}}) {
        SCOPED_TRACE(size.width);
        screen = size;
        OpenHome(45);
        Tap("PartyButton");
        ASSERT_TRUE(WaitForDialog<PartyDialog>());
        const SceneObject& notice = *Shown<PartyDialog>()->NoConnectionText;
        ASSERT_TRUE(engine->StepUntil([&] { return notice.IsActive(); }, 20));
        engine->StepSeconds(1);
        const Rect orvo = notice.GetComponentsBelow<SpriteRenderer>().front()->Bounds();
        EXPECT_GT(orvo.min.y, CameraService::Instance().GetBottomPosition(true));
        EXPECT_GT(notice.GetComponentsBelow<Text>().front()->Bounds().min.y, orvo.max.y);
    }
}

TEST_F(PartyListGame, AListWhoseOnlyPartyEndsPromisesTheNext) {
    OpenWithParties({});
    const int now = int(TimeService::Instance().CurrentTimeInSeconds());
    const auto row = MakePartyRow(PartyType::Puzzle, {.id = 7, .start = now - 60, .finish = now + 600, .level = 1});
    PartyService::ServiceOf(PartyType::Puzzle).UpdatePartyList({row});
    OpenList();
    ASSERT_TRUE(Shown<PartyDialog>()->GetFirstActivePartyEntry());
    PassTime(600);
    ASSERT_FALSE(Shown<PartyDialog>()->Entries().empty());
    EXPECT_EQ(Shown<PartyDialog>()->Entries().back()->State(), PartyEntryState::Upcoming);
}

TEST_F(PartyListGame, AWinIsKeptAndSentUntilTheServerTakesIt) {
    using StandIn::Fault;
    EnterNewParty(EventKind::PuzzleParty);
    server->Order(Fault{Fault::NoConnection}.Times(Fault::Always));
    SolvePuzzle();
    ClaimAndGoHome<PuzzleLevelWonDialog>();
    EXPECT_EQ(CountPlayable(PartyType::Puzzle), 0);

    server->ClearFaults();
    server->Order(Fault::Edit<Messages::SetPuzzleStateResponseMessage>([](auto& reply) {
                      reply.set_status(2);
                  }).Times(Fault::Always));
    Restart(60);
    WaitForBackend();

    server->ClearFaults();
    bool isSent = false;
    server->Order(Fault::Edit<Messages::SetPuzzleStateResponseMessage>([&](auto&) { isSent = true; }));
    Restart(60);
    WaitForBackend();
    EXPECT_TRUE(isSent);
    EXPECT_EQ(CountPlayable(PartyType::Puzzle), 0);
}
