#include "analytics/SentEvents.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/ProgressBar.h"
#include "backend/FaultTable.h"
#include "board/Level.h"
#include "board/TestLevel.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/LifeService.h"
#include "engine/text/Text.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/marathon/MarathonInfoDialog.h"
#include "event_ui/marathon/MarathonProgressPanel.h"
#include "event_ui/marathon/MarathonScoreMultiplierTimer.h"
#include "events/EventGames.h"
#include "events/marathon/MarathonCommands.h"
#include "events/marathon/MarathonEventScoreService.h"
#include "events/marathon/MarathonEventService.h"
#include "home/MainSceneStateService.h"
#include "home/MainSceneUI.h"
#include "home/panels/CoinPanel.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "home/rewards/claim/RewardClaimAnimation.h"
#include "protocol/events/marathonInfoMessage.pb.h"
#include "protocol/events/syncMarathonProgressMessage.pb.h"

using namespace StepRewards;
using Sync = Messages::SyncMarathonProgressMessage;

TEST(MarathonScore, CountsEachYellowCubeOnceAndWhatIsLeftAtTheWin) {
    struct Case {
        const char* board;
        int afterTap, withLeftovers;
    };
    // The tap is on the bottom left cell, and five moves are left after it.
    for (const auto& [board, afterTap, withLeftovers] :
         {Case{"yyg/yyr", 4, 14}, {"rrg/rry", 0, 10}, {"Hyryy", 3, 13}, {"yyyyyg", 5, 17}, {"ggrBrR", 0, 14}}) {
        SCOPED_TRACE(board);
        TestLevel level(board, {.moves = 6});
        MarathonEventScoreService& score = MarathonEventScoreService::Instance();
        score.Initialize();
        level.Tap(0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(score.Score(), afterTap);
        score.CalculateSkippedScore();
        EXPECT_EQ(score.Score(), withLeftovers);
    }
}

class Marathon : public WithEvents<WholeGame> {
protected:
    static MarathonEventService& Service() { return MarathonEventService::Instance(); }
    static Panels& HomePanels() { return *MainSceneUI::Instance().Panels; }
    static int Owned(InventoryType type) { return InventoryService::Instance().GetItemAmount(type); }
    static std::pair<int, int> Place() { return {Service().CurrentStep(), Service().CurrentProgress()}; }
    static std::string BarText() {
        const MarathonProgressPanel& panel = *HomePanels().MarathonProgressPanel;
        return panel.IsContentActive() ? panel.Bar->Label->GetText() : "hidden";
    }
    template <class T> static T* Find() {
        return ScopeManager::MainSceneScope()->ScopeObject()->GetComponentBelow<T>();
    }

    /// Every step needs ten cubes.
    void Open(const std::vector<std::string>& rewards) {
        SetMarathonSteps(10, rewards);
        OpenWithEvents({Kind::Marathon}, 41);
        DismissAnnouncement<MarathonInfoDialog>();
    }

    /// Taps through every claim until the home scene is free. Returns how many there were.
    int ClaimAll() {
        int claims = 0;
        Ref<RewardClaimAnimation> host;
        for (int quiet = 0, turn = 0; quiet < 4 && turn < 200; ++turn) {
            engine->StepUneven(0.1f);
            engine->StepUneven(0.1f);
            if (!host && (host = Find<RewardClaimAnimation>())) ++claims;
            if (host) engine->Tap({0, -6});
            if (auto* const choice = Find<RewardSelectable>(); choice && choice->CardContainer->IsActive())
                Tap(*choice->LeftCard->TapToClaimButton);
            const bool isBusy =
                MainSceneStateService::Instance().PageLock.IsLocked() || Service().LastGainedProgress() > 0;
            quiet = isBusy ? 0 : quiet + 1;
        }
        ExpectFreeLocks();
        return claims;
    }

    static void ExpectCountersShowWhatIsOwned() {
        EXPECT_EQ(HomePanels().TopPanel->CoinPanel->CoinAmountText->GetText(),
                  std::to_string(Owned(InventoryType::Coin)));
        if (const int inbox = InboxDao::Instance().GetCount(); inbox > 0)
            EXPECT_EQ(HomePanels().TopPanel->LifePanel->InboxAmountText->GetText(), std::to_string(inbox));
    }
    void GoToEnd(int secondsAfter) { PassTime(Service().RemainingTime() + secondsAfter); }
};

TEST_F(Marathon, LivesFromItsAnnouncementToTheNextOne) {
    Open({Coins, Lives, DoubleScore, BlueChest, Choice, UnlimitedBomb});
    const int firstId = Service().GetCurrentEventId();
    const EventDisplayPanel& side = *HomePanels().EventDisplayPanelLeft;
    EXPECT_FLOAT_EQ(side.Object()->Position().y, side.GetTargetPosition().y) << "it makes room while it slides in";
    EXPECT_EQ(BarText(), "0/10");

    EnterLevel();
    Lose();
    Tap("CloseButton");
    WaitForHome();
    EXPECT_EQ(BarText(), "0/10");

    WinWithMovesLeft(16);
    EXPECT_EQ(BarText(), "0/10") << "the bar waits for the cubes";
    EXPECT_EQ(ClaimAll(), 3);
    EXPECT_EQ(BarText(), "2/10");
    EXPECT_EQ(InboxDao::Instance().GetCount(), 3);
    EXPECT_TRUE(Find<MarathonScoreMultiplierTimer>());
    ExpectCountersShowWhatIsOwned();
    EXPECT_EQ(SentEvents("LevelEnd").back().data["darovavodorur_cube_collected"].Integer(), 32);
    const Sync synced = server->Received<Sync>().back();
    EXPECT_EQ(std::pair(synced.step(), synced.progress()), Place());
    EXPECT_NEAR(double(synced.multipliertime() - Now()), 900, 10);

    // The level keeps the multiplier of its start, and the chest its contents although the list arrives again.
    const auto chest = Service().GetStepReward(3);
    EnterLevel();
    PassTime(900);
    LeaveMoves(8);
    WinAndLeave();
    WaitForBackend();
    EXPECT_EQ(Service().GetStepReward(3), chest);
    EXPECT_EQ(Place(), std::pair(6, 4));
    EXPECT_EQ(ClaimAll(), 3);
    EXPECT_EQ(BarText(), "hidden");
    EXPECT_GT(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 7000);
    EXPECT_EQ(SentEvents("DarovaVodorurClaim").size(), 6u);

    Restart(Service().RemainingTime() + 60);
    ASSERT_TRUE(WaitForDialog<MarathonInfoDialog>());
    EXPECT_EQ(Service().GetCurrentEventId(), firstId + 1);
    EXPECT_EQ(BarText(), "0/10");
    GoToEnd(0);
    engine->StepSeconds(1.5f);
    EXPECT_FALSE(TopDialog()) << "the dialog closes with the event";

    Restart(60);
    WaitForBackend();
    engine->StepSeconds(1);
    EXPECT_FALSE(TopDialog()) << "a player gets two announcements";
    Tap("BarButton");
    Tap("Body/PlayButton");
    EXPECT_TRUE(WaitForLevel());
    ExpectNoErrors();
}

TEST_F(Marathon, ItsFirstPlayersFindYellowCubesInTheLevelThatTheDialogStarts) {
    OpenWithEvents({Kind::Marathon}, MarathonEventService::MinLevel);
    ASSERT_TRUE(WaitForDialog<MarathonInfoDialog>());
    Tap("Body/PlayButton");
    ASSERT_TRUE(WaitForLevel());
    EXPECT_TRUE(Level::Instance().DoesMatchTypeExistInLevel(MatchType::Yellow));
}

TEST_F(Marathon, ItsDialogPromisesCoinsOnlyIfTheGrandPrizeIsCoins) {
    for (const auto& [prize, words] : {std::pair(Coins, "Grand\nPrize\n100"), {Lives, "Grand\nPrize"}}) {
        SetMarathonSteps(10, {Hammer, prize});
        OpenWithEvents({Kind::Marathon}, 41);
        const auto* const dialog = WaitForDialog<MarathonInfoDialog>();
        ASSERT_TRUE(dialog);
        EXPECT_EQ(dialog->LastRewardText->GetText(), words);
        EXPECT_EQ(dialog->LastRewardCoins->IsActive(), prize == Coins);
    }
}

TEST_F(Marathon, PaysEveryStepOnceWhenTheGameIsKilledAfterTheWin) {
    Open({Hammer, DoubleScore, Choice, Coins});
    const int hammers = Owned(InventoryType::Hammer);
    server->SetReachable(false);
    EnterLevel();
    LeaveMoves(16);
    Win();
    engine->Step(5);

    Restart();
    EXPECT_EQ(BarText(), "2/10");
    ASSERT_TRUE(engine->StepUntil(Find<RewardSelectable>));
    const int64_t multiplierEnd = Now() + Service().ScoreMultiplierRemainingTime();
    EXPECT_NEAR(double(multiplierEnd - Now()), 900, 3);

    server->SetReachable(true);
    Restart();
    EXPECT_EQ(ClaimAll(), 1) << "the choice is still open";
    Restart();
    EXPECT_EQ(ClaimAll(), 0);
    EXPECT_EQ(Place(), std::pair(3, 2));
    EXPECT_EQ(Owned(InventoryType::Hammer), hammers + 1);
    EXPECT_NEAR(double(Now() + Service().ScoreMultiplierRemainingTime()), double(multiplierEnd), 1);
    EXPECT_EQ(SentEvents("DarovaVodorurClaim").size(), 3u);
    const std::vector<Sync> synced = server->Received<Sync>();
    ASSERT_FALSE(synced.empty()) << "the server never learns of a win without a connection";
    EXPECT_EQ(std::pair(synced.back().step(), synced.back().progress()), Place());
}

TEST_F(Marathon, AWinAfterTheEndCountsNothingButOneBeforeItIsPaid) {
    Open({Coins, Lives, Choice, Hammer});
    EnterLevel();
    LeaveMoves(15);
    Win();
    engine->Step(5);
    server->Calendar().ListOnly({});
    GoToEnd(1);
    WinAndLeave();
    engine->StepSeconds(4);
    EXPECT_EQ(ClaimAll(), 1) << "only the choice needs the player";
    EXPECT_EQ(BarText(), "hidden");
    ExpectCountersShowWhatIsOwned();

    Restart(60);
    ASSERT_TRUE(Service().IsPlaying());
    DismissAnnouncement<MarathonInfoDialog>();
    EnterLevel();
    GoToEnd(2);
    WinAndLeave();
    EXPECT_EQ(Place(), std::pair(0, 0));
}

TEST_F(Marathon, LeavesTheHomeSceneIfItHasEndedInTheBackground) {
    Open({Coins});
    ASSERT_EQ(BarText(), "0/10");
    engine->Pause(true);
    engine->SetUtc((Now() + Service().RemainingTime() + 3600) * 1000);
    engine->Pause(false);
    EXPECT_EQ(BarText(), "hidden");
}

TEST_F(Marathon, ANewOneStartsAtZeroEvenIfItsInfoIsLost) {
    Open({Coins, Hammer});
    WinWithMovesLeft(3);
    ClaimAll();
    server->Order(Fault{Fault::HttpError}.For<Messages::MarathonInfoMessage>());
    const int nextId = Service().GetCurrentEventId() + 1;
    GoToEnd(60);
    WinWithMovesLeft(4);  // between the two
    WaitForBackend();
    EXPECT_EQ(Service().GetCurrentEventId(), nextId);
    EXPECT_EQ(BarText(), "0/10");

    WinWithMovesLeft(2);
    WaitForBackend();
    EXPECT_EQ(server->Received<Sync>().back().eventid(), nextId);
    EXPECT_EQ(server->Received<Sync>().back().progress(), 4);
    EXPECT_EQ(MarathonMetaDao::Instance().FindByPrimaryKey(nextId - 1)->Progress, 6);
}

TEST_F(Marathon, TakesTheServersRecordUnlessItIsBehindOrOfAnotherEvent) {
    Open({Coins, Hammer, Lives});
    const int id = Service().GetCurrentEventId();
    Service().AddScoreMultiplierTime(10);
    Service().OnInfoMetaReceived({id, 0, 0, 1, 7, 0});
    EXPECT_EQ(BarText(), "7/10");
    EXPECT_GT(Service().ScoreMultiplierRemainingTime(), 500) << "the server has not heard of it";
    Service().OnInfoMetaReceived({id, 0, 0, 0, 9, 0});
    Service().OnInfoMetaReceived({id - 1, 0, 0, 2, 0, 0});
    Restart();
    EXPECT_EQ(Place(), std::pair(1, 7));
}

TEST_F(Marathon, AFullSyncEndsTheShowOfALevelThatWasWonBeforeIt) {
    Open({Hammer});
    WinWithMovesLeft(8);
    server->Order({Fault::OutOfSync});
    server->Order(Fault{Fault::HttpError}.For<Messages::MarathonInfoMessage>());
    InventoryService::Instance().SendInventoryToBackend();
    WaitForBackend();
    EXPECT_EQ(BarText(), "hidden");
    ExpectCountersShowWhatIsOwned();
}

TEST_F(Marathon, RunsWithTheIdMinusOneAndTheLargestReward) {
    SetMarathonSteps(10, {R"("reward_type":8,"amount":2147483647,"is_unlimited":true)", Hammer});
    OpenWithEvents({}, 41);
    Service().OnEventListReceived({std::make_shared<MarathonEventEntity>(-1, int(Now()) - 60, int(Now()) + 3600,
                                                                         server->Calendar()[Kind::Marathon].data)});
    DismissAnnouncement<MarathonInfoDialog>();
    WinWithMovesLeft(7);
    EXPECT_EQ(Place(), std::pair(1, 4));
}

TEST_F(Marathon, KeepsItsRecordInThePlayersOwnSaveAcrossADroppedLogin) {
    Open({Hammer, Coins});
    const int player = UserId(), hammers = Owned(InventoryType::Hammer);
    server->Order(Fault{Fault::ReplyLost}.For<Sync>());
    WinWithMovesLeft(7);
    WaitForBackend();
    ClaimAll();

    server->Order(Fault{Fault::TokenRevoked});
    TessarBackendService::Instance().Send(
        std::make_shared<SyncMarathonProgressCommand>(Service().GetCurrentEventId(), 1, 4, 0));
    ASSERT_TRUE(engine->StepUntil([] { return UserId() == 0; }));
    EXPECT_EQ(Service().GetCurrentEventId(), -1);
    WaitForBackend();
    ASSERT_EQ(UserId(), player);
    EXPECT_EQ(Place(), std::pair(1, 4));
    EXPECT_EQ(Owned(InventoryType::Hammer), hammers + 1);
}

TEST_F(Marathon, AStepClaimedTwicePaysOnceAndDoubleScoreAddsUp) {
    Open({DoubleScore, Choice});
    const int id = Service().GetCurrentEventId(), hammers = Owned(InventoryType::Hammer);
    for (const int position : {0, 1}) MarathonPendingRewards::Add({id, position});
    for (int claim = 0; claim < 2; ++claim) {
        Service().ClaimDoubleScore({id, 0});
        Service().ClaimSelectedReward({id, 1}, MakeReward(RewardType::Hammer, 1));
    }
    EXPECT_EQ(Owned(InventoryType::Hammer), hammers + 1);
    EXPECT_EQ(Service().ScoreMultiplierRemainingTime(), 900);
    Service().AddScoreMultiplierTime(15);
    EXPECT_EQ(Service().ScoreMultiplierRemainingTime(), 1800);
}

TEST_F(Marathon, ALateAnswerDoesNotConfirmWhatHasChangedSince) {
    Open({Coins});
    server->Order(Fault{Fault::ReplyLate}.For<Sync>());
    Service().AddScoreMultiplierTime(15);
    Service().AddScoreMultiplierTime(15);
    server->Order(Fault{Fault::NoConnection}.For<Sync>());
    WaitForBackend();
    CommandList unsent;
    Service().TryAddSyncProgressCommand(unsent);
    EXPECT_EQ(unsent.size(), 1u);
}

TEST_F(FaultTable, MarathonInfo) {
    OpenOnline(3);
    RunFaults({.make = [] { return std::make_shared<GetMarathonInfoCommand>(7); }});
}

TEST_F(FaultTable, SyncMarathonProgress) {
    OpenOnline(3);
    RunFaults({.make = [] { return std::make_shared<SyncMarathonProgressCommand>(7, 1, 2, 0); }});
}
