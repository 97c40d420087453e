#include "analytics/SentEvents.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "backend/FaultTable.h"
#include "board/TestLevel.h"
#include "device/WithHaptics.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "event_ui/EventDisplayPanel.h"
#include "event_ui/lightning_duel/LightningDuelBar.h"
#include "event_ui/lightning_duel/LightningDuelEventDisplay.h"
#include "event_ui/lightning_duel/LightningDuelJoinTutorial.h"
#include "event_ui/lightning_duel/level/LightningDuelLevelStartAnimation.h"
#include "events/DuelGame.h"
#include "events/lightning_duel/LightningDuelCommands.h"
#include "home/MainSceneUI.h"
#include "home/TeamScreens.h"
#include "home/panels/Panels.h"
#include "home/prompts/GameQuitDialog.h"
#include "home/settings/SettingsDialog.h"
#include "level/dialogs/quit/AbstractLevelQuitDialog.h"
#include "protocol/core/syncFullMessage.pb.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "protocol/events/getLightningDuelInfoResponseMessage.pb.h"
#include "protocol/events/joinLightningDuelMessage.pb.h"
#include "protocol/events/joinLightningDuelResponseMessage.pb.h"
#include "protocol/events/syncLightningDuelProgressMessage.pb.h"
#include "tutorials/dialogs/ItemIntroductionTutorialDialog.h"

namespace {

using JoinMessage = Messages::JoinLightningDuelMessage;
using SyncMessage = Messages::SyncLightningDuelProgressMessage;

class LightningDuel : public WithDuel<OnlineGame> {
protected:
    /// Returns with the offer of the second duel on screen.
    void LoseTheFreeDuel() {
        Announce();
        Join();
        FinishWithLead(-1);
        Tap("ClaimButton");
        ASSERT_TRUE(WaitForDialog<InfoDialog>());
        WaitForBackend();
    }
};
using LightningDuelFaults = WithDuel<FaultTable>;

}  // namespace

TEST(LightningDuelOpponent, ScoresEachStepWhenItsTimeIsReached) {
    const LightningDuelOpponent opponent{.Intervals = {60, 120, 30, 3391}, .Progresses = {2, 5, 1, 9, 9}};
    for (const auto [seconds, score] : {std::pair{59, 0}, {60, 2}, {179, 2}, {180, 7}, {210, 8}, {9999, 8}})
        EXPECT_EQ(opponent.GetProgressAfter(seconds), score) << seconds;
    EXPECT_EQ((LightningDuelOpponent{.Intervals = {1}, .Progresses = {2, 5}}.GetProgressAfter(99)), 2);
    EXPECT_EQ((LightningDuelOpponent{.Intervals = {1, 1}, .Progresses = {INT_MAX, 1}}.GetProgressAfter(99)), INT_MAX);
}

TEST(LightningDuelScore, CountsMagnetsTrailsAndWholeBoards) {
    // The magnets of a picture are red. A combo scores its trails alone, which also go to the two cells that it leaves.
    for (const auto [picture, score] :
         {std::pair{"rbr/Mgr", 1 + 3}, {"rbr/MMg", 6}, {"rby/MBr", 2 + 2}, {"rbr/Bgr", 0}}) {
        TestLevel level(picture);
        LightningDuelProgressService::Instance().Initialize();
        level.Tap(0, 0);
        level.RunUntilSettled();
        EXPECT_EQ(LightningDuelProgressService::Instance().Progress, score) << picture;
    }
}

