#include "analytics/SentEvents.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/touch/ActionButton.h"
#include "backend/FaultTable.h"
#include "data/inventory/LifeService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "event_ui/duck_race/DuckRaceBanner.h"
#include "event_ui/duck_race/DuckRaceEventDisplay.h"
#include "event_ui/duck_race/DuckRaceRewardInfoBubble.h"
#include "event_ui/duck_race/track/DuckRaceLane.h"
#include "events/DuckRaceGame.h"
#include "events/duck_race/DuckRaceBubbleProcessorService.h"
#include "events/duck_race/DuckRaceCommandHelper.h"
#include "events/duck_race/DuckRaceCommands.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "game/Buttons.h"
#include "game/WholeGame.h"
#include "home/parties/PartyFlowTasks.h"
#include "home/parties/list/PartyDialog.h"
#include "home/prompts/GameQuitDialog.h"
#include "protocol/events/duckRaceInfoResponseMessage.pb.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"
#include "protocol/events/joinDuckRaceMessage.pb.h"
#include "protocol/events/joinDuckRaceResponseMessage.pb.h"
#include "protocol/events/setDuckRaceStateMessage.pb.h"

using DuckRace = DuckRaceGame<WholeGame>;
using DuckRaceFaults = DuckRaceGame<FaultTable>;

TEST_F(DuckRace, FromTheAnnouncementToTheNextRace) {
    const auto shownRank = [] { return DuckRaceEventDisplay::Find()->CounterText->GetText(); };
    Announce("[2]");
    const int raceId = Race().GetEventId();
    server->Order(Fault::Edit<Messages::JoinDuckRaceResponseMessage>([](auto& reply) {
        for (auto& opponent : *reply.mutable_info()->mutable_opponents()->mutable_opponents()) {
            opponent.set_interval(0, 60);
            opponent.set_interval(1, 3600);
        }
    }));
    Join();
    Tap("CloseButton");
    Collect();
    PassTime(60);
    engine->StepSeconds(2);
    EXPECT_EQ(shownRank(), "5");

    EnterLevel();
    Lose();
    EXPECT_EQ(Race().CurrentTry()->Progress, 0);
    Tap("RetryButton");
    engine->StepSeconds(1);
    server->SetReachable(false);
    WinAndLeave();
    engine->StepSeconds(4);
    EXPECT_EQ(Race().CurrentTry()->Progress, 1);

    server->SetReachable(true);
    WinWithMovesLeft(1);
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    WaitForBackend();
    EXPECT_EQ(server->Received<Messages::SetDuckRaceStateMessage>().back().progress(), 2);
    EXPECT_EQ(shownRank(), "1");
    Tap("ClaimButton");
    Collect();
    ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    EXPECT_EQ(SentEvents("DuckRaceRewardClaim").size(), 1u);

    Restart(Race().RemainingTime() + 60);
    ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    EXPECT_EQ(Race().GetEventId(), raceId + 1);
    Tap("CloseButton");
    engine->StepSeconds(1);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(DuckRace, TheFinishFitsEveryScreen) {
    for (const ScreenSize size : {ScreenSize{1080, 2340}, {1536, 2048}, {800, 1280}}) {
        SCOPED_TRACE(size.width);
        screen = size;
        Announce("[5]");
        Join();
        const DuckRaceInfoDialog& race = *Shown<DuckRaceInfoDialog>();
        const Rect line = race.FinishLineTransform->GetComponentsBelow<SpriteRenderer>().front()->Bounds();
        EXPECT_NEAR(race.Lanes.front()->TrophyContainer->Position().x, line.Center().x, line.Size().x / 4);

        PassTime(LostRaceSeconds);
        engine->StepSeconds(4);
        ASSERT_EQ(Race().GetState(), DuckRaceState::OthersFinished);
        for (const auto& lane : race.Lanes)
            EXPECT_LT(lane->Duck->OpponentDuckBody->GetComponent<SpriteRenderer>()->Bounds().max.x,
                      CameraService::Instance().ScreenWidth / 2);
    }
}

/// A late purchase's result opens over the race.
TEST_F(DuckRace, ItsDialogsCanBeUsedAfterAnotherOneHasCoveredThemInMidPopIn) {
    const auto cover = [this] {
        engine->StepSeconds(0.1f);
        DialogBase* const above = OpenDialog<GameQuitDialog>();
        engine->StepSeconds(1);
        above->Close();
    };
    Announce("[2]");
    cover();
    Race().SetTutorialShown(true);
    Tap("Body/PlayButton");
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    cover();
    Tap("CloseButton");
    EXPECT_FALSE(Shown<DuckRaceInfoDialog>());
}

TEST_F(DuckRace, AWinSurvivesKillsAndIsPaidOnce) {
    Announce("[1,8]");
    Join();
    LeaveForLevel();
    Win();
    engine->StepUntil([] { return Race().IsFinished(); });
    Restart(3600);
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    EXPECT_EQ(DuckRaceProgressService::Instance().GetCurrentPlayerProgress().rank, 1);
    Tap("ClaimButton");
    engine->StepSeconds(1);
    Restart();
    WaitForBackend();
    EXPECT_EQ(Race().GetState(), DuckRaceState::WaitingForJoin);
    EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 900, 60);
    EXPECT_EQ(SentEvents("DuckRaceRewardClaim").size(), 1u);

    Tap("DuckButton");
    Join();
    EXPECT_EQ(Race().CurrentDifficulty(), 2);
    EXPECT_EQ(Race().GetMaxStep(), 8);
    EXPECT_FALSE(Race().IsWelcomeGiftDue());
    ExpectNoErrors();
}

