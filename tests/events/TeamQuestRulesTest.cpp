/*
 * Checks the team quest's rules without its screens: who may take part, what a finished quest or a
 * chest pays, and what survives faults, restarts, clock changes and a change of user. A typical
 * test opens the event, puts the player or the mates on a quest, orders a fault and compares the
 * service's state, the coins and the messages the server received. A fault has to be ordered
 * before the request it is meant for. The board belongs to the server, so the player's side learns
 * of a change there through Refresh or Restart.
 */
#include "analytics/SentEvents.h"
#include "backend/FaultTable.h"
#include "data/inventory/LifeService.h"
#include "events/QuestGame.h"
#include "events/team_quest/TeamQuestCommands.h"
#include "protocol/events/getTeamQuestInfoResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimMessage.pb.h"

using TeamQuestRules = WithQuest<WholeGame>;
using SyncQuest = Messages::SyncTeamQuestActiveQuestMessage;
using SyncChests = Messages::SyncTeamQuestTeamRewardClaimMessage;
using State = TeamQuestServiceState;

// Eleven slots for three kinds give three each, and the two left over go to the first two kinds:
// Bird 4, the unknown 99 also 4, Help 3. Dropping the unknown kind would turn the other shares
// into 6 and 5.
TEST(TeamQuestSlots, SlotsAreSharedOutInTheEventsOrder) {
    using enum TeamQuestQuestType;
    constexpr int64_t Player = 7;
    Messages::TeamQuestTeamInfoMeta info;
    info.set_initialquestcount(11);
    auto& held = *info.add_questinfometa();
    held.set_userid(Player);
    held.set_questtype(int(Bird));
    held.set_state(int(TeamQuestQuestState::Reserved));
    const std::vector<TeamQuestQuestData> quests = {{int(Bird)}, {99}, {int(Help)}};
    EXPECT_TRUE(TeamQuestTeamState(info, quests).SlotsOf(Bird).empty()) << "without chests the team has not joined";

    info.add_targetcounts(5);
    const TeamQuestTeamState team(info, quests);
    EXPECT_EQ(team.SlotsOf(Bird).size(), 4u);
    EXPECT_EQ(team.SlotsOf(Help).size(), 3u) << "the unknown kind takes its share";
    // The player already holds a Bird slot, so the free one is expected under Help although Bird
    // has three others.
    EXPECT_EQ(team.FindFreeSlotFor(Player), &team.SlotsOf(Help).back());
}

TEST_F(TeamQuestRules, ItNeedsTheLevelAndATeamOfTen) {
    struct Case {
        int level;
        int64_t team;
        State state;
    };
    // One level short gives NotAvailable even with a fitting team. At level 27 the team decides,
    // and having none (0) counts like having one that is too small.
    for (const auto [level, team, state] : {Case{26, TeamRules::OpenTeam, State::NotAvailable},
                                            {27, 0, State::RequirementsNotMet},
                                            {27, TeamRules::SmallTeam, State::RequirementsNotMet},
                                            {27, TeamRules::OpenTeam, State::Playing}}) {
        OpenQuest(level, team);
        EXPECT_EQ(Quest().State(), state) << level << " in team " << team;
    }
}

TEST_F(TeamQuestRules, AQuestIsPaidOnceWhateverHappensToItsClaim) {
    OpenQuest();
    // The faults hit the claim before and after the server handles it. Both passes share one
    // event, so the coins are read anew in each.
    for (const Fault::Kind fault : {Fault::NoConnection, Fault::ReplyLost}) {
        SCOPED_TRACE(fault);
        Hold(Type::Rocket);
        Quest().IncreaseProgress(20);
        const int coins = Coins();
        server->Order(Fault{fault}.For<SyncQuest>());
        ASSERT_TRUE(Quest().ClaimQuest());
        // No engine step lies between the two calls, so this refusal can't come from the server.
        EXPECT_FALSE(Quest().ClaimQuest());
        engine->Step(5);
        Restart();
        WaitForBackend();
        EXPECT_EQ(server->Received<SyncQuest>().back().state(), int(TeamQuestQuestState::Done));
        EXPECT_TRUE(Quest().IsUserContributor());
        EXPECT_FALSE(Quest().ClaimQuest());
        EXPECT_EQ(Coins(), coins + 50);
    }
}

TEST_F(TeamQuestRules, AQuestCompletedAfterTheEndPaysNothing) {
    OpenQuest();
    Hold(Type::Rocket);
    PassTime(Quest().RemainingTime());
    engine->StepSeconds(1);
    Quest().IncreaseProgress(20);
    EXPECT_FALSE(Quest().ClaimQuest());
}

TEST_F(TeamQuestRules, AClockThatWasPastTheEndForAWhileDoesNotStopTheCounting) {
    OpenQuest();
    Hold(Type::RemainingMoves);
    // Without a server nothing contradicts the clock, and the service takes the event for ended.
    // Once the clock is back, the same quest has to count again: a win with 4 moves left adds 4.
    server->SetReachable(false);
    const int64_t remaining = Quest().RemainingTime();
    PassTime(remaining);
    engine->StepSeconds(2);
    EXPECT_EQ(Quest().State(), State::WaitingForClaim);
    PassTime(-remaining);
    engine->StepSeconds(2);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    LeaveMoves(4);
    WinAndLeave();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 4);
}

