#include "analytics/SentEvents.h"
#include "app/ReadLog.h"
#include "backend/FaultTable.h"
#include "backend/Reinstall.h"
#include "backend/channel/TessarBackendService.h"
#include "board/goals/LevelMoveService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/EpisodeGame.h"
#include "episodes/task_ui/StarTaskActionButton.h"
#include "episodes/task_ui/StarTaskButtonService.h"
#include "event_ui/achievements/AchievementBadge.h"
#include "event_ui/achievements/AchievementInfoDialog.h"
#include "event_ui/achievements/AchievementTrophyView.h"
#include "event_ui/champions_league/ChampionsLeagueInfoDialog.h"
#include "events/EventInfoCommand.h"
#include "events/LeagueGame.h"
#include "events/achievements/AchievementCommands.h"
#include "events/achievements/AchievementDao.h"
#include "events/champions_league/ChampionsLeagueCommands.h"
#include "events/champions_league/ChampionsLeagueStageToLevelConverter.h"
#include "home/TeamScreens.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"
#include "protocol/events/getAchievementsResponseMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoResponseMessage.pb.h"
#include "protocol/events/joinChampionsLeagueMessage.pb.h"
#include "protocol/events/syncAchievementsMessage.pb.h"
#include "protocol/events/syncChampionsLeagueClaimedMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressMessage.pb.h"

namespace {

using InfoReply = Messages::GetChampionsLeagueInfoResponseMessage;
using enum AchievementType;

class ChampionsLeague : public WithLeague<WholeGame> {
protected:
    static int64_t Owned(InventoryType type) { return InventoryService::Instance().GetItemAmount(type); }
    void ReportRank(int rank) {
        server->Order(Fault::Edit<InfoReply>([rank](InfoReply& reply) {
                          if (reply.has_infometa()) reply.mutable_infometa()->set_rank(rank);
                      }).Times(Fault::Always));
    }
};

TEST(ChampionsLeagueLevels, RoundsRepeatTheUsableLevelsUpToTheThreshold) {
    const TestEngine engine;  // without one, the logged error would leave the next test's log in the wrong folder
    const ChampionsLeagueEventData data(Json::Parse(R"({"level_data":[[21,-2],[7],[0,0],[900,1],[5000,0],[22,3]]})"));
    const ChampionsLeagueStageToLevelConverter all(data, 1001), low(data, 500), none(data, 10);
    const int levels[] = {21, 21, 900, 22, 21, 900};
    for (int stage = 0; stage <= 5; ++stage) EXPECT_EQ(all.GetLevelData(stage).LevelNo, levels[stage]);
    EXPECT_EQ(low.GetLevelData(2).MoveOffset, 3);
    EXPECT_EQ(none.GetLevelData(1).LevelNo, 0);
}

TEST_F(ChampionsLeague, AWonRoundGivesTrophiesAndCoinsButNoStarOrLevel) {
    server->Calendar()[StandIn::EventKind::ChampionsLeague].data =
        R"({"start_level":1000,"level_data":[[1,0],[30,0]]})";
    Join();
    const int stars = UserPropertiesDao::Instance().StarAmount();
    const int64_t coins = Owned(InventoryType::Coin);
    WinRound();
    ASSERT_TRUE(IsAtHome());
    WinRound();
    EXPECT_EQ(League().CurrentProgress(), 1 + 2);
    EXPECT_EQ(League().CurrentStage(), 3);
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 1001);
    EXPECT_EQ(UserPropertiesDao::Instance().StarAmount(), stars);
    EXPECT_GT(Owned(InventoryType::Coin), coins);
    ExpectNoErrors();
}

TEST_F(ChampionsLeague, UnusablePairsCostOneErrorAndTheOthersArePlayed) {
    server->Calendar()[StandIn::EventKind::ChampionsLeague].data =
        R"({"start_level":1000,"level_data":[[7],[5000,0],[30,-100]]})";
    Join();
    StartRound();
    EXPECT_EQ(League().CurrentLevel(), 30);
    EXPECT_EQ(LevelMoveService::Instance().MovesLeft(), 1) << "whatever the event takes away";
    EXPECT_EQ(ReadLog("Error |").size(), 2u) << "one for the running league and one for the next";
}