TEST_F(DuckRace, AClaimThatTheServerMissedStillRaisesTheNextStage) {
    Announce("[1,8]");
    Join();
    Race().OnLevelWon();
    engine->StepSeconds(3);
    server->Order(Fault{Fault::HttpError}.For<Messages::SetDuckRaceStateMessage>().Times(2));
    Tap("ClaimButton");
    Collect();
    ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    WaitForBackend();
    ASSERT_FALSE(server->HasOrderedFaults());
    DuckRaceCommandHelper::GetCurrentEventMeta();
    WaitForBackend();
    EXPECT_EQ(Race().GetState(), DuckRaceState::WaitingForJoin) << "the chest would be paid again";
    Join();
    WaitForBackend();
    EXPECT_EQ(Race().CurrentDifficulty(), 2);
    EXPECT_EQ(Race().GetMaxStep(), 8);
}

TEST_F(DuckRace, AReportThatWasDelayedDoesNotReopenTheRace) {
    Announce("[5]");
    Join();
    const auto delayed = std::make_shared<SetDuckRaceStateCommand>(*Race().CurrentTry());
    Race().EndCurrentTry();
    TessarBackendService::Instance().Send(delayed);
    WaitForBackend();
    EXPECT_EQ(server->Received<Messages::SetDuckRaceStateMessage>().back().state(),
              DuckRaceMetaEntity::StateResultsSeen);
}

/// Of all ducks together.
static int Steps() {
    int sum = 0;
    for (const DuckRaceProgress& lane : DuckRaceProgressService::Instance().CurrentProgresses) sum += lane.currentStep;
    return sum;
}

TEST_F(DuckRace, StartsWithTheJoinWhateverTheDevicesClockSays) {
    for (const int hoursAhead : {2, -3}) {
        for (const bool isReplyLost : {false, true}) {
            SCOPED_TRACE(Format("{0} hours ahead, reply lost: {1}", hoursAhead, isReplyLost));
            server->secondsAhead = 0;
            Announce("[40]");
            PassTime(6 * StandIn::Hour);
            ShiftDeviceClock(hoursAhead * StandIn::Hour);
            if (isReplyLost) server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinDuckRaceMessage>());
            Join();
            Restart();
            WaitForBackend();
            ASSERT_FALSE(Race().IsJoinPending());
            EXPECT_EQ(Steps(), 0);

            Restart(StandIn::Hour);
            WaitForBackend();
            EXPECT_TRUE(Race().IsPlaying());
            EXPECT_GT(Steps(), 10);
            EXPECT_LT(Steps(), 50);
        }
    }
}