TEST_F(TeamQuestRules, AChestIsPaidOnceAndLeavingThenShutsThePlayerOut) {
    OpenQuest();
    Board().targets = {1, 2, 3};
    // The mates' quest makes 1 and the player's own, further down, makes 2. That reaches chests 0
    // and 1, while chest 2 needs 3.
    MatesTake(Type::Bomb, 1);
    Refresh();
    EXPECT_FALSE(Quest().ClaimChest(0)) << "not a contributor";
    Hold(Type::Rocket, true);
    EXPECT_FALSE(Quest().ClaimChest(2)) << "not reached";

    const int coins = Coins();
    // The report of this claim finds no connection. It has to outlast the restart and get through
    // later, which is why no sync is due at the end.
    server->Order(Fault{Fault::NoConnection}.For<SyncChests>());
    ASSERT_TRUE(Quest().ClaimChest(1));
    WaitForBackend();
    Restart();
    WaitForBackend();
    EXPECT_FALSE(Quest().ClaimChest(1));
    EXPECT_EQ(Coins(), coins + 250);
    EXPECT_NEAR(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 1800, 60);
    EXPECT_EQ(Quest().GetNotClaimedClaimableChestCount(), 1);
    EXPECT_FALSE(Quest().NeedSyncForChestClaim());

    Teams().RemoveMember(UserId());
    Restart();
    WaitForBackend();
    AnnounceQuest();
    EXPECT_EQ(Quest().State(), State::NotAvailable);
}

TEST_F(TeamQuestRules, AChestOpenedAfterTheEndIsReportedUntilTheServerKnows) {
    OpenQuest();
    Board().targets = {1, 20, 30};
    Hold(Type::Bomb, true);
    const int eventId = Quest().CurrentEventId();
    Restart(Quest().RemainingTime() + 60);
    Refresh();
    server->Order(Fault{Fault::HttpError}.For<SyncChests>());
    ASSERT_TRUE(Quest().ClaimChest(0));
    WaitForBackend();
    // Shows that the failing report was really sent, so the count below starts after it.
    ASSERT_FALSE(server->HasOrderedFaults());

    const auto countReports = [&] { return server->Received<SyncChests>().size(); };
    const size_t reports = countReports();
    Restart();
    WaitForBackend();
    EXPECT_NE(Quest().CurrentEventId(), eventId);
    // The report is repeated under the old event's id although the next event is already current.
    // Bit 0 stands for chest 0. Once it is answered, another restart sends none.
    ASSERT_EQ(countReports(), reports + 1);
    EXPECT_EQ(server->Received<SyncChests>().back().eventid(), eventId);
    EXPECT_EQ(server->Received<SyncChests>().back().teamrewardstate(), 0b001);
    Restart();
    WaitForBackend();
    EXPECT_EQ(countReports(), reports + 1);
}

TEST_F(TeamQuestRules, AChangeOfTheRunningEventKeepsTheProgress) {
    OpenQuest();
    Hold(Type::Rocket);
    Quest().IncreaseProgress(7);
    // A trailing space changes the event's text but not its meaning.
    EventData() += ' ';
    Restart();
    WaitForBackend();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 7);
}

TEST_F(TeamQuestRules, ChestsOpenedOnAnotherDeviceStayOpened) {
    OpenQuest();
    // One finished quest reaches both targets of 1, so chest 1 can be opened first and sets 0b010.
    // The reply's 0b001 is joined to it, giving 0b011. As the reply lacks chest 1, a sync is still
    // due.
    Board().targets = {1, 1, 3};
    Hold(Type::Rocket, true);
    ASSERT_TRUE(Quest().ClaimChest(1));
    server->Order(Fault::Edit<Messages::GetTeamQuestInfoResponseMessage>(
        [](auto& reply) { reply.mutable_infometa()->set_teamchestclaimstate(0b001); }));
    Refresh();
    EXPECT_EQ(Quest().ChestClaimState(), 0b011u);
    EXPECT_TRUE(Quest().NeedSyncForChestClaim());
}

TEST_F(TeamQuestRules, AReplyWithoutATeamStateKeepsTheProgress) {
    OpenQuest();
    Hold(Type::Rocket);
    Quest().IncreaseProgress(7);
    // An empty reply must not be read as a team in which the player holds nothing.
    server->Order(Fault::Replace(Messages::GetTeamQuestInfoResponseMessage()));
    Refresh();
    EXPECT_EQ(Quest().ActiveQuestProgress(), 7);
}