TEST_F(ChampionsLeague, ARoundIsNotTheMainLevelWhoseBoardItUses) {
    server->Calendar()[StandIn::EventKind::ChampionsLeague].data =
        R"({"start_level":1000,"level_data":[[25,0],[14,0],[20,0]]})";
    Join();
    for (int round = 1; round <= 3; ++round) {
        StartRound();
        TutorialService::IsEnabled = true;  // from here on, a win may unlock one
        WinAndLeave();
        TutorialService::IsEnabled = false;
    }
    EXPECT_EQ(League().CurrentStage(), 4);
    EXPECT_FALSE(std::ranges::count(SentAttributionEvents(), "d1_level25_end"));
    EXPECT_TRUE(ReadLog("registered. Task: PartyTutorialTriggerFlowTask").empty());
    EXPECT_TRUE(ReadLog("registered. Task: TeamPageTutorialTriggerFlowTask").empty());
}

TEST_F(ChampionsLeague, ThePlayButtonRepeatsAnOfferThatWasClosed) {
    Offer();
    Tap("CloseButton");
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForDialog<ChampionsLeagueJoinDialog>());
    Tap("JoinButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::Playing);
}

TEST_F(ChampionsLeague, TheStreakStopsAtFiveAndIsLostWithTheGameClosedInARound) {
    Join();
    CountWins(6);
    EXPECT_EQ(League().CurrentProgress(), 1 + 2 + 3 + 4 + 5 + 5);
    StartRound();
    Restart();
    CountWins(1);
    EXPECT_EQ(League().CurrentProgress(), 21);
}

TEST_F(ChampionsLeague, AChangeOfTheRunningLeagueKeepsTheStreakOfTheRound) {
    Join();
    CountWins(4);
    StartRound();
    server->Calendar()[StandIn::EventKind::ChampionsLeague].data += ' ';
    TessarBackendService::Instance().Send(std::make_shared<EventInfoCommand>());
    WaitForBackend();
    EXPECT_EQ(League().GetProgressToGain(), 5);
}

TEST_F(ChampionsLeague, TrophiesThatTheServerMissedAreSentAgain) {
    Join();
    server->Order(Fault{Fault::HttpError}.For<Messages::SyncChampionsLeagueProgressMessage>());
    CountWins(1);
    ASSERT_FALSE(server->Received<Messages::SyncChampionsLeagueProgressMessage>().empty());
    EXPECT_EQ(ChampionsLeagueMetaDao::Instance().GetLatestJoinedEntry()->Sync, SyncState::Synced);
}