TEST_F(DuckRace, FollowsAnEndThatTheServerMoves) {
    const auto endIn = [](int64_t hours) {
        const auto race = DuckRaceEventDao::Instance().GetActiveEntry();
        Race().OnEventListReceived({std::make_shared<DuckRaceEventEntity>(
            race->Id, race->StartTime, int(Now() + hours * StandIn::Hour), R"({"difficultyTargets":[40]})")});
    };
    Announce("[40]");
    endIn(2);
    Join();
    endIn(24);
    const auto stepsAfter = [this](int64_t hours) {
        PassTime(hours * StandIn::Hour);
        engine->StepSeconds(2);
        return Steps();
    };
    const int stepsAtTheOldEnd = stepsAfter(2);
    EXPECT_GT(stepsAfter(3), stepsAtTheOldEnd);

    endIn(1);
    stepsAfter(2);
    EXPECT_EQ(Race().GetState(), DuckRaceState::DurationFinished);
}

TEST_F(DuckRace, GoesOnWhenTheClockWasPastItsEndForAWhile) {
    for (const int64_t ahead : {LostRaceSeconds, 2 * StandIn::Day}) {
        SCOPED_TRACE(ahead);
        Announce("[5]");
        Join();
        Race().OnLevelWon();
        ShiftDeviceClock(ahead);
        Restart();
        WaitForBackend();
        EXPECT_TRUE(Race().IsFinished());
        ShiftDeviceClock(-ahead);
        Restart();
        WaitForBackend();
        EXPECT_TRUE(Race().IsPlaying());
        EXPECT_EQ(DuckRaceProgressService::Instance().GetCurrentPlayerProgress().rank, 1);

        PassTime(LostRaceSeconds);
        engine->StepSeconds(2);
        EXPECT_EQ(Race().GetState(), DuckRaceState::OthersFinished);
    }
}

TEST_F(DuckRace, AFinishOnAnotherDeviceKeepsItsPlace) {
    Announce("[2]");
    Join();
    Race().OnLevelWon();
    PassTime(600);
    // The other device has just won the second level, when one opponent had finished.
    UserPropertiesDao::Instance().SetLastLevelWonTime(int(Now()));
    server->Order(Fault::Edit<Messages::DuckRaceInfoResponseMessage>([](auto& reply) {
        reply.mutable_info()->set_progress(2);
        auto& opponents = *reply.mutable_info()->mutable_opponents()->mutable_opponents();
        for (auto& opponent : opponents) opponent.set_interval(0, 2 * StandIn::Hour);
        opponents[0].set_interval(0, 60);
        opponents[0].set_interval(1, 60);
    }));
    DuckRaceCommandHelper::GetCurrentEventMeta();
    WaitForBackend();
    EXPECT_EQ(Race().GetState(), DuckRaceState::PlayerFinished);
    EXPECT_EQ(DuckRaceProgressService::Instance().GetCurrentPlayerProgress().rank, 2);

    // It wins another one after all opponents have finished.
    PassTime(StandIn::Day);
    UserPropertiesDao::Instance().SetLastLevelWonTime(int(Now()));
    Restart();
    EXPECT_EQ(DuckRaceProgressService::Instance().GetCurrentPlayerProgress().rank, 2);
}

TEST_F(DuckRace, ALostJoinIsRepeatedAndALostRaceEndsOnClosing) {
    Announce("[5]");
    server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinDuckRaceMessage>());
    Join();
    EXPECT_TRUE(Race().IsPlaying());
    ASSERT_TRUE(engine->StepUntil([] { return !Race().IsJoinPending(); }, 30));
    EXPECT_EQ(Race().CurrentTryCount(), 1);

    PassTime(12 * StandIn::Hour);
    engine->StepSeconds(4);
    EXPECT_TRUE(Race().IsPlaying()) << "nobody loses a race while asleep";
    PassTime(LostRaceSeconds - 12 * StandIn::Hour);
    engine->StepSeconds(4);
    EXPECT_EQ(Race().GetState(), DuckRaceState::OthersFinished);
    Tap("Bottom/PlayButton");
    EXPECT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    EXPECT_EQ(SentEvents("DuckRaceResult").size(), 1u);
}