TEST_F(LightningDuel, FromTheTutorialToTheSecondDuel) {
    Announce(true, 10 * StandIn::Hour);  // notifications keep quiet at night
    ASSERT_TRUE(WaitForDialog<LightningDuelTutorialDialog>());
    Tap("ContinueButton");
    Join();
    EXPECT_EQ(Coins(), 700);
    EXPECT_FALSE(MainTutorialService::Instance().IsTutorialActive());
    EXPECT_NE(Files::Read(LocalNotificationScheduler::FilePath()).value_or("").find("LightningDuelOver"),
              std::string::npos);

    StartLevel();
    UseMagnet();
    engine->StepSeconds(3);
    EXPECT_TRUE(Duel().ShouldShowEventWarning());
    Lose();
    Tap("RetryButton");
    engine->StepSeconds(1);
    EXPECT_EQ(Duel().CurrentProgress(), 0);
    UseMagnet();
    engine->StepSeconds(3);
    const int score = LightningDuelProgressService::Instance().Progress;
    ASSERT_GT(score, 1);
    WinAndLeave();
    WaitForBackend();
    EXPECT_EQ(server->Received<SyncMessage>().back().progress(), score);
    EXPECT_EQ(SentEvents("LevelEnd").back().data["lightning_duel_score"].Integer(), score);

    PassTime(1800);
    Tap(Display);
    engine->StepSeconds(1);
    const LightningDuelBar& bar = *Shown<InfoDialog>()->DuelBar;
    EXPECT_EQ(bar.ProgressTextLeft->Value(), score);
    EXPECT_GT(bar.ProgressTextRight->Value(), 0);

    const int coins = Coins();
    EXPECT_EQ(FinishWithLead(1)->InfoText->GetText(), "You won the duel!");
    Tap("CloseButton");
    Tap(Display);
    Tap("ClaimButton");
    EXPECT_EQ(Coins(), coins + 1000);
    ASSERT_TRUE(WaitForDialog<InfoDialog>());
    EXPECT_EQ(server->Received<SyncMessage>().back().state(), LightningDuelMetaEntity::StateClaimed);
    Join();
    EXPECT_EQ(Coins(), coins + 500);
    EXPECT_EQ(Duel().CurrentTryCount(), 2);
    EXPECT_EQ(SentEvents("LightningDuelEnter").size(), 2u);
    EXPECT_EQ(SentEvents("LightningDuelResult").size(), 1u);
    EXPECT_EQ(SentEvents("LightningDuelRewardClaim").size(), 1u);
    Tap("CloseButton");
    ExpectFreeLocks();
    ExpectNoErrors();
}

/// The boosters of the start follow the face-off, but not onto a board that has been given up.
TEST_F(LightningDuel, ALevelLeftDuringTheFaceOffGetsNoBoosters) {
    Announce();
    Join();
    InventoryService::Instance().AddUnlimitedAmount(InventoryType::UnlimitedBomb, 600);
    StartLevel();
    ASSERT_TRUE(engine->StepUntil(
        [] { return ScopeManager::LevelSessionScope()->ScopeObject()->Find("LightningDuelLevelStart") != nullptr; }));
    engine->PressBack();
    Tap("Body/QuitButton");
    const auto bombs = [] {
        return std::ranges::count_if(
            Level::Instance().Grid->Container->GetComponentsBelow<ItemBase>(Inactive::Include),
            [](const ItemBase* item) { return item->ItemType == ItemType::BombItem && !item->IsInPool; });
    };
    engine->StepSeconds(3);
    EXPECT_EQ(bombs(), 0);
    Tap("RetryButton");
    engine->StepSeconds(3);
    EXPECT_EQ(bombs(), 1);
    ExpectFreeLocks();
}

TEST_F(LightningDuel, ANewItemIsIntroducedAfterAQuestionThatTheBackKeyRaisedDuringTheFaceOff) {
    Announce();
    Join();
    Inventory().SetCurrentLevel(61);
    TutorialService::IsEnabled = true;
    StartLevel();
    ASSERT_TRUE(engine->StepUntil([] {
        return ScopeManager::LevelSessionScope()->ScopeObject()->GetComponentBelow<LightningDuelLevelStartAnimation>();
    }));
    engine->StepSeconds(0.3f);
    engine->PressBack();
    engine->StepSeconds(3);
    ASSERT_TRUE(Shown<AbstractLevelQuitDialog>());
    TapBackdrop();
    EXPECT_TRUE(WaitForDialog<ItemIntroductionTutorialDialog>());
    engine->StepSeconds(3);
    TapBackdrop();
    engine->StepSeconds(2);
    EXPECT_FALSE(TopDialog());
    EXPECT_TRUE(PlayMove());
}

