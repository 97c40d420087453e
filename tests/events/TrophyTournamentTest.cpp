#include "analytics/SentEvents.h"
#include "app/ui/scroll/VerticalScrollableArea.h"
#include "app/ui/touch/ActionButton.h"
#include "backend/FaultTable.h"
#include "board/LevelActionService.h"
#include "data/SavedRows.h"
#include "data/inventory/LifeService.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "device/notifications/NotificationService.h"
#include "engine/input/InputSystem.h"
#include "event_ui/duck_race/DuckRaceRewardInfoBubble.h"
#include "event_ui/trophy_tournament/TrophyTournamentParticipantEntry.h"
#include "events/TournamentGame.h"
#include "events/trophy_tournament/TrophyTournamentCommands.h"
#include "home/profile/SetNicknameDialog.h"
#include "home/rewards/claim/ClaimStage.h"
#include "protocol/events/syncTrophyTournamentClaimedMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressMessage.pb.h"
#include "protocol/events/trophyTournamentInfoMessage.pb.h"

namespace {

using State = TrophyTournamentState;
using ProgressMessage = Messages::SyncTrophyTournamentProgressMessage;

class TrophyTournament : public WithTournament<OnlineGame> {
protected:
    static int Trophies() { return Tournament().CurrentMeta()->Progress; }
    static int Planes() { return Inventory().GetItemAmount(InventoryType::Plane); }
    static size_t GiftCount() {
        return std::ranges::count_if(SentEvents("InventoryChanged"), [](const SentEvent& event) {
            return event.summary.find("TrophyTournamentGiveLife") != std::string::npos;
        });
    }

    /// Wins the first trophies, which the server misses.
    void WinUnnoticed() {
        StartLevel();
        server->SetReachable(false);
        WinAndLeave();
        TakeGift();
        server->SetReachable(true);
    }
};
using TrophyTournamentFaults = WithTournament<FaultTable>;

}  // namespace

TEST_F(TrophyTournament, AWonLevelIsStoredInOneStepWithItsTrophies) {
    Announce();
    StartLevel();
    engine->StepSeconds(3);
    const std::vector<std::string> tables = {"inventory", "trophy_tournament_meta"};
    const std::string before = SavedRows(tables);
    std::string during;
    const auto killing =
        LevelActionService::Instance().OnStarClaimed.Subscribe([&](int) { during = SavedRows(tables); });
    Win();
    EXPECT_EQ(during, before);
    for (const std::string& table : tables) EXPECT_EQ(before.find(SavedRows({table})), std::string::npos) << table;
}

TEST_F(TrophyTournament, AFailureOfTheEventDoesNotTakeTheWinAway) {
    Announce();
    StartLevel();
    engine->StepSeconds(3);
    const int level = Inventory().CurrentLevel(), coins = Inventory().Coins();
    ScopeManager::UserDataScope()->GetService<DatabaseService>()->ExecuteUpdate("DROP TABLE trophy_tournament_meta");
    Win();
    EXPECT_EQ(ReadLog("Counting a won level for the trophy tournament failed").size(), 1u);
    EXPECT_EQ(Inventory().CurrentLevel(), level + 1);
    EXPECT_GT(Inventory().Coins(), coins);
}