TEST_F(ChampionsLeague, TheOfferReturnsAfterALostReplyAndAJoinHoldsWithoutItsDialog) {
    Offer();
    server->Order(Fault{Fault::ReplyLost}.For<Messages::JoinChampionsLeagueMessage>());
    Tap("JoinButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::WaitingForJoin);

    MainTutorialService::SetChampionsLeagueTutorial();
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<Messages::JoinChampionsLeagueMessage>());
    Tap("JoinButton");
    Tap("CloseButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::Playing);
    StartRound();
}

TEST_F(ChampionsLeague, JoiningWithoutAKnownEventFetchesItAndPlaysItsLevels) {
    server->Calendar().ListOnly({});
    Offer();
    Tap("JoinButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::WaitingForJoin);
    server->Calendar().ListOnly({StandIn::EventKind::ChampionsLeague});
    Tap("JoinButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::Playing);
    EXPECT_EQ(League().CurrentLevel(), 961);
}

TEST_F(ChampionsLeague, TheLastHourCountsDownToTheNextLeague) {
    Offer();
    const int first = League().CurrentEventId();
    Restart(League().RemainingTime() - 600);
    WaitForDialog<ChampionsLeagueJoinDialog>();
    Tap("JoinButton");
    EXPECT_TRUE(server->Received<Messages::JoinChampionsLeagueMessage>().empty());
    PassTime(601);
    engine->StepSeconds(2);
    Tap("JoinButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::Playing);
    EXPECT_EQ(League().CurrentEventId(), first + 1);
}

TEST_F(ChampionsLeague, AnOfferThatOutlivesItsLeagueJoinsTheNextOne) {
    Offer();
    PassTime(3 * League().RemainingTime());  // the stored list knows only this league and the next
    Tap("JoinButton");
    WaitForBackend();
    EXPECT_EQ(League().GetState(), State::Playing);
    EXPECT_EQ(League().CurrentStage(), 1);
    EXPECT_GT(League().RemainingTime(), 0);
}

TEST_F(ChampionsLeague, AnOfferThatHasCountedDownCanBeRepeated) {
    Offer();
    const int64_t end = Now() + League().RemainingTime();
    ChampionsLeagueEventDao& schedule = ChampionsLeagueEventDao::Instance();
    schedule.DeleteEntity(schedule.GetUpcomingEntry());
    Tap("CloseButton");
    SetNow(end - 5);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForDialog<ChampionsLeagueJoinDialog>());
    engine->StepSeconds(7);
    Tap("CloseButton");
    engine->StepSeconds(2);
    EXPECT_FALSE(TopDialog());
    Tap("PlayButton/Button");
    EXPECT_TRUE(WaitForDialog<ChampionsLeagueJoinDialog>());
}

TEST_F(ChampionsLeague, TheRewardIsPaidOnceThoughTheClaimIsLostAndTheGameKilled) {
    Join();
    ReportRank(2);
    const int64_t coins = Owned(InventoryType::Coin);
    Messages::ChampionsLeagueInfoMeta league;
    league.set_groupid(League().CurrentGroupId());
    PassTime(League().RemainingTime() + 1);  // at home
    WaitForDialog<ChampionsLeagueResultDialog>();
    server->Order(Fault{Fault::HttpError}.For<Messages::SyncChampionsLeagueClaimedMessage>());
    Tap("ClaimButton");
    Restart(60);
    WaitForDialog<ChampionsLeagueJoinDialog>();
    EXPECT_EQ(Owned(InventoryType::Coin), coins + 3000);
    EXPECT_EQ(Award(TopThreeRanking).GetCount(), 1);
    EXPECT_EQ(Award(UltimateChampion).GetCount(), 0);

    League().ProcessEventInfoMeta(ChampionsLeagueMetaEntity::StateJoined, &league);  // as the server still sees it
    EXPECT_FALSE(ChampionsLeagueMetaDao::Instance().GetLatestJoinedEntry()) << "the reward would be paid again";
}

TEST_F(ChampionsLeague, AResultThatIsOpenWhenTheLoginIsLostIsPaidOnce) {
    Join();
    ReportRank(3);
    const int64_t coins = Owned(InventoryType::Coin);
    PassTime(League().RemainingTime() + 1);
    WaitForDialog<ChampionsLeagueResultDialog>();
    server->Order(Fault{Fault::TokenRevoked});
    TessarBackendService::Instance().Ping();
    ASSERT_TRUE(engine->StepUntil([] { return UserId() == 0; }));
    WaitForBackend();  // logs in as the same player again
    WaitForDialog<ChampionsLeagueResultDialog>();
    Tap("ClaimButton");
    TakeReward();
    WaitForDialog<ChampionsLeagueJoinDialog>();
    Tap("CloseButton");
    engine->StepSeconds(2);
    EXPECT_EQ(Owned(InventoryType::Coin), coins + 2000);
    EXPECT_EQ(SentEvents("CLRewardClaim").size(), 1u);
    ExpectFreeLocks();
}

TEST_F(ChampionsLeague, AFailedResultRequestFreesTheHomeSceneAndIsRepeated) {
    Join();
    for (const char* const button : {"", Display}) {
        server->Order(Fault{Fault::ReplyLost}.For<Messages::GetChampionsLeagueInfoMessage>());
        if (*button) Tap(button);
        PassTime(std::max<int64_t>(0, League().RemainingTime() + 1));
        engine->StepSeconds(17);
        EXPECT_FALSE(server->HasOrderedFaults());
        EXPECT_FALSE(TopDialog());
        ExpectFreeLocks();
    }

    ReportRank(7);
    const int64_t hammers = Owned(InventoryType::Hammer);
    Tap("PlayButton/Button");  // no round can be played before the result
    WaitForDialog<ChampionsLeagueResultDialog>();
    Tap("ClaimButton");
    TakeReward();
    EXPECT_EQ(Owned(InventoryType::Hammer), hammers + 1);
}

TEST_F(ChampionsLeague, TheResultIsAskedForOnceAndBeforeTheHomeScenesOtherRequests) {
    Join();
    server->Calendar().ListAll();
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 2}.Times(Fault::Always));
    ComeBackAfterTheEnd();
    EXPECT_TRUE(WaitForDialog<ChampionsLeagueResultDialog>(6));
    WaitForBackend();
    EXPECT_EQ(std::ranges::count_if(server->Received<Messages::GetChampionsLeagueInfoMessage>(),
                                    [](const auto& request) { return request.sendparticipantlist(); }),
              1);
}

TEST_F(ChampionsLeague, AResultIsFetchedAgainIfAnotherDeviceMayHaveClaimedIt) {
    Join();
    const int64_t coins = Owned(InventoryType::Coin);
    TeamScreens::TurnTo(*engine, Pages::SocialPageIndex);
    PassTime(League().RemainingTime() + 1);
    engine->StepSeconds(3);
    server->Order(Fault::Edit<InfoReply>([](InfoReply& reply) {
                      reply.set_status(ChampionsLeagueMetaEntity::StateClaimed);
                  }).Times(Fault::Always));
    PassTime(61);
    TeamScreens::TurnTo(*engine, Pages::EpisodePageIndex);
    engine->StepSeconds(3);
    EXPECT_FALSE(Shown<ChampionsLeagueResultDialog>());
    EXPECT_EQ(League().GetState(), State::WaitingForJoin);
    EXPECT_EQ(Owned(InventoryType::Coin), coins);
}

TEST_F(ChampionsLeague, ALeagueThatEndsBehindTheOutOfLivesDialogStartsNoLevel) {
    Join();
    LifeService::Instance().AddLives(-LifeService::MaxLifeAmount);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForDialog<OutOfLivesDialog>());
    PassTime(League().RemainingTime() + 1);
    ASSERT_GT(LifeService::Instance().CurrentLifeAmount(), 0);
    Tap("CloseButton");
    EXPECT_TRUE(WaitForDialog<ChampionsLeagueResultDialog>());
    EXPECT_EQ(LifeService::Instance().CurrentLifeAmount(), LifeService::MaxLifeAmount);
}