TEST_F(LightningDuel, ADrawPaysNothing) {
    Announce();
    Join();
    EXPECT_EQ(FinishWithLead(0)->InfoText->GetText(), "You drew with your opponent!");
    Tap("CloseButton");
    EXPECT_EQ(Duel().GetState(), DuelState::WaitingForJoin);
    EXPECT_EQ(Coins(), 700);
}

TEST_F(LightningDuel, AWinAfterTheHourCountsNothing) {
    Announce();
    Join();
    StartLevel();
    UseMagnet();
    engine->StepSeconds(3);
    EXPECT_TRUE(Duel().ShouldShowEventWarning());
    PassTime(3600);
    EXPECT_FALSE(Duel().ShouldShowEventWarning()) << "the level's score is worth nothing any more";
    WinAndLeave();
    ASSERT_TRUE(WaitForDialog<LightningDuelResultDialog>());
    EXPECT_EQ(Duel().CurrentProgress(), 0);
}

TEST_F(LightningDuel, AScoreWonOfflineSurvivesAKillAndADroppedLogin) {
    Announce();
    Join();
    StartLevel();
    server->SetReachable(false);
    UseMagnet();
    engine->StepSeconds(3);
    const int score = LightningDuelProgressService::Instance().Progress;
    ASSERT_GT(score, 0);
    Win();
    EXPECT_EQ(Duel().CurrentProgress(), score) << "a crash would lose what is stored later";
    engine->Step(5);  // the celebration has begun

    server->SetReachable(true);
    server->Order(Fault{Fault::TokenRevoked}.For<SyncMessage>());
    Restart();
    WaitForBackend();
    ASSERT_FALSE(server->HasOrderedFaults());
    WaitForBackend();
    EXPECT_EQ(Duel().CurrentProgress(), score);
    EXPECT_EQ(Duel().CurrentMeta()->Sync, SyncState::Synced);
    EXPECT_EQ(server->Received<SyncMessage>().back().progress(), score);
}

TEST_F(LightningDuel, TheOpponentStandsStillOffline) {
    Announce();
    Join();
    server->SetReachable(false);
    PassTime(1200);
    EXPECT_EQ(Opponent().Progress(), 0);
    server->SetReachable(true);
    PassTime(1);
    EXPECT_GT(Opponent().Progress(), 0);
}

TEST_F(LightningDuel, TheNextEventForcesTheClaimWhichIsPaidOnce) {
    Announce();
    Join();
    const int eventId = Duel().CurrentMeta()->Id;
    FinishWithLead(5);
    Restart(StandIn::Day);
    const auto* const result = WaitForDialog<LightningDuelResultDialog>();
    EXPECT_FALSE(result->CloseButton->Object()->IsActive());
    WaitForBackend();
    server->Order(Fault{Fault::NoConnection}.For<SyncMessage>());
    Tap("ClaimButton");
    Restart();
    ASSERT_TRUE(WaitForDialog<InfoDialog>());
    EXPECT_EQ(Coins(), 1700);
    EXPECT_EQ(Duel().CurrentMeta()->Id, eventId + 1);
    EXPECT_EQ(Duel().CurrentJoinPrice(), 0);
}

TEST_F(LightningDuel, AWinClaimedOnAnotherDeviceIsNotPaidAgain) {
    Announce();
    Join();
    FinishWithLead(5);
    LightningDuelMetaEntity claimed = *Duel().CurrentMeta();
    claimed.State = LightningDuelMetaEntity::StateClaimed;
    Backend().Send(std::make_shared<SyncLightningDuelProgressCommand>(claimed));
    WaitForBackend();

    Restart();
    Tap(Display);
    WaitForBackend();
    EXPECT_FALSE(TopDialog());
    EXPECT_EQ(Duel().GetState(), DuelState::WaitingForJoin);
    EXPECT_EQ(Coins(), 700);
}