TEST_F(TrophyTournament, FromTheAnnouncementToTheNextOne) {
    Announce("");
    const int eventId = Tournament().CurrentMeta()->Id;
    Tap("PlayButton");
    ASSERT_TRUE(WaitForDialog<SetNicknameDialog>());
    InputSystem::FeedText("Ann");
    Tap("ContinueButton");
    ASSERT_TRUE(WaitForLevel());
    WinAndLeave();
    TakeGift();
    const auto* const standings = WaitForDialog<TrophyTournamentProgressDialog>();
    WaitForBackend();
    EXPECT_EQ(Trophies(), 5);
    EXPECT_EQ(Tournament().GetRank(), 1);
    EXPECT_EQ(standings->Entries().size(), 30u);
    EXPECT_EQ(LifeService::Instance().State(), LifeState::Unlimited);
    EXPECT_NE(Files::Read(LocalNotificationScheduler::FilePath()).value_or("").find("VovidoZar3HoursReminder"),
              std::string::npos);
    Tap("CloseButton");

    StartLevel();
    engine->StepSeconds(4);
    Lose();
    Tap("RetryButton");
    engine->StepSeconds(3);
    WinAndLeave();
    WaitForBackend();
    EXPECT_EQ(server->Received<ProgressMessage>().back().progress(), 5 + 3);

    Restart(StandIn::Day);
    WaitForBackend();
    EXPECT_GT(Tournament().GetRank(), 10) << "the others have played on";

    const int planes = Planes();
    FinishAs(2);
    Tap("ClaimButton");
    EXPECT_EQ(Planes(), planes + 2) << "given before the show";
    OpenReward();
    ASSERT_TRUE(WaitForDialog<TrophyTournamentInfoDialog>());
    Tap("CloseButton");
    EXPECT_EQ(Tournament().CurrentMeta()->Id, eventId + 1);
    EXPECT_EQ(Tournament().GetState(), State::Open);
    EXPECT_EQ(server->Received<Messages::SyncTrophyTournamentClaimedMessage>().size(), 1u);
    for (const char* const name : {"TrophyTournamentEnter", "TrophyTournamentResult", "TrophyTournamentRewardClaim"})
        EXPECT_EQ(SentEvents(name).size(), 1u) << name;
    engine->StepSeconds(1);
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(TrophyTournament, TrophiesFallWithEachTry) {
    JoinWith(1);
    for (const auto [tries, trophies] : {std::pair{1, 5}, {2, 3}, {3, 1}, {4, 1}, {0, 1}}) {
        const int before = Trophies();
        for (int i = 0; i < tries; ++i) Tournament().OnLevelStart();
        Tournament().TryIncreaseProgress();
        EXPECT_EQ(Trophies() - before, trophies) << tries;
    }
    TrophyTournamentParticipant player;
    player.UserId = UserId();
    player.Progress = INT_MAX;
    const auto meta = *Tournament().CurrentMeta();
    Tournament().OnInfoMetaReceived(meta.Id, meta.GroupId, State::Joined, 1, {player});
    Tournament().TryIncreaseProgress();
    EXPECT_EQ(Trophies(), INT_MAX);
}

TEST_F(TrophyTournament, TriesAtEarlierLevelsDoNotCount) {
    server->Calendar().ListOnly({StandIn::EventKind::TrophyTournament});
    OpenHome(TrophyTournamentEventService::MinLevel - 1);
    WaitForBackend();
    UserService::Instance().ChangeNickname("Ann");
    StartLevel();
    WinAndLeave();
    ASSERT_TRUE(WaitForDialog<TrophyTournamentInfoDialog>());
    StartLevel();
    EXPECT_EQ(Tournament().TryCount(), 1);
    WinAndLeave();
    EXPECT_EQ(Trophies(), 5);
}

TEST_F(TrophyTournament, NobodyJoinsInTheLastHour) {
    Announce();
    Tap("CloseButton");
    const int64_t end = TrophyTournamentEventDao::Instance().GetActiveEntry()->EndTime;
    SetNow(end - 3601);
    EXPECT_EQ(Tournament().GetState(), State::Open);
    SetNow(end - 3600);
    EXPECT_EQ(Tournament().GetState(), State::None);
    Tournament().TryIncreaseProgress();
    EXPECT_EQ(Trophies(), 0);
}

TEST_F(TrophyTournament, AJoinThatTheServerMissesPaysItsGiftOnce) {
    Announce();
    WinUnnoticed();
    Tournament().OnEventChanged();  // the server has no trophies yet, and still calls the tournament open
    WaitForBackend();
    EXPECT_EQ(Tournament().GetState(), State::Joined);

    Restart(60);
    WaitForBackend();
    EXPECT_EQ(server->Received<ProgressMessage>().back().progress(), 5);
    EXPECT_EQ(Tournament().CurrentMeta()->Sync, SyncState::Synced);
    EXPECT_EQ(GiftCount(), 1u);
}

TEST_F(TrophyTournament, AKillAfterTheFirstWinStillJoinsAndPaysTheGiftOnce) {
    Announce();
    StartLevel();
    Win();
    WaitForBackend();
    for (int start = 0; start < 2; ++start) {
        Restart();
        WaitForBackend();
        engine->StepSeconds(1);
        EXPECT_EQ(Tournament().GetState(), State::Joined);
        EXPECT_EQ(Trophies(), 5);
        EXPECT_EQ(GiftCount(), 1u);
        EXPECT_EQ(SentEvents("TrophyTournamentEnter").size(), 1u);
    }
}

TEST_F(TrophyTournament, AWinCountsOnceThoughItsReplyIsLostOrThePlayerIsDropped) {
    JoinWith(7);
    for (const Fault::Kind kind : {Fault::ReplyLost, Fault::TokenRevoked}) {
        SCOPED_TRACE(kind);
        const int trophies = Trophies() + 5;
        StartLevel();
        server->Order(Fault{kind}.For<ProgressMessage>());
        Win();
        WaitForBackend();
        ASSERT_FALSE(server->HasOrderedFaults());
        EXPECT_EQ(Trophies(), trophies);

        Restart();
        WaitForBackend();
        EXPECT_EQ(server->Received<ProgressMessage>().back().progress(), trophies);
        EXPECT_EQ(Tournament().CurrentMeta()->Sync, SyncState::Synced);
    }
    EXPECT_EQ(GiftCount(), 0u);
}

TEST_F(TrophyTournament, TrophiesWonOnAnotherDeviceCount) {
    JoinWith(7);
    server->Order(Fault::Edit<InfoReply>([](InfoReply& reply) {
                      for (auto& row : *reply.mutable_participants())
                          if (row.userid() == UserId()) row.set_progress(60);
                  }).Times(Fault::Always));
    server->Order({Fault::OutOfSync});
    Inventory().SendInventoryToBackend();
    WaitForBackend();
    EXPECT_EQ(Trophies(), 60);
}

TEST_F(TrophyTournament, StandingsThatThePlayerHasClosedStayClosed) {
    for (const float delay : {0.0f, 2.0f}) {
        SCOPED_TRACE(delay);
        if (server) server->Calendar().ListOnly({});
        Announce();
        WinUnnoticed();
        engine->StepSeconds(2);
        // The player sends the first trophies by opening the standings.
        server->Order(Fault{.kind = Fault::ReplyLate, .seconds = delay}.For<ProgressMessage>());
        Tap(Display);
        ASSERT_TRUE(WaitForDialog<TrophyTournamentProgressDialog>());
        engine->StepSeconds(1);
        Tap("CloseButton");
        engine->StepSeconds(4);
        EXPECT_EQ(Tournament().CurrentMeta()->Sync, SyncState::Synced);
        EXPECT_FALSE(TopDialog());
    }
}

TEST_F(TrophyTournament, AWinAfterTheEndIsStoredButNotSent) {
    JoinWith(7);
    StartLevel();
    EXPECT_TRUE(Tournament().ShouldShowEventWarning());
    PassTime(Tournament().RemainingTime() + 5);
    EXPECT_FALSE(Tournament().ShouldShowEventWarning()) << "leaving the level costs no trophies any more";
    WinAndLeave();
    ASSERT_TRUE(WaitForDialog<TrophyTournamentClaimDialog>());
    EXPECT_EQ(server->Received<ProgressMessage>().back().progress(), 7);
}

TEST_F(TrophyTournament, TrophiesWonOfflineCountThoughThePlayerReturnsAfterTheEnd) {
    JoinWith(7);
    server->SetReachable(false);
    StartLevel();
    WinAndLeave();
    engine->StepSeconds(5);
    engine->Pause(true);
    engine->SetUtc((Now() + Tournament().RemainingTime() + 3600) * 1000);
    server->SetReachable(true);
    engine->Pause(false);
    WaitForBackend();
    EXPECT_EQ(server->Received<ProgressMessage>().back().progress(), 12);
}

TEST_F(TrophyTournament, ARewardIsPaidOnceThoughTheGameIsKilledAndTheServerNeverHearsOfIt) {
    JoinWith(500);
    const int planes = Planes();
    FinishAs();
    Restart();
    ASSERT_TRUE(WaitForDialog<TrophyTournamentClaimDialog>()) << "the next tournament forces the claim";
    server->Order(Fault{Fault::NoConnection}.For<Messages::SyncTrophyTournamentClaimedMessage>());
    Tap("CloseButton");
    engine->StepSeconds(0.2f);
    Restart();
    ASSERT_TRUE(WaitForDialog<TrophyTournamentInfoDialog>());
    EXPECT_EQ(Planes(), planes + 3);
    EXPECT_EQ(SentEvents("TrophyTournamentResult").size(), 1u);
}

TEST_F(TrophyTournament, AServerThatMissedTheClaimDoesNotReopenTheTournament) {
    JoinWith(500);
    FinishAs();
    const auto meta = *Tournament().CurrentMeta();
    server->Order(Fault{Fault::NoConnection}.For<Messages::SyncTrophyTournamentClaimedMessage>());
    Tap("ClaimButton");
    Backend().Send(std::make_shared<GetTrophyTournamentInfoCommand>(meta.Id, meta.GroupId, false));
    WaitForBackend();
    EXPECT_EQ(TrophyTournamentMetaDao::Instance().FindByPrimaryKey(meta.Id)->State, State::Claimed)
        << "the reward would be paid again";
}

TEST_F(TrophyTournament, ImpatientTapsOnClaimDoNotOpenTheChestBeforeItsHeading) {
    JoinWith(500);
    const ClaimStage& stage = *FinishAs()->Stage;
    Tap("ClaimButton");
    for (int tap = 0; tap < 4; ++tap) {
        engine->StepSeconds(0.1f);
        engine->Tap({});
    }
    engine->StepSeconds(0.3f);
    EXPECT_TRUE(stage.TapEnabled()) << "still waiting for the tap";
    engine->Tap({});
    EXPECT_FALSE(stage.TapEnabled());
}

TEST_F(TrophyTournament, TheResultFollowsFromTheRankOrElseFromTheList) {
    struct Case {
        const char* name;
        std::function<void(InfoReply&)> edit;
        const char* button;
        State state;
    };
    const Case cases[] = {
        {"ranked 10th", [](InfoReply& reply) { reply.set_rank(10); }, "Claim", State::Joined},
        {"ranked 11th", [](InfoReply& reply) { reply.set_rank(11); }, "Continue", State::Claimed},
        {"only listed, as the first", [](InfoReply& reply) { reply.set_rank(0); }, "Claim", State::Joined},
        {"neither ranked nor listed",
         [](InfoReply& reply) {
             reply.set_rank(0);
             for (auto& row : *reply.mutable_participants()) row.set_userid(row.userid() + 1'000'000'000'000);
         },
         "Continue", State::Claimed},
        {"without a list",
         [](InfoReply& reply) {
             reply.set_rank(0);
             reply.clear_participants();
         },
         "Continue", State::Joined},
        {"claimed on another device", [](InfoReply& reply) { reply.set_state(int(State::Claimed)); }, "Continue",
         State::Claimed},
    };
    for (const auto& [name, edit, button, state] : cases) {
        SCOPED_TRACE(name);
        if (server) server->Calendar().ListOnly({});
        JoinWith(500);
        PassTime(Tournament().RemainingTime() + 1);
        server->Order(Fault::Edit<InfoReply>(edit));
        Tap(Display);
        const auto* const dialog = WaitForDialog<TrophyTournamentClaimDialog>();
        WaitForBackend();
        EXPECT_EQ(dialog->ClaimButtonText->GetText(), button);
        EXPECT_EQ(Tournament().GetState(), state);
    }
}

TEST_F(TrophyTournament, OnlyTheFinalRankDecidesAboutTheReward) {
    struct Case {
        int trophies, storedRank;
        bool isRewarded;
    };
    for (const auto [trophies, storedRank, isRewarded] : {Case{500, 12, true}, {1, 3, false}}) {
        SCOPED_TRACE(storedRank);
        if (server) server->Calendar().ListOnly({});
        JoinWith(trophies);
        const auto meta = TrophyTournamentMetaDao::Instance().GetLastJoinedEntry();
        meta->Rank = storedRank;
        TrophyTournamentMetaDao::Instance().UpdateEntity(meta);
        Tournament().Initialize();
        const int planes = Planes();
        server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 2}.For<Messages::TrophyTournamentInfoMessage>());
        PassTime(Tournament().RemainingTime() + 1);
        Tap(Display);
        const auto* const dialog = WaitForDialog<TrophyTournamentClaimDialog>();
        engine->StepSeconds(0.5f);
        Tap(*dialog->ClaimButton);
        ASSERT_TRUE(Shown<TrophyTournamentClaimDialog>());
        EXPECT_EQ(Tournament().GetState(), State::Joined);
        EXPECT_EQ(Planes(), planes);

        WaitForBackend();
        EXPECT_EQ(dialog->ClaimButtonText->GetText(), isRewarded ? "Claim" : "Continue");
        EXPECT_EQ(Tournament().GetState(), isRewarded ? State::Joined : State::Claimed);
        Tap("ClaimButton");
        EXPECT_EQ(Planes() > planes, isRewarded);
    }
}