TEST_F(ChampionsLeague, AClockThatWasPastTheEndForAWhileDoesNotEndTheLeague) {
    Join();
    server->SetReachable(false);
    const int64_t remaining = League().RemainingTime();
    PassTime(remaining);
    engine->StepSeconds(3);
    EXPECT_EQ(League().GetState(), State::WaitingForClaim);
    PassTime(-remaining);
    server->SetReachable(true);
    engine->StepSeconds(2);
    Tap(Display);
    EXPECT_TRUE(WaitForDialog<ChampionsLeagueInfoDialog>());
    Tap("CloseButton");
    WinRound();
    EXPECT_EQ(League().CurrentProgress(), 1);
}

TEST_F(ChampionsLeague, AResultWithoutARankTakesItFromTheList) {
    Join();
    server->Order(Fault::Edit<InfoReply>([](InfoReply& reply) {
                      auto& info = *reply.mutable_infometa();
                      info.set_rank(0);
                      if (info.participants_size() < 2) return;
                      const auto own = std::ranges::find(info.participants(), UserId(),
                                                         [](const auto& row) { return row.userid(); });
                      info.mutable_participants()->SwapElements(int(own - info.participants().begin()), 1);
                  }).Times(Fault::Always));
    const int64_t coins = Owned(InventoryType::Coin);
    ComeBackAfterTheEnd();
    WaitForDialog<ChampionsLeagueResultDialog>();
    Tap("ClaimButton");
    EXPECT_EQ(Owned(InventoryType::Coin), coins + 3000);
    EXPECT_EQ(Award(UltimateChampion).GetCount(), 0);
}