TEST_F(LightningDuel, AServerThatMissedTheClaimDoesNotReopenTheDuel) {
    Announce();
    Join();
    FinishWithLead(5);
    WaitForBackend();
    server->Order(Fault{Fault::NoConnection}.For<SyncMessage>());
    Tap("ClaimButton");
    Backend().Send(std::make_shared<GetLightningDuelInfoCommand>(Duel().CurrentMeta()->Id));
    WaitForBackend();
    EXPECT_EQ(Duel().GetState(), DuelState::WaitingForJoin) << "the coins would be paid again";
    EXPECT_EQ(Duel().CurrentMeta()->Sync, SyncState::NeedSync);
}

TEST_F(LightningDuel, AnOlderRecordFromTheServerTakesNoPointsAway) {
    Announce();
    Join();
    const int eventId = Duel().CurrentMeta()->Id;
    LightningDuelMetaDao::Instance().FindByPrimaryKey(eventId)->Progress = 9;
    Backend().Send(std::make_shared<GetLightningDuelInfoCommand>(eventId));
    WaitForBackend();
    EXPECT_EQ(Duel().CurrentProgress(), 9);
    EXPECT_EQ(Duel().CurrentMeta()->Sync, SyncState::NeedSync);
}

TEST_F(LightningDuel, ALateAnswerOpensTheResultOnlyForAPlayerWhoWaitsForIt) {
    Announce();
    Join();
    FinishWithLead(5);
    Tap("CloseButton");
    WaitForBackend();
    const auto delayTheAnswer = [&] {
        server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 4}.For<SyncMessage>());
    };

    delayTheAnswer();
    Tap(Display);
    engine->StepSeconds(1);
    Tap(Display);
    engine->StepSeconds(1);
    EXPECT_EQ(TeamScreens::FloatingMessage(), "") << "there is a connection";
    ASSERT_TRUE(WaitForDialog<LightningDuelResultDialog>());
    Tap("CloseButton");

    delayTheAnswer();
    Tap(Display);
    Tap("SettingsPanel");
    WaitForBackend();
    EXPECT_TRUE(Shown<SettingsDialog>());
    TapBackdrop();

    delayTheAnswer();
    Tap(Display);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    WaitForBackend();
    EXPECT_FALSE(TopDialog());
}

TEST_F(LightningDuel, LastsAnHourOnAPhoneWhoseClockIsAhead) {
    const auto startEarlier = [](auto& reply) {
        reply.mutable_info()->set_starttime(reply.info().starttime() - 2 * StandIn::Hour);
    };
    Announce();
    server->Order(Fault::Edit<Messages::JoinLightningDuelResponseMessage>(startEarlier));
    Join();
    server->Order(Fault::Edit<Messages::GetLightningDuelInfoResponseMessage>(startEarlier));
    Restart(60);
    Backend().Send(std::make_shared<GetLightningDuelInfoCommand>(Duel().CurrentMeta()->Id));
    WaitForBackend();
    ASSERT_FALSE(server->HasOrderedFaults());
    EXPECT_EQ(Duel().GetState(), DuelState::Playing);
    EXPECT_NEAR(double(Opponent().RemainingTime()), 3540, 30);
}

TEST_F(LightningDuel, GoesOnWhenTheClockWasPastItsEndForAWhile) {
    Announce();
    Join();
    server->SetReachable(false);
    PassTime(StandIn::Hour);
    engine->StepSeconds(2);
    EXPECT_EQ(Duel().GetState(), DuelState::WaitingForClaim);
    PassTime(-StandIn::Hour);
    engine->StepSeconds(2);
    EXPECT_EQ(Duel().GetState(), DuelState::Playing) << "also without a network";
}