TEST_F(TrophyTournament, ABusyServerCostsNoTrophies) {
    Announce();
    server->Order(Fault::Edit<InfoReply>([](InfoReply& reply) { reply.set_state(int(State::Throttled)); }));
    Restart();
    WaitForBackend();
    ASSERT_FALSE(server->HasOrderedFaults());
    Tournament().OnLevelStart();
    Tournament().TryIncreaseProgress();
    EXPECT_EQ(Trophies(), 5);
}

TEST_F(TrophyTournament, ABusyServerDelaysTheResultOnly) {
    JoinWith(7);
    for (const State refusal : {State::Throttled, State::Error}) {
        server->Order(Fault::Edit<InfoReply>([refusal](InfoReply& reply) { reply.set_state(int(refusal)); }).Times(2));
        Restart(std::max<int64_t>(0, Tournament().RemainingTime() + 60));
        WaitForBackend();
        EXPECT_FALSE(Shown<TrophyTournamentClaimDialog>());
        // Neither does a list that doesn't come decide about the reward.
        Tap(Display);
        WaitForBackend();
        engine->StepSeconds(0.5f);
        EXPECT_FALSE(TopDialog());
        EXPECT_EQ(Tournament().GetState(), State::Joined);
    }
    Restart();
    EXPECT_TRUE(WaitForDialog<TrophyTournamentClaimDialog>());
}

