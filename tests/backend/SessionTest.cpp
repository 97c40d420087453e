#include "analytics/local/InstallationId.h"
#include "app/scene/SceneManager.h"
#include "backend/OnlineGame.h"
#include "backend/Reinstall.h"
#include "backend/profile/SetAvatarCommand.h"
#include "data/inventory/LifeService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "home/teams/chat/ReportChatMessageCommand.h"
#include "protocol/core/loginRequestMessage.pb.h"
#include "protocol/core/loginResponseMessage.pb.h"
#include "protocol/core/pingRequestMessage.pb.h"
#include "protocol/core/pingResponseMessage.pb.h"
#include "protocol/core/reportChatMessageMessage.pb.h"
#include "protocol/core/sendLogsMessage.pb.h"
#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/setNicknameMessage.pb.h"
#include "protocol/core/syncFullMessage.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "protocol/events/eventInfoMessage.pb.h"
#include "server/features/SessionRules.h"

using namespace Messages;

class BackendSession : public OnlineGame {
protected:
    StandIn::SessionRules& Rules() { return server->Get<StandIn::SessionRules>(); }

    void Reinstall() { RestartAfter(Reinstalling()); }
    static bool HomeShows(const std::string& text) {
        const auto labels = ScopeManager::MainSceneScope()->ScopeObject()->GetComponentsBelow<Text>();
        return std::ranges::any_of(labels, [&](const Text* label) { return label->GetText().ends_with(text); });
    }
};

TEST_F(BackendSession, AFreshStartLogsInPingsAndSyncsWithoutLoggingASecret) {
    OpenAsNewPlayer();
    Win();  // the first change of the inventory
    WaitForBackend();
    const StandIn::Player* const player = server->FindPlayer(UserId());
    ASSERT_TRUE(player);
    EXPECT_TRUE(Files::Exists(Files::PersistentFolder() + "/ud" + std::to_string(player->id)));
    EXPECT_FALSE(Files::Exists(Files::PersistentFolder() + "/ud0"));
    const std::vector<std::string> sent = ReadLog("is sent. Commands:");
    ASSERT_GE(sent.size(), 3u);
    EXPECT_TRUE(sent[0].ends_with("Request with no:1 is sent. Commands: 1-LoginMsg"));
    EXPECT_TRUE(sent[1].ends_with("1-PingMsg"));
    EXPECT_FALSE(server->Received<SyncInventoryMessage>().empty());
    ExpectNoErrors();

    const std::string firstToken = player->token;
    server->Order({Fault::TokenRevoked});
    Backend().Ping();
    WaitForBackend();
    for (const std::string& secret : {firstToken, player->token, player->loginId})
        EXPECT_EQ(ReadLog(secret).size(), 0u);

    Restart();
    WaitForBackend();
    EXPECT_EQ(server->Received<LoginRequestMessage>().size(), 2u);
    OpenAsNewPlayer();
    WaitForBackend();
    EXPECT_EQ(server->Players().size(), 2u);
}

TEST_F(BackendSession, TheLoginIdAloneBringsTheProgressBack) {
    OpenOnline(8);
    Inventory().SetCoins(777);
    UserService::Instance().ChangeAvatar(4);
    WaitForBackend();

    Reinstall();
    WaitForBackend();
    ASSERT_TRUE(IsAtHome());
    EXPECT_EQ(Inventory().CurrentLevel(), 8);
    EXPECT_EQ(UserService::Instance().AvatarId(), 4);
    EXPECT_TRUE(HomeShows("777"));
    EXPECT_TRUE(Backend().ShouldFetchAbTestsOnSync);
}

TEST_F(BackendSession, WhatWasPlayedOfflineIsSentAtTheNextStart) {
    OpenOnline(8);
    server->SetReachable(false);
    Inventory().SetCoins(777);
    while (LifeService::Instance().TryUseLife()) {
    }
    engine->StepSeconds(1);
    RestartAfter([this] { server->SetReachable(true); });
    WaitForBackend();
    EXPECT_EQ(Rules().SaveOf(UserId()).inventory->coins(), 777);
}

