#include "analytics/SentEvents.h"
#include "data/inventory/LifeService.h"
#include "events/DuckRaceGame.h"
#include "events/duck_race/DuckRaceProgressService.h"
#include "game/WholeGame.h"
#include "protocol/events/joinDuckRaceMessage.pb.h"
#include "protocol/events/joinDuckRaceResponseMessage.pb.h"

using DuckRace = DuckRaceGame<WholeGame>;
namespace Messages = Tessar::Protobuf::Messages;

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
    ExpectNoErrors();
}

TEST_F(DuckRace, ALostJoinIsRepeatedAndALostRaceEndsOnClosing) {
    Announce("[5]");
    server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinDuckRaceMessage>());
    Join();
    EXPECT_TRUE(Race().IsPlaying());
    ASSERT_TRUE(engine->StepUntil([] { return !Race().IsJoinPending(); }, 30));
    EXPECT_EQ(Race().CurrentTryCount(), 1);

    PassTime(4 * 3600);
    engine->StepSeconds(4);
    EXPECT_EQ(Race().GetState(), DuckRaceState::OthersFinished);
    Tap("Bottom/PlayButton");
    EXPECT_TRUE(WaitForDialog<DuckRaceJoinDialog>());
    EXPECT_EQ(SentEvents("DuckRaceResult").size(), 1u);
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

TEST_F(DuckRace, AnUnclaimedPrizeKeepsItsRankAndGoesBeforeTheNextRace) {
    Announce("[1]");
    Join();
    const int raceId = Race().GetEventId();
    Race().OnLevelWon(0, 1);
    server->SetReachable(false);
    PassTime(2 * StandIn::Day);
    UserService::Instance().WinLevel(1, 0);  // long after the opponents have finished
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

TEST_F(DuckRace, AWinDoesNotCountAfterTheEndAndTheTrySurvivesANewLogin) {
    Announce("[5]");
    Join();
    Race().OnLevelWon(0, 1);
    const int userId = UserId();
    UserService::SetUser(0);
    EXPECT_EQ(Race().CurrentTry(), nullptr);
    UserService::SetUser(userId);
    ASSERT_TRUE(Race().IsPlaying());

    server->SetReachable(false);
    PassTime(2 * StandIn::Day);
    Race().OnLevelWon(0, 1);
    EXPECT_EQ(Race().GetState(), DuckRaceState::DurationFinished);
    EXPECT_EQ(Race().CurrentTry()->Progress, 1);
}