TEST_F(DuckRace, TheBannerCutsLongNames) {
    OpenHome(41);
    auto& racer = CreateFromTemplate<DuckRaceBannerUser>("UI/DuckRace/DuckRaceBanner/User", nullptr);
    const std::pair<const char*, const char*> names[] = {
        {"Robin", "Robin"}, {"Robin P", "Robin."}, {"Amir P", "Amir."}};
    for (const auto& [name, shown] : names) {
        DuckRaceProgress progress;
        progress.name = name;
        progress.initialized = true;
        racer.Initialize(progress);
        EXPECT_EQ(racer.OpponentNameText->GetText(), shown);
    }
}

TEST_F(DuckRace, AnOpenPrizeBubbleMakesWayForWhatComesNext) {
    const auto isOpen = [] {
        const SceneObject& race = *Shown<DuckRaceInfoDialog>()->Object();
        return race.GetComponentBelow<DuckRaceRewardInfoBubble>(Inactive::Include)->Object()->IsActive();
    };
    const auto open = [&] {
        const auto isVisible = [](const auto& lane) { return lane->Trophy->Trophy->IsActiveInHierarchy(); };
        Tap(*(*std::ranges::find_if(Shown<DuckRaceInfoDialog>()->Lanes, isVisible))->Trophy->TrophyButton);
        engine->StepSeconds(0.5f);
        EXPECT_TRUE(isOpen());
    };
    Announce("[2]");
    server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinDuckRaceMessage>());
    Join();
    server->Order(Fault::Edit<Messages::JoinDuckRaceResponseMessage>([](auto& reply) {
        auto& opponents = *reply.mutable_info()->mutable_opponents()->mutable_opponents();
        for (auto& opponent : opponents) opponent.set_interval(0, StandIn::Day);
        opponents[0].set_interval(0, 60);
        opponents[0].set_interval(1, 3600);
    }));
    open();
    ASSERT_TRUE(engine->StepUntil([] { return !Race().IsJoinPending(); }, 30));
    engine->StepSeconds(0.5f);
    EXPECT_FALSE(isOpen()) << "the opponents swim in";

    PassTime(60);
    engine->StepSeconds(4);
    open();
    PassTime(3600);
    engine->StepSeconds(4);
    EXPECT_FALSE(isOpen()) << "a trophy has burst";

    open();
    Tap("Bottom/PlayButton");
    engine->StepSeconds(0.5f);
    EXPECT_FALSE(isOpen()) << "the welcome gift shows";
}

/// The tournament's bubble is of the same kind.
TEST_F(DuckRace, TheBubblesHaveASlotForEachPrize) {
    OpenHome(41);
    const auto countSlots = [](const std::string& path, const std::function<RewardList(int rank)>& rewardsOfRank) {
        SCOPED_TRACE(path);
        const auto& bubble = CreateFromTemplate<DuckRaceRewardInfoBubble>(path, nullptr);
        ASSERT_EQ(bubble.RewardContainers.size(), 3u);
        for (int rank = 1; rank <= 3; ++rank)
            EXPECT_EQ(bubble.RewardContainers[size_t(rank - 1)]->ChildCount(), int(rewardsOfRank(rank).size())) << rank;
    };
    for (int difficulty = 1; difficulty <= 3; ++difficulty)
        countSlots(Format("UI/DuckRace/DuckRaceInfoDialog/DuckRaceRewardInfoBubbleDifficulty{0}", difficulty),
                   [&](int rank) { return Race().GetRewards(rank, difficulty)->Rewards; });
    countSlots("UI/TrophyTournament/RewardInfoBubble", RewardDataUtils::GetTrophyTournamentRewards);
}

TEST_F(DuckRace, ShortListsOfOpponentsAndStepsRunUntilTimeIsUp) {
    Announce("[5]");
    server->Order(Fault::Edit<Messages::JoinDuckRaceResponseMessage>([](auto& reply) {
        auto& opponents = *reply.mutable_info()->mutable_opponents()->mutable_opponents();
        opponents.DeleteSubrange(2, 2);
        opponents[0].clear_interval();
    }));
    Join();
    PassTime(2 * StandIn::Day);
    engine->StepSeconds(4);
    EXPECT_EQ(Race().GetState(), DuckRaceState::DurationFinished);
    ExpectNoErrors();
}