TEST_F(TrophyTournament, OneThatTheServerHasForgottenMakesWayForTheNext) {
    JoinWith(7);
    const int oldId = Tournament().CurrentMeta()->Id;
    server->Order(Fault::Replace(InfoReply()));
    Restart(Tournament().RemainingTime() + 8 * StandIn::Day + 60);
    WaitForBackend();
    ASSERT_TRUE(Tournament().CurrentMeta());
    EXPECT_NE(Tournament().CurrentMeta()->Id, oldId);
    EXPECT_EQ(Tournament().GetState(), State::Open);
}

TEST_F(TrophyTournament, ThePlayerJoinsAndGetsTheGiftOnceThereIsANickname) {
    Announce("");
    Tap("CloseButton");
    Tournament().OnLevelStart();
    Tournament().TryIncreaseProgress();
    for (const char* const nickname : {"", "Ann", "Ann"}) {
        if (*nickname) UserService::Instance().ChangeNickname(nickname);
        Restart();
        WaitForBackend();
        engine->StepSeconds(3);
        EXPECT_EQ(GiftCount(), size_t(*nickname != 0));
        EXPECT_EQ(SentEvents("TrophyTournamentEnter").size(), size_t(*nickname != 0));
    }
    EXPECT_EQ(Trophies(), 5);
}