TEST_F(TeamQuestRules, ARequestIsSentThreeTimesAtMost) {
    OpenQuest();
    // With Retry in each reply, only the limit ends the sending. The caller then gets a single
    // Error instead of the Retry.
    server->Order(Fault::Edit<Messages::SyncTeamQuestActiveQuestResponseMessage>([](auto& reply) {
                      reply.set_status(int(TeamQuestCommandStatus::Retry));
                  }).Times(Fault::Always));
    std::vector<TeamQuestCommandStatus> answers;
    Quest().TryAddAfterSyncCommands(std::make_shared<SyncTeamQuestActiveQuestCommand>(
        Quest().CurrentEventId(), Type::Bomb, TeamQuestQuestState::Reserved,
        [&](TeamQuestCommandStatus status, auto, auto) { answers.push_back(status); }));
    WaitForBackend();
    EXPECT_EQ(server->Received<SyncQuest>().size(), 3u);
    EXPECT_EQ(answers, std::vector{TeamQuestCommandStatus::Error});
}

TEST_F(TeamQuestRules, LevelReportsCarryTheHeldQuest) {
    OpenQuest();
    Hold(Type::RemainingMoves);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    LeaveMoves(4);
    WinAndLeave();
    const Json card = SentEvents("LevelEnd").back().data["team_quest_card_data"];
    EXPECT_EQ(card["quest_index"].Integer(), 6);
    EXPECT_EQ(card["quest_collected"].Integer(), 4);
}

TEST_F(TeamQuestRules, AnotherUserStartsWithoutTheOldOnesQuest) {
    OpenQuest();
    Hold(Type::Rocket);
    Quest().IncreaseProgress(7);
    server->Order(Fault{Fault::TokenRevoked});
    // This request runs into the revoked token and so logs the user out. The quest is hidden
    // meanwhile, but its 7 has to be there when the same user returns.
    Quest().GetInfo({});
    ASSERT_TRUE(engine->StepUntil([] { return UserId() == 0; }));
    EXPECT_EQ(Quest().State(), State::NotAvailable);
    WaitForBackend();  // logs in as the old one again
    EXPECT_EQ(Quest().ActiveQuestProgress(), 7);
}

TEST_F(TeamQuestRules, SimulatedMatesLeaveTheLastChestToThePlayer) {
    // Unmuted mates finish quests as time passes. They have to stop one short of the last target,
    // so that one quest of the player's opens the last chest.
    Teams().areMatesMuted = false;
    server->Calendar()[StandIn::EventKind::TeamQuest].lead = 2 * StandIn::Day;  // begins with the test
    OpenQuest();
    Board();
    PassTime(6 * StandIn::Hour);
    Refresh();
    EXPECT_LT(Quest().CurrentTeamProgress(), Quest().CurrentChestTargets().front()) << "no chest on the first evening";
    PassTime(3 * StandIn::Day);
    Refresh();
    EXPECT_EQ(Quest().CurrentTeamProgress(), Quest().CurrentChestTargets().back() - 1);
    EXPECT_TRUE(Quest().IsThereAnyAvailableQuestForUser());
}

class TeamQuestFaults : public WithQuest<FaultTable> {
protected:
    struct Options {
        // False for a command without a callback, whose failures can't be counted.
        bool reportsFailure;
    };

    /// Runs the command while the player holds a quest with some progress, which no fault may take away.
    void Run(const std::function<std::shared_ptr<Command>(int64_t eventId)>& make,
             Options options = {.reportsFailure = true}) {
        OpenQuest();
        Hold(Type::Rocket);
        Quest().IncreaseProgress(3);
        RunFaults({.make = [&] { return make(Quest().CurrentEventId()); },
                   .check =
                       [&](bool, bool isAnswered) {
                           // Reading and resetting the count in one step keeps one fault's failure
                           // out of the next check. One is expected if the command reports
                           // failures and got no answer, otherwise none.
                           EXPECT_EQ(std::exchange(failures, 0), int(options.reportsFailure && !isAnswered));
                           // A player whom the server has forgotten is in no team.
                           if (Teams().TeamOf(UserId())) EXPECT_EQ(Quest().ActiveQuestProgress(), 3);
                       }});
    }
    // The parameter pack takes whatever follows the status in a command's callback. Only NoAnswer
    // counts, so a refusal by the server is no failure here. The lambda holds the fixture's
    // pointer and must not outlive it.
    auto CountFailure() {
        return [this](TeamQuestCommandStatus status, const auto&...) {
            failures += status == TeamQuestCommandStatus::NoAnswer;
        };
    }

    int failures = 0;
};

TEST_F(TeamQuestFaults, Commands) {
    Run([&](int64_t id) { return std::make_shared<GetTeamQuestInfoCommand>(id, CountFailure()); });
    Run([&](int64_t) { return std::make_shared<JoinTeamQuestCommand>(CountFailure()); });
    Run([&](int64_t id) {
        return std::make_shared<SyncTeamQuestActiveQuestCommand>(id, Type::Rocket, TeamQuestQuestState::Reserved,
                                                                 CountFailure());
    });
    Run([](int64_t id) { return std::make_shared<SyncTeamQuestTeamRewardClaimCommand>(id, 0); },
        {.reportsFailure = false});
}