TEST_F(ChampionsLeague, ALeagueThatTheServerHasNoResultForIsClosedUnpaid) {
    using Meta = ChampionsLeagueMetaEntity;
    const std::pair<const char*, std::function<void(InfoReply&)>> cases[] = {
        {"claimed on another device", [](InfoReply& reply) { reply.set_status(Meta::StateClaimed); }},
        {"claimed long ago", [](InfoReply& reply) { reply.set_status(Meta::StateAlreadyClaimed); }},
        {"forgotten",
         [](InfoReply& reply) {
             reply.set_status(Meta::StateNotFound);
             reply.clear_infometa();
         }},
        {"the player is not in it",
         [](InfoReply& reply) {
             reply.mutable_infometa()->set_rank(0);
             reply.mutable_infometa()->clear_participants();
         }},
        {"an empty result", [](InfoReply& reply) { reply.mutable_infometa()->Clear(); }},
    };
    for (const auto& [name, edit] : cases) {
        SCOPED_TRACE(name);
        Join();
        const int64_t coins = Owned(InventoryType::Coin);
        server->Order(Fault::Edit<InfoReply>(edit));
        PassTime(League().RemainingTime() + 1);
        engine->StepSeconds(5);
        EXPECT_EQ(League().GetState(), State::WaitingForJoin);
        EXPECT_EQ(League().CurrentRank, -1);
        EXPECT_EQ(Owned(InventoryType::Coin), coins);
        EXPECT_EQ(Award(UltimateChampion).GetCount(), 0);
    }
}

TEST_F(ChampionsLeague, StandingsWithoutAListCloseAgain) {
    Join();
    server->Order(Fault::Edit<InfoReply>([](InfoReply& reply) { reply.mutable_infometa()->clear_participants(); }));
    Tap(Display);
    ASSERT_TRUE(WaitForDialog<ChampionsLeagueInfoDialog>());
    EXPECT_TRUE(engine->StepUntil([] { return !TopDialog(); }, 3));
    EXPECT_EQ(ReadLog("Participants list is not available!").size(), 1u);
}

TEST_F(ChampionsLeague, EachAchievementIsEarnedOncePerLeagueAndThenAsksForMore) {
    // Level 36 asks for 20 balloons.
    server->Calendar()[StandIn::EventKind::ChampionsLeague].data = R"({"start_level":1000,"level_data":[[36,0]]})";
    Join();
    CountWins(4);
    EXPECT_EQ(Award(FirstXRounds).GetCount(), 0);
    CountWins(1);
    EXPECT_EQ(Award(FirstXRounds).GetCount(), 1);
    CountWins(65);
    EXPECT_EQ(Award(PersonalRecord).GetCurrentAchievementTarget(), League().CurrentProgress());
    ComeBackAfterTheEnd();
    WaitForAward();
    for (const AchievementType type : AllAchievementTypes) EXPECT_EQ(Award(type).GetCount(), 1) << EnumName(type);
    EXPECT_EQ(Award(CompleteXRounds).GetClaimedExplanationText(), "You won 25 rounds in one league!");
    EXPECT_EQ(Award(CompleteXRounds).GetUnclaimedExplanationText(), "Win 50 rounds in one league!");

    engine->Tap({});
    engine->StepSeconds(3);
    EXPECT_EQ(AchievementService::Instance().GetUnseenAchievementCount(), 0);

    std::set<const Sprite*> badges;
    for (const auto& view : WaitForDialog<AchievementInfoDialog>()->TrophyViews) {
        EXPECT_EQ(view->CountText->GetText(), "x1") << EnumName(view->Type);
        badges.insert(view->Badge->BadgeIcon->GetSprite().Get());
    }
    EXPECT_EQ(badges.size(), std::size(AllAchievementTypes));

    RestartAfter(Reinstalling());
    WaitForBackend();
    for (const AchievementType type : AllAchievementTypes)
        EXPECT_EQ(Award(type).GetCount(), 1) << EnumName(type) << " on a new device";
}