TEST_F(TrophyTournament, AReplyAboutAnotherTournamentLeavesTheCurrentOneAlone) {
    JoinWith(7);
    const auto before = *Tournament().CurrentMeta();
    Tournament().OnInfoMetaReceived(before.Id - 1, before.GroupId - 1, State::Claimed, 9, {});
    Tournament().OnSyncProgressResponseReceived(before.Id - 1, 7, 1);
    EXPECT_EQ(*Tournament().CurrentMeta(), before);
}

TEST_F(TrophyTournament, ThePlayersRowStaysInView) {
    JoinWith(40);
    PassTime(StandIn::Day);
    Tap(Display);
    const auto* const dialog = WaitForDialog<TrophyTournamentProgressDialog>();
    WaitForBackend();
    const RankingEntry& pinned = *dialog->PinnedEntry();
    const SceneObject& own = *dialog->Entries()[size_t(Tournament().GetRank() - 1)]->Object();
    VerticalScrollableArea& list = *dialog->VerticalScrollableArea;
    engine->StepSeconds(0.5f);
    EXPECT_TRUE(pinned.IsShownInBottom);
    EXPECT_NEAR(dialog->Entries()[0]->Object()->Position().y, dialog->CurrentUserTopEntryPosition, 0.1f);
    EXPECT_NEAR(pinned.Object()->Position().y, dialog->CurrentUserBottomEntryPosition, 0.01f);

    list.ScrollContent(-3 - own.Position().y, false);
    EXPECT_FALSE(pinned.Object()->IsActive());
    EXPECT_TRUE(own.IsActive());
    list.ScrollContentToBottom();
    EXPECT_TRUE(pinned.IsShownOnTop);
    EXPECT_FALSE(own.IsActive());
    EXPECT_TRUE(dialog->Entries().back()->Object()->IsActive());
}