TEST_F(LightningDuel, NumbersAtTheEndOfTheirRangeDoNotOverflow) {
    Announce();
    server->Order(Fault::Edit<Messages::GetLightningDuelInfoResponseMessage>([](auto& reply) {
        reply.mutable_info()->set_starttime(INT_MAX);
        reply.mutable_info()->set_trycount(INT_MAX);
    }));
    Backend().Send(std::make_shared<GetLightningDuelInfoCommand>(Duel().CurrentMeta()->Id));
    WaitForBackend();
    EXPECT_EQ(Duel().CurrentMeta()->FinishTime, INT_MAX);
    EXPECT_EQ(Duel().CurrentDuelId(), INT_MAX);
}

TEST_F(LightningDuel, APaidJoinCostsItsPriceOnceWhateverHappensToIt) {
    LoseTheFreeDuel();

    server->Order(Fault{Fault::NoConnection}.For<JoinMessage>());
    Tap("ActionButton");
    WaitFor(InfoDialog::State::Join);
    EXPECT_EQ(Coins(), 700) << "refused";

    server->Order(Fault{Fault::TokenRevoked}.For<JoinMessage>());
    Tap("ActionButton");
    WaitForBackend();
    engine->StepSeconds(2);
    EXPECT_EQ(Coins(), 700) << "the player was dropped and logged in again";

    server->Order(Fault{Fault::OutOfSync}.For<Messages::SyncInventoryMessage>());
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 0.5}.For<Messages::SyncFullMessage>());
    Tap(Display);
    Tap("ActionButton");
    WaitForBackend();
    engine->StepSeconds(2);
    EXPECT_EQ(Coins(), 700) << "dropped for a full sync";

    server->Order(Fault{Fault::ReplyLost}.For<JoinMessage>());
    Tap(Display);
    Tap("ActionButton");
    engine->StepSeconds(1);
    EXPECT_EQ(Coins(), 200);
    Restart();
    EXPECT_EQ(Coins(), 700) << "killed while it waited for the reply";

    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 5}.For<JoinMessage>());
    Tap(Display);
    Tap("ActionButton");
    SceneManager::Instance().OpenMainScene();
    WaitForBackend();
    Restart();
    EXPECT_EQ(Coins(), 200) << "joined, though the home scene opened before the reply";
    EXPECT_EQ(Duel().CurrentTryCount(), 2);
}

TEST_F(LightningDuel, AReplyAfterTheSearchGaveUpStillStartsTheDuel) {
    LoseTheFreeDuel();
    server->Order(Fault{Fault::Silence});  // holds the queue for ten seconds
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 8}.For<JoinMessage>());
    Inventory().SendInventoryToBackend();
    Tap("ActionButton");
    WaitFor(InfoDialog::State::Join);
    Tap("ActionButton");
    WaitFor(InfoDialog::State::Playing);
    EXPECT_EQ(Coins(), 200);
    EXPECT_EQ(Duel().CurrentTryCount(), 2);
}

TEST_F(LightningDuel, ADialogOverTheFoundOpponentDoesNotHoldUpTheDuel) {
    Announce();
    Tap("ActionButton");
    WaitFor(InfoDialog::State::Found);
    engine->StepSeconds(0.2f);
    OpenDialog<GameQuitDialog>();
    engine->StepSeconds(0.5f);
    DialogService::Instance().CloseCurrentDialog();
    WaitFor(InfoDialog::State::Playing);
    Tap("CloseButton");
    ExpectFreeLocks();
}