TEST_F(BackendSession, AnUnusableFullSyncDoesNotOverwriteTheBackup) {
    OpenOnline(8);
    Inventory().SetCoins(777);
    WaitForBackend();
    // Stands for a game that is killed while it stores the reply: no write to the inventory succeeds until a restart.
    const auto interruptStoring = [](auto&) {
        ScopeManager::UserDataScope()->GetService<DatabaseService>()->ExecuteUpdate(
            "CREATE TEMP TRIGGER stop BEFORE UPDATE ON inventory BEGIN SELECT RAISE(ABORT, 'killed'); END");
    };
    const Fault faults[] = {
        Fault{Fault::GarbageData}.For<SyncFullMessage>(),
        Fault::Edit<SyncFullResponseMessage>([](auto& reply) { reply.clear_inventory(); }),
        Fault::Edit<SyncFullResponseMessage>([](auto& reply) { reply.mutable_inventory()->Clear(); }),
        Fault::Edit<SyncFullResponseMessage>(interruptStoring),
    };
    for (const Fault& fault : faults) {
        server->Order(fault);
        Reinstall();
        WaitForBackend();
        ASSERT_FALSE(server->HasOrderedFaults());

        Restart();
        Inventory().SendInventoryToBackend();
        WaitForBackend();
        EXPECT_EQ(Inventory().CurrentLevel(), 8);
        EXPECT_EQ(Inventory().Coins(), 777);
    }
}

TEST_F(BackendSession, ChangesMadeTogetherAreSentOnceAndAsTheyWereStored) {
    OpenOnline(8);
    const int coins = Inventory().Coins();
    server->Requests().clear();
    const auto add = [](InventoryType type) { Inventory().AddItemAmount(type, 1); };
    const auto failAfterAdding = [&] {
        add(InventoryType::Coin);
        throw std::runtime_error("failed");
    };
    Inventory().TryChangeTogether("Nothing", failAfterAdding);
    Inventory().ChangeTogether([&] {
        add(InventoryType::Coin);
        Inventory().TryChangeTogether("A part", failAfterAdding);
        Inventory().TryChangeTogether("Another part", [&] { add(InventoryType::Hammer); });
        add(InventoryType::Dice);
        return true;
    });
    WaitForBackend();
    const auto sent = server->Received<SyncInventoryMessage>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].inventory().coins(), coins + 1);
    EXPECT_EQ(sent[0].inventory().booster1(), 4);
    EXPECT_EQ(sent[0].inventory().booster3(), 4);
}

TEST_F(BackendSession, AFullSyncKeepsWhatHappensWhileItIsOnItsWay) {
    OpenOnline(8);
    Inventory().SetCoins(700);
    Inventory().SetTaskStarCount(1);
    WaitForBackend();
    const auto possessions = [] {
        return Format("{0} coins, {1} hammers, level {2}, {3} stars", Inventory().Coins(),
                      Inventory().GetItemAmount(InventoryType::Hammer), Inventory().CurrentLevel(),
                      Inventory().TaskStarCount());
    };
    const auto syncWhilePlaying = [&] {
        server->Order({Fault::OutOfSync});
        server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<SyncFullMessage>());
        Backend().Ping();
        engine->StepSeconds(1);
        Inventory().AddItemAmount(InventoryType::Coin, 25);
        Inventory().AddItemAmount(InventoryType::Hammer, -1);
        Inventory().AddUnlimitedAmount(InventoryType::UnlimitedRocket, 600);
        Inventory().SetTaskStarCount(Inventory().TaskStarCount() + 1);
        Inventory().SetCurrentLevel(Inventory().CurrentLevel() + 1);
        WaitForBackend();
        EXPECT_FALSE(server->HasOrderedFaults());
        const InventoryMetaData& stored = *Rules().SaveOf(UserId()).inventory;
        EXPECT_EQ(stored.coins(), Inventory().Coins());
        EXPECT_EQ(stored.level(), Inventory().CurrentLevel());
    };
    syncWhilePlaying();
    EXPECT_EQ(possessions(), "725 coins, 2 hammers, level 9, 2 stars");
    EXPECT_NEAR(Inventory().GetItemData(InventoryType::Rocket)->GetRemainingTime(), 600, 15);

    // Another device has played on. Its levels and stars count, and what was bought here comes on top.
    InventoryMetaData& other = *Rules().SaveOf(UserId()).inventory;
    other.set_level(20);
    other.set_taskstars(0);
    other.set_coins(5000);
    syncWhilePlaying();
    EXPECT_EQ(possessions(), "5025 coins, 1 hammers, level 20, 0 stars");
    EXPECT_NEAR(Inventory().GetItemData(InventoryType::Rocket)->GetRemainingTime(), 1200, 30);
}