TEST_F(TrophyTournament, TheBubbleMovesToTheTappedChest) {
    JoinWith(40);
    PassTime(StandIn::Day);
    Tap(Display);
    const auto* const dialog = WaitForDialog<TrophyTournamentProgressDialog>();
    WaitForBackend();
    engine->StepSeconds(1);
    const auto tapChest = [&](size_t row, float beside = 0) {
        const auto& entry = *dialog->Entries()[row]->Object()->GetComponent<TrophyTournamentParticipantEntry>();
        engine->Tap(entry.RewardSprite->Object()->Position().XY() + Vec2(beside, 0));
    };
    // Returns whose reward the bubble shows, or 0.
    const auto shownRank = [&] {
        engine->StepSeconds(0.3f);
        const auto& rewards = dialog->InfoBubble->RewardContainers;
        const auto shown = std::ranges::find_if(rewards, &SceneObject::IsActiveInHierarchy);
        return shown == rewards.end() ? 0 : shown - rewards.begin() + 1;
    };
    tapChest(1);
    EXPECT_EQ(shownRank(), 2);
    tapChest(0);
    EXPECT_EQ(shownRank(), 1);
    for (const float beside : {0.0f, 0.8f}) {  // the rest of quick taps
        tapChest(0, beside);
        EXPECT_EQ(shownRank(), 1);
    }
    engine->StepSeconds(1);
    tapChest(0);
    EXPECT_EQ(shownRank(), 0);

    tapChest(2);
    TapBackdrop();
    EXPECT_EQ(shownRank(), 0);
    tapChest(2);
    for (const float y : {-3, -2, -1}) engine->Touch({0, y}, y == -3 ? TouchPhase::Began : TouchPhase::Moved);
    EXPECT_EQ(shownRank(), 0);  // it would stay behind

    engine->Touch({0, -1}, TouchPhase::Ended);
    engine->StepSeconds(2);
    tapChest(0);
    Tap("InfoButton");
    Tap("CloseButton");
    EXPECT_EQ(shownRank(), 0);
}