TEST_F(DuckRace, ARaceWithoutDataAndWithTooManyOpponentsRunsWithTheDefaults) {
    server->Calendar()[Kind::DuckRace].data = "";
    OpenWithEvents({Kind::DuckRace}, 41);
    UserService::Instance().SetNickname("Robin");
    ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    EXPECT_EQ(Race().CurrentDifficultyTarget(), 15);

    server->Order(Fault::Edit<Messages::JoinDuckRaceResponseMessage>([](auto& reply) {
        reply.mutable_info()->set_startmainlevel(INT_MAX);
        auto& opponents = *reply.mutable_info()->mutable_opponents();
        for (auto& opponent : *opponents.mutable_opponents()) std::ranges::fill(*opponent.mutable_interval(), 1800);
        opponents.mutable_opponents(0)->set_nickname("two\nlines" + std::string(10'000, 'W'));
        opponents.MergeFrom(std::remove_cvref_t<decltype(opponents)>(opponents));
    }));
    Join();
    EXPECT_EQ(DuckRaceProgressService::Instance().CurrentProgresses.size(), 5u);
    const auto labels = TopDialog()->Object()->GetComponentsBelow<Text>();
    const auto isMarked = [](const Text* label) { return label->GetText().find("two l") != std::string::npos; };
    EXPECT_EQ(std::ranges::count_if(labels, isMarked), 1);
    PassTime(8 * StandIn::Hour);
    engine->StepSeconds(4);
    EXPECT_EQ(Race().GetState(), DuckRaceState::OthersFinished);
    ExpectNoErrors();
}

TEST_F(DuckRace, StepsWonBeforeTheJoinIsAnsweredCountExceptForTheLast) {
    Announce("[5]");
    server->Order(Fault{Fault::NoConnection}.For<Messages::JoinDuckRaceMessage>().Times(Fault::Always));
    Join();
    for (int wins = 0; wins < 8; ++wins) Race().OnLevelWon();
    EXPECT_EQ(Race().GetState(), DuckRaceState::Playing);
    EXPECT_EQ(DuckRaceProgressService::Instance().GetCurrentPlayerProgress().currentStep, 4);
    DuckRaceCommandHelper::TrySyncSetStateCommand();
    WaitForBackend();
    EXPECT_TRUE(server->Received<Messages::SetDuckRaceStateMessage>().empty()) << "the server knows no such try yet";

    server->ClearFaults();
    ASSERT_TRUE(engine->StepUntil([] { return !Race().IsJoinPending(); }, 60));
    WaitForBackend();
    EXPECT_EQ(Race().CurrentTry()->Progress, 4);
    EXPECT_EQ(server->Received<Messages::SetDuckRaceStateMessage>().back().progress(), 4);
    Race().OnLevelWon();
    EXPECT_EQ(Race().GetState(), DuckRaceState::PlayerFinished);
}

TEST_F(DuckRace, AnUnclaimedPrizeKeepsItsRankAndGoesBeforeTheNextRace) {
    Announce("[1]");
    server->Order(Fault::Edit<Messages::JoinDuckRaceResponseMessage>(
        [](auto& reply) { reply.mutable_info()->set_trycount(1); }));  // without a difficulty
    Join();
    const int raceId = Race().GetEventId();
    Race().OnLevelWon();
    server->SetReachable(false);
    PassTime(2 * StandIn::Day);
    UserService::Instance().WinLevel();  // long after the opponents have finished
    server->SetReachable(true);
    Restart();
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    EXPECT_EQ(Race().GetEventId(), raceId);
    EXPECT_EQ(DuckRaceProgressService::Instance().GetCurrentPlayerProgress().rank, 1);

    engine->StepSeconds(3);
    Tap("CloseButton");
    Collect();
    ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    EXPECT_EQ(Race().GetEventId(), raceId + 1);
    EXPECT_EQ(SentEvents("DuckRaceRewardClaim").size(), 1u);
    ExpectNoErrors();
}

TEST_F(DuckRace, TheNextRaceWaitsForTheRunningOneThatItOverlaps) {
    for (const bool hasSameDates : {false, true}) {
        SCOPED_TRACE(hasSameDates);
        Announce("[2]");
        Join();
        Race().SetWelcomeGiftGiven();
        const int raceId = Race().GetEventId();
        server->Order(Fault::Edit<Messages::EventInfoResponseMessage>([hasSameDates](auto& reply) {
                          reply.mutable_events(1)->set_startdate(reply.events(0).startdate());
                          if (hasSameDates) reply.mutable_events(1)->set_enddate(reply.events(0).enddate());
                      }).Times(Fault::Always));
        Restart();  // the list arrives
        WaitForBackend();
        Restart();
        engine->StepSeconds(3);
        ASSERT_TRUE(Race().ShouldForceRewardClaim());
        EXPECT_FALSE(TopDialog()) << "there is no result yet";

        for (int wins = 0; wins < 2; ++wins) Race().OnLevelWon();
        Restart();
        ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
        engine->StepSeconds(3);
        Tap("CloseButton");
        Collect();
        ASSERT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
        EXPECT_EQ(Race().GetEventId(), raceId + 1);
        EXPECT_EQ(SentEvents("DuckRaceRewardClaim").size(), 1u);
        server->ClearFaults();
    }
}

TEST_F(DuckRace, AWinDoesNotCountAfterTheEndAndTheTrySurvivesANewLogin) {
    Announce("[5]");
    Join();
    Race().OnLevelWon();
    const int userId = UserId();
    UserService::SetUser(0);
    EXPECT_EQ(Race().CurrentTry(), nullptr);
    UserService::SetUser(userId);
    ASSERT_TRUE(Race().IsPlaying());

    server->SetReachable(false);
    PassTime(2 * StandIn::Day);
    Race().OnLevelWon();
    EXPECT_EQ(Race().GetState(), DuckRaceState::DurationFinished);
    EXPECT_EQ(Race().CurrentTry()->Progress, 1);
}

TEST_F(DuckRace, TheFirstJoinLeadsThroughTheTutorialToOneGift) {
    Announce("[5]");
    Tap("Body/PlayButton");
    ASSERT_TRUE(WaitForDialog<DuckRaceTutorialDialog>());
    engine->StepSeconds(1);
    engine->Tap({0, 0});
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    engine->StepSeconds(3);
    Tap("CloseButton");
    Collect();
    Tap("DuckButton");
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    Tap("CloseButton");
    EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 900, 60);
    EXPECT_EQ(SentEvents("DuckRaceEnter").size(), 1u);
    ExpectNoErrors();
}

TEST_F(DuckRace, TheNextAnnouncementWaitsForTheGift) {
    Announce("[5]");
    Join();
    TopDialog()->Close();  // as when another event's dialog takes its place
    Tap("DuckButton");
    ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
    std::make_shared<ShowPartyDialogFlowTask>()->Register();
    Tap("CloseButton");
    engine->StepSeconds(3);
    EXPECT_FALSE(TopDialog());
    Collect();
    EXPECT_TRUE(WaitForDialog<PartyDialog>());
}

TEST_F(DuckRace, WhoeverTapsOnSeesAllOfItsRules) {
    for (const float gap : {0.2f, 0.3f, 0.4f}) {
        SCOPED_TRACE(gap);
        Announce("[5]");
        engine->StepSeconds(1);
        const Vec2 place = MiddleOf(*Shown<DuckRaceJoinDialog>()->PlayButton);
        engine->Tap(place);
        ASSERT_TRUE(Shown<DuckRaceTutorialDialog>());
        bool isLastPanelThere = false;
        while (const auto* const rules = Shown<DuckRaceTutorialDialog>()) {
            engine->StepSeconds(gap);
            isLastPanelThere = rules->Panels.back()->LocalScale().x == 1;
            engine->Tap(place);
        }
        EXPECT_TRUE(isLastPanelThere);
    }
}

TEST_F(DuckRace, TheGiftWaitsForNoAnswerAndSurvivesAKill) {
    for (const bool isKilled : {false, true}) {
        Announce("[5]");
        server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinDuckRaceMessage>());
        Join();
        if (isKilled) {
            Restart();
            ASSERT_TRUE(WaitForDialog<DuckRaceInfoDialog>());
        }
        Tap("CloseButton");
        Collect();
        EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 900, 60);
    }
}