TEST_F(BackendSession, AServerThatStaysOutOfSyncLeavesThePlayerAtHome) {
    OpenOnline(8);
    const auto syncs = [this] { return server->Received<SyncFullMessage>().size(); };
    const auto returnToTheGame = [this] {
        engine->Pause(true);
        engine->Pause(false);
        for (int i = 0; i < 100; ++i) engine->StepUneven(0.1f);
    };
    server->Order({.kind = Fault::OutOfSync, .count = Fault::Always});
    returnToTheGame();
    EXPECT_EQ(syncs(), 3u);
    EXPECT_TRUE(IsAtHome());
    returnToTheGame();
    EXPECT_EQ(syncs(), 3u);

    server->ClearFaults();
    for (int i = 0; i < 600; ++i) engine->StepUneven(0.1f);
    returnToTheGame();
    EXPECT_EQ(syncs(), 4u) << "it may try again after a minute";
    server->Order({Fault::OutOfSync});
    returnToTheGame();
    EXPECT_EQ(syncs(), 5u) << "the server has accepted other requests since";
    ExpectFreeLocks();
}

TEST_F(BackendSession, ALevelWonDuringAFullSyncIsWonOnce) {
    const auto play = [&](std::optional<double> secondsBeforeTheWin) {
        OpenOnline(8);
        Tap("PlayButton/Button");
        EXPECT_TRUE(WaitForLevel());
        if (secondsBeforeTheWin) {
            server->Order({Fault::OutOfSync});
            server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<SyncFullMessage>());
            Backend().Ping();
            engine->StepSeconds(float(*secondsBeforeTheWin));
            Win();
            EXPECT_TRUE(engine->StepUntil(IsAtHome)) << "the full sync reopens it";
        } else {
            WinAndLeave();
        }
        WaitForBackend();
        EXPECT_FALSE(server->HasOrderedFaults());
        return Inventory().GetInventoryMetaData().ShortDebugString();
    };
    const std::string undisturbed = play({});
    for (const double seconds : {0.0, 1.0, 2.0, 2.9}) EXPECT_EQ(play(seconds), undisturbed) << seconds;
}

TEST_F(BackendSession, AChoiceStaysUntilTheServerKnowsIt) {
    OpenOnline(8);
    UserService& user = UserService::Instance();
    const auto known = [&] { return server->FindPlayer(UserId()); };
    server->Order({Fault::OutOfSync});
    user.ChangeAvatar(4);
    WaitForBackend();
    EXPECT_EQ(user.AvatarId(), 4);
    EXPECT_EQ(known()->avatarId, 4);

    const Fault clearing = Fault::Edit<PingResponseMessage>([](auto& reply) { reply.set_nickname("<!Clear>"); });
    server->Order(Fault{Fault::NoConnection}.For<SetNicknameMessage>());
    user.ChangeNickname("Ann");
    server->Order(clearing);
    Backend().Ping();
    WaitForBackend();
    EXPECT_EQ(user.Nickname(), "Ann");

    // The answer to the first choice says nothing about the second.
    server->Order(Fault{Fault::ReplyLate}.For<SetAvatarMessage>());
    user.ChangeAvatar(5);
    user.ChangeAvatar(6);
    server->Order(Fault{Fault::NoConnection}.For<SetAvatarMessage>());
    WaitForBackend();
    EXPECT_EQ(known()->avatarId, 5);
    Restart();
    WaitForBackend();
    EXPECT_EQ(known()->avatarId, 6);
    EXPECT_EQ(known()->name, "Ann");
}

TEST_F(BackendSession, AGiftCountsOnceThoughItsReplyIsLost) {
    OpenOnline(3);
    const int coins = Inventory().Coins();
    InventoryMetaData gift;
    gift.set_coins(50);
    Rules().Give(UserId(), gift);
    server->Order(Fault{Fault::ReplyLost}.For<SyncFullMessage>());
    for (int round = 0; round < 3; ++round) {
        server->Order({Fault::OutOfSync});
        Backend().Ping();
        WaitForBackend();
        EXPECT_EQ(Inventory().Coins(), round == 0 ? coins : coins + 50);
    }
}

TEST_F(BackendSession, AFailedLoginIsRepeatedAfterAMinute) {
    const Fault faults[] = {{Fault::ResultCode, 3}, {Fault::NoConnection}, Fault::Replace(LoginResponseMessage())};
    for (const Fault& fault : faults) {
        server->Requests().clear();
        server->Order(fault);
        OpenHome(3);
        while (Time::Game() < 59) engine->StepUneven(0.1f);
        EXPECT_EQ(server->Received<LoginRequestMessage>().size(), 1u);
        EXPECT_EQ(UserId(), 0);

        WaitForBackend();
        EXPECT_LT(Time::Game(), 64);
        EXPECT_EQ(server->Received<PingRequestMessage>().size(), 1u);
    }
}