TEST_F(TrophyTournament, TheRulesOpenOverTheStandingsAndLeadBackToThem) {
    JoinWith(3);
    Tap(Display);
    Tap("InfoButton");
    ASSERT_TRUE(Shown<TrophyTournamentInfoDialog>());
    Tap("CloseButton");
    engine->StepSeconds(0.5f);
    const auto* const standings = Shown<TrophyTournamentProgressDialog>();
    ASSERT_TRUE(standings);
    EXPECT_NEAR(standings->Entries().at(0)->Object()->Position().y, standings->CurrentUserTopEntryPosition, 0.1f);
}

TEST_F(TrophyTournament, TheStandingsCloseWhenTheListDoesNotCome) {
    JoinWith(3);
    server->Order(Fault{Fault::HttpError});
    Tap(Display);
    ASSERT_TRUE(TopDialog());
    EXPECT_TRUE(engine->StepUntil([] { return !TopDialog(); }));
    ExpectFreeLocks();
}

TEST_F(TrophyTournament, NoReminderOfItsEndComesAfterIt) {
    JoinWith(3);  // it ends at midnight UTC
    NotificationService& service = NotificationService::Instance();
    for (const auto& [minuteOfEnd, isReminded] : {std::pair(150, true), {210, false}, {630, false}, {690, true}}) {
        engine->SetZone(minuteOfEnd);
        service.ClearScheduledNotificationsByCategory(NotificationCategory::VovidoZar);
        service.SetTrophyTournamentNotifications();
        const std::string pending = Files::Read(LocalNotificationScheduler::FilePath()).value_or("");
        EXPECT_EQ(pending.find("VovidoZar3HoursReminder") != std::string::npos, isReminded) << minuteOfEnd;
        EXPECT_NE(pending.find("VovidoZarEnd"), std::string::npos) << minuteOfEnd;
    }
}

TEST_F(TrophyTournamentFaults, Commands) {
    JoinWith(7);
    const auto meta = *Tournament().CurrentMeta();
    const auto keepsTheRecord = [&](bool, bool) { EXPECT_EQ(*Tournament().CurrentMeta(), meta); };
    RunFaults({.make = [&] { return std::make_shared<GetTrophyTournamentInfoCommand>(meta.Id, meta.GroupId, true); },
               .check = keepsTheRecord});
    const auto record = [&] { return TrophyTournamentMetaDao::Instance().FindByPrimaryKey(meta.Id); };
    int trophies = record()->Progress;
    RunFaults({.make =
                   [&] {
                       record()->Progress = ++trophies;
                       record()->Sync = SyncState::NeedSync;
                       TrophyTournamentMetaDao::Instance().UpdateEntity(record());
                       return std::make_shared<SyncTrophyTournamentProgressCommand>(*record());
                   },
               .check = [&](bool, bool) { EXPECT_EQ(record()->Progress, trophies); },
               .isUnsent = [&] { return record()->Sync == SyncState::NeedSync; }});
    RunFaults({.make = [&] { return std::make_shared<SyncTrophyTournamentClaimedCommand>(meta.GroupId); }});
}