TEST_F(ChampionsLeague, TheFirstHourIsOverAfterAnHour) {
    Join();
    PassTime(3601);
    CountWins(8);
    EXPECT_FALSE(Award(TrophyFirstHour).IsAchievementAvailable());
    EXPECT_EQ(Award(TrophyFirstHour).GetCount(), 0);
}

TEST_F(ChampionsLeague, ANewDeviceGetsLeagueAndAchievementsBack) {
    Join();
    CountWins(6);
    RestartAfter(Reinstalling());
    WaitForBackend();
    EXPECT_EQ(League().CurrentStage(), 7);
    EXPECT_EQ(League().CurrentProgress(), 20);
    EXPECT_TRUE(Award(FirstXRounds).IsClaimedInCurrentState());
    EXPECT_EQ(AchievementService::Instance().GetUnseenAchievementCount(), 0);
    WaitForDialog<ChampionsLeagueInfoDialog>();  // not seen on this device yet
    EXPECT_EQ(ReadLog("-(ChampionsLeagueAutomaticInfoShow)-> ChampionsLeagueInfoDialog").size(), 1u);
    Tap("RoundButton");
    ASSERT_TRUE(WaitForLevel());
    EXPECT_EQ(League().GetProgressToGain(), 1);
}

TEST_F(ChampionsLeague, RoundsWonOnAnotherDeviceCount) {
    Join();
    CountWins(2);
    const auto syncWithServerAt = [this](int progress, int stage) {
        server->ClearFaults();
        server->Order(Fault::Edit<InfoReply>([=](InfoReply& reply) {
                          for (auto& row : *reply.mutable_infometa()->mutable_participants()) {
                              if (row.userid() != UserId()) continue;
                              row.set_progress(progress);
                              row.set_stage(stage);
                          }
                      }).Times(Fault::Always));
        server->Order({Fault::OutOfSync});
        InventoryService::Instance().SendInventoryToBackend();
        WaitForBackend();
    };
    syncWithServerAt(60, 20);
    EXPECT_EQ(League().CurrentProgress(), 60);
    EXPECT_EQ(League().CurrentStage(), 20);
    syncWithServerAt(1, 2);  // it has missed the latest rounds
    EXPECT_EQ(League().CurrentProgress(), 60);
    EXPECT_EQ(League().CurrentStage(), 20);
}

TEST_F(ChampionsLeague, AnotherPlayerInheritsNothing) {
    Join();
    CountWins(6);
    const int userId = UserId();
    UserService::SetUser(0);
    EXPECT_FALSE(League().IsPlayingChampionsLeague());
    EXPECT_EQ(AchievementService::Instance().GetAllTimeCount(), 0);
    EXPECT_EQ(Award(LeaveXMoves).GetCurrentProgress(), 0);

    UserService::SetUser(userId);
    EXPECT_EQ(League().CurrentProgress(), 20);
    EXPECT_TRUE(Award(FirstXRounds).IsClaimedInCurrentState());
}

TEST_F(ChampionsLeague, TheLargestNumbersDoNotOverflow) {
    Join();
    Messages::ChampionsLeagueInfoMeta info;
    info.set_groupid(League().CurrentGroupId());
    auto& player = *info.add_participants();
    player.set_userid(UserId());
    player.set_stage(INT_MAX);
    player.set_progress(INT_MAX);
    League().ProcessEventInfoMeta(ChampionsLeagueMetaEntity::StateJoined, &info);
    League().OnLevelWin();
    EXPECT_EQ(League().CurrentProgress(), INT_MAX);
    EXPECT_EQ(League().CurrentStage(), INT_MAX);
}

TEST_F(ChampionsLeague, AnAchievementWithAnOddPercentageIsKept) {
    Join();
    CountWins(5);
    server->Order(Fault::Edit<Messages::GetAchievementsResponseMessage>([](auto& reply) {
        for (auto& copy : *reply.mutable_achievementlist())
            copy.set_percentage(std::numeric_limits<float>::quiet_NaN());
    }));
    AchievementDataService::Instance().UpdateAchievementsFromBackend();
    WaitForBackend();
    EXPECT_FALSE(server->HasOrderedFaults());
    EXPECT_EQ(Award(FirstXRounds).GetClaimPercentage(), 0);
    ExpectNoErrors();
}