TEST_F(BackendSession, ARefusedTokenKeepsRefundsAndShowsThePlayersOwnSaveAfterTheLogin) {
    OpenOnline(8);
    Inventory().SetCoins(700);
    WaitForBackend();
    const auto refund = [](int) { Inventory().SetCoins(Inventory().Coins() + 11); };
    server->Order({Fault::TokenRevoked});
    Backend().Send(std::make_shared<SetAvatarCommand>(1, refund));
    Backend().Send(std::make_shared<SetAvatarCommand>(2, refund));
    engine->StepSeconds(2);
    ASSERT_EQ(UserId(), 0);
    const std::weak_ptr<IScene> sceneOfNobody = SceneManager::Instance().ActiveScene;

    WaitForBackend();
    EXPECT_EQ(Inventory().Coins(), 722);
    EXPECT_EQ(Rules().SaveOf(UserId()).inventory->coins(), 722);
    EXPECT_TRUE(sceneOfNobody.expired());
    EXPECT_TRUE(HomeShows("722"));
}

TEST_F(BackendSession, TokensThatAreRefusedForLongLoseNothingAndPileUpNothing) {
    OpenOnline(22);
    server->Order(Fault{Fault::TokenRevoked}.Times(Fault::Always));
    Backend().Send(std::make_shared<ReportChatMessageCommand>(TeamChatReportData()));  // sent again when it fails
    for (int i = 0; i < 6000; ++i) engine->StepUneven(0.1f);
    server->ClearFaults();
    server->Requests().clear();
    WaitForBackend();
    EXPECT_EQ(server->Received<ReportChatMessageMessage>().size(), 1u);
    EXPECT_EQ(server->Received<PingRequestMessage>().size(), 1u);
    EXPECT_LE(server->Received<EventInfoMessage>().size(), 2u) << "one for each home scene since the last refusal";
}

TEST_F(BackendSession, ThePingCarriesOrders) {
    OpenOnline(3);
    UserService::Instance().SetNickname("Ann");
    const auto ping = [&](int command, const char* nickname) {
        server->Order(Fault::Edit<PingResponseMessage>([=](auto& reply) {
            reply.set_command(command);
            reply.set_nickname(nickname);
        }));
        Backend().Ping();
        WaitForBackend();
        return UserService::Instance().Nickname();
    };
    EXPECT_EQ(ping(2, ""), "Ann");
    EXPECT_EQ(ping(2, "Bo"), "Bo");
    EXPECT_EQ(ReadLog("Forced log requested.").size(), 0u);
    EXPECT_EQ(ping(3, "<!Clear>"), "");

    // The archive is made on another thread.
    for (int i = 0; i < 5000 && server->Received<SendLogsMessage>().empty(); ++i) {
        usleep(2000);
        engine->Step();
    }
    const std::vector<SendLogsMessage> logs = server->Received<SendLogsMessage>();
    ASSERT_EQ(logs.size(), 1u);
    EXPECT_TRUE(logs[0].filename().starts_with("01-01-26_00:0"));
    EXPECT_TRUE(logs[0].data().starts_with("PK"));
    EXPECT_EQ(std::ranges::count(server->Requests(), "/app/lcommand", &StandIn::Server::Record::target), 1);
}

TEST_F(BackendSession, AFullSyncCarriesTheFailedPingAndNeverLowersTheLastWin) {
    OpenOnline(3);
    UserPropertiesDao::Instance().SetLastLevelWonTime(500);
    server->Order({.kind = Fault::OutOfSync, .data = "ForcedCLUpdate"});
    Backend().Ping();
    WaitForBackend();
    EXPECT_EQ(ReadLog("Commands: 1-PingMsg,2-SyncFullMsg").size(), 1u);
    EXPECT_EQ(ReadLog("Commands: 1-GetChampionsLeagueInfoMessage,2-EventInfoMsg").size(), 1u);
    EXPECT_FALSE(Backend().IsPingNeeded);
    EXPECT_FALSE(Backend().IsForcedRefreshForCL);
    EXPECT_EQ(UserPropertiesDao::Instance().LastLevelWonTime(), 500);
}