TEST_F(DuckRace, EachPieceOfNewsGetsOneBubble) {
    using enum DuckRaceBubbleType;
    Announce("[7]");
    Join();  // the open dialog keeps the home lane from showing the bubbles
    DuckRaceBubbleProcessorService& bubbles = DuckRaceBubbleProcessorService::Instance();
    const std::optional<DuckRaceBubbleType> byStep[] = {YouPassed, {}, RandomMessage, RemainingStep, {}};
    for (const auto& expected : byStep) {
        Race().OnLevelWon();
        SCOPED_TRACE(Race().CurrentTry()->Progress);
        EXPECT_EQ(bubbles.GetDueBubble(), expected);
        if (expected) bubbles.Save(*expected);
        EXPECT_EQ(bubbles.GetDueBubble(), std::nullopt);
    }
    PassTime(3600);
    engine->StepSeconds(2);
    EXPECT_EQ(bubbles.GetDueBubble(), YouHaveBeenPassedBy);
}

TEST_F(DuckRace, NoNotificationCallsThePlayerBackAfterTheEnd) {
    const auto isAnyPending = [this] {
        engine->Pause(true);
        const std::string pending = Files::Read(LocalNotificationScheduler::FilePath()).value_or("");
        engine->Pause(false);
        return pending.find("just passed you") != std::string::npos;
    };
    Announce("[7]");
    Join();
    for (int step = 0; step < 5; ++step) Race().OnLevelWon();
    EXPECT_TRUE(isAnyPending());
    const int64_t end = Now() + Race().RemainingTime();
    const auto nextPass = [] { return DuckRaceProgressService::Instance().GetNextPassingOpponentTime(); };
    for (int passes = 0; passes < 4 && nextPass() < end; ++passes) SetNow(nextPass() + 1);
    ASSERT_GT(nextPass(), end);
    EXPECT_FALSE(isAnyPending());
}