using ChampionsLeagueFaults = WithLeague<FaultTable>;

TEST_F(ChampionsLeagueFaults, Commands) {
    Join();
    CountWins(2);
    const int eventId = League().CurrentEventId();
    const int64_t groupId = League().CurrentGroupId();
    const auto keepsTheTrophies = [&](bool, bool) {
        EXPECT_EQ(League().CurrentProgress(), 1 + 2);
        EXPECT_EQ(League().CurrentStage(), 3);
    };
    std::vector<bool> answers;
    const auto onResponse = [&](int, const auto* info) { answers.push_back(info != nullptr); };
    const auto answersOnce = [&](bool isApplied, bool isAnswered) {
        EXPECT_EQ(std::exchange(answers, {}), std::vector{isAnswered});
        keepsTheTrophies(isApplied, isAnswered);
    };
    RunFaults({[&] { return std::make_shared<JoinChampionsLeagueCommand>(1001, onResponse); }, answersOnce});
    RunFaults(
        {[&] { return std::make_shared<GetChampionsLeagueInfoCommand>(groupId, true, onResponse); }, answersOnce});
    const auto record = [&] { return ChampionsLeagueMetaDao::Instance().FindByPrimaryKey(eventId); };
    int trophies = record()->Progress;
    RunFaults({.make =
                   [&] {
                       record()->Progress = ++trophies;
                       record()->Sync = SyncState::NeedSync;
                       ChampionsLeagueMetaDao::Instance().UpdateEntity(record());
                       return std::make_shared<SyncChampionsLeagueProgressCommand>(*record());
                   },
               .check = [&](bool, bool) { EXPECT_EQ(record()->Progress, trophies); },
               .isUnsent = [&] { return record()->Sync == SyncState::NeedSync; }});
    RunFaults({[&] { return std::make_shared<SyncChampionsLeagueClaimedCommand>(eventId); }});
}

TEST_F(FaultTable, Achievements) {
    OpenOnline(3);
    const auto record = [] { return AchievementDataService::GetAchievement(UltimateChampion); };
    int count = 0;
    RunFaults({.make =
                   [&] {
                       record()->Count = ++count;
                       AchievementDataService::UpdateAchievement(record());
                       return std::make_shared<SyncAchievementsCommand>(std::vector{record()});
                   },
               .check = [&](bool, bool) { EXPECT_EQ(record()->Count, count); },
               .isUnsent = [&] { return record()->Sync == SyncState::NeedSync; }});
    RunFaults({.make = [] { return std::make_shared<GetAchievementsCommand>(); },
               .check = [&](bool, bool) { EXPECT_EQ(record()->Count, count); }});
}

TEST_F(FaultTable, AchievementsThatWaitForALoginDoNotReachAnotherPlayer) {
    OpenOnline(3);
    UserService::SetUser(0);
    AchievementDataService::Instance().ClaimAchievement(AchievementDataService::GetAchievement(UltimateChampion));
    WaitForBackend();
    ASSERT_NE(UserId(), 0);
    for (const auto& sent : server->Received<Messages::SyncAchievementsMessage>())
        EXPECT_EQ(sent.achievementlist_size(), 0);
}

class LeagueWithTasks : public WithLeague<EpisodeGame> {};

TEST_F(LeagueWithTasks, HidesTheTaskButtonsFromTaps) {
    Join();
    StoreEpisodeProgress(10, 16, 63);
    WaitForBackend();
    RestartAtHome();
    ASSERT_TRUE(engine->StepUntil([] { return IsAtHome() && !TopDialog(); }));
    const SceneObject& button = *StarTaskButtonService::Instance().GetTutorialButton(17)->Object();
    for (int tap = 0; tap < 2; ++tap) {
        engine->Tap(button.Position().XY());
        engine->StepSeconds(1);
    }
    EXPECT_EQ(StarTaskButtonService::Instance().TaskInfoCounter.Count(), 0);
    EXPECT_EQ(InventoryService::Instance().TaskStarCount(), 63);
}

}  // namespace