TEST_F(LightningDuel, ThePointsOfALevelLandOnTheDisplayWithAPulse) {
    Announce();
    Join();
    Tap("CloseButton");
    WithHaptics& phone = WithHaptics::Install();
    auto& display = *MainSceneUI::Instance().Panels->EventDisplayPanelLeft->FindDisplay<LightningDuelEventDisplay>();
    display.StartRoutine(display.PlayProgressSequence(3));
    engine->StepSeconds(0.6f);
    EXPECT_TRUE(phone.Pulses.empty());
    engine->StepSeconds(0.4f);
    EXPECT_EQ(phone.Pulses.size(), 1u);
}

TEST_F(LightningDuel, TooFewCoinsLeadToTheShopAndNoFurther) {
    LoseTheFreeDuel();
    Inventory().SetCoins(499);
    Tap("ActionButton");
    ASSERT_TRUE(engine->StepUntil([] { return !Shown<InfoDialog>(); }));
    Tap("CloseButton");
    WaitFor(InfoDialog::State::Join);
    EXPECT_EQ(Coins(), 499);
    EXPECT_EQ(server->Received<JoinMessage>().size(), 1u);
}

TEST_F(LightningDuel, JoiningClosesAnHourBeforeTheEnd) {
    Announce();
    const int64_t end = LightningDuelEventDao::Instance().GetActiveEntry()->FinishTime;
    SetNow(end - 3601);
    EXPECT_EQ(Duel().GetState(), DuelState::WaitingForJoin);
    SetNow(end - 3600);
    EXPECT_EQ(Duel().GetState(), DuelState::NotAvailable);
    Tap("ActionButton");
    EXPECT_FALSE(TopDialog());
    EXPECT_TRUE(server->Received<JoinMessage>().empty());
}

TEST_F(LightningDuel, ADamagedOpponentCountsAsNone) {
    Announce();
    Join();
    const auto meta = LightningDuelMetaDao::Instance().GetLatestJoinedEntry();
    meta->OpponentData = "not Base64!";
    LightningDuelMetaDao::Instance().UpdateEntity(meta);
    Restart();
    EXPECT_EQ(Duel().GetState(), DuelState::WaitingForJoin);
}

TEST_F(LightningDuelFaults, Commands) {
    Announce();
    Join();
    Tap("CloseButton");
    const auto meta = *Duel().CurrentMeta();
    const auto keepsTheDuel = [&](bool, bool) {
        EXPECT_TRUE(Duel().IsInPlayingState());
        EXPECT_EQ(Duel().CurrentMeta()->OpponentData, meta.OpponentData);
    };
    RunFaults({.make = [&] { return std::make_shared<GetLightningDuelInfoCommand>(meta.Id); }, .check = keepsTheDuel});
    const auto record = [&] { return LightningDuelMetaDao::Instance().FindByPrimaryKey(meta.Id); };
    RunFaults({.make =
                   [&] {
                       ++record()->Progress;
                       record()->Sync = SyncState::NeedSync;
                       LightningDuelMetaDao::Instance().UpdateEntity(record());
                       return std::make_shared<SyncLightningDuelProgressCommand>(*record());
                   },
               .check = keepsTheDuel,
               .isUnsent = [&] { return record()->Sync == SyncState::NeedSync; }});
}

TEST_F(LightningDuelFaults, Join) {
    Announce();
    Tap("CloseButton");
    const int eventId = Duel().CurrentMeta()->Id;
    std::vector<int> statuses;
    bool isJoined = false;
    const auto make = [&] {
        statuses.clear();
        return std::make_shared<JoinLightningDuelCommand>(eventId, 54, 0,
                                                          [&](int status) { statuses.push_back(status); });
    };
    const auto check = [&](bool, bool isAnswered) {
        isJoined |= isAnswered;
        EXPECT_EQ(statuses, std::vector{isAnswered ? Command::ResultSuccess : Command::ResultConnectionFailure});
        EXPECT_EQ(Duel().IsInPlayingState(), isJoined);
        EXPECT_EQ(Duel().CurrentMeta()->TryCount, isJoined ? 1 : 0);  // a join whose reply was lost counts once
    };
    RunFaults({.make = make, .check = check});
}