TEST_F(DuckRaceFaults, AJoinWhoseAnswerCannotBeStoredCountsAsFailed) {
    Announce("[5]");
    DuckRaceMetaEntity record;
    record.Id = Race().GetEventId();
    int failures = 0;
    Backend().Send(std::make_shared<JoinDuckRaceCommand>(
        record, 0, [](const auto&) { throw std::runtime_error("no space"); }, [&] { ++failures; }));
    WaitForBackend();
    EXPECT_EQ(failures, 1);
}

TEST_F(DuckRaceFaults, Commands) {
    Announce("[40]");
    Join();
    Tap("CloseButton");
    Collect();
    int steps = 0;
    const auto keepsTheTry = [&](bool, bool) {
        ASSERT_TRUE(Race().IsPlaying());
        EXPECT_EQ(Race().CurrentTryCount(), 1);
        EXPECT_EQ(Race().CurrentTry()->Progress, steps);
    };
    RunFaults({.make =
                   [&] {
                       Race().OnLevelWon();
                       ++steps;
                       return std::make_shared<SetDuckRaceStateCommand>(*Race().CurrentTry());
                   },
               .check = keepsTheTry,
               .isUnsent = [] { return Race().CurrentTry()->Sync != 0; }});
    RunFaults(
        {.make = [] { return std::make_shared<GetDuckRaceInfoCommand>(Race().GetEventId()); }, .check = keepsTheTry});

    int successes = 0, failures = 0;
    RunFaults({.make =
                   [&] {
                       successes = failures = 0;
                       return std::make_shared<JoinDuckRaceCommand>(
                           *Race().CurrentTry(), 0, [&](const auto&) { ++successes; }, [&] { ++failures; });
                   },
               .check =
                   [&](bool, bool isAnswered) {
                       EXPECT_EQ(successes, isAnswered ? 1 : 0);
                       EXPECT_EQ(failures, isAnswered ? 0 : 1);
                   }});
}
