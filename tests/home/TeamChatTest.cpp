#include "app/ReadLog.h"
#include "backend/OnlineGame.h"
#include "data/inbox/InboxService.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "device/notifications/NotificationService.h"
#include "engine/input/InputField.h"
#include "engine/network/WebSocket.h"
#include "game/Buttons.h"
#include "home/TeamScreens.h"
#include "home/panels/BottomPanelButton.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/teams/BadWordFilterService.h"
#include "home/teams/EmojiUtils.h"
#include "home/teams/chat/TeamChatEntryViews.h"
#include "home/teams/chat/TeamChatList.h"
#include "protocol/core/getSocialInfoMessage.pb.h"
#include "protocol/core/getTeamInfoMessage.pb.h"
#include "protocol/core/reportChatMessageMessage.pb.h"
#include "protocol/core/socket/consumeInboxRequest.pb.h"
#include "protocol/core/socket/getChatStatusResponse.pb.h"
#include "protocol/core/socket/helpLifeRequestNotification.pb.h"
#include "protocol/core/socket/sendChatMessageRequest.pb.h"
#include "server/core/TeamChannel.h"

using namespace TeamScreens;
using namespace StandIn::SocketMessages;

class TeamChat : public OnlineGame {
protected:
    void SetUp() override {
        OpenOnline(22);
        mates = JoinChat(*engine, *server);
    }
    ChatRules& Server() { return server->Get<ChatRules>(); }
    void Reconnect() {
        server->Channel().Disconnect(UserId());
        ASSERT_TRUE(engine->StepUntil([] { return !IsChatReady(); }, 1));
        ASSERT_TRUE(engine->StepUntil(IsChatReady));
    }
    static const Component& Badge() { return *MainSceneUI::Instance().Panels->BottomPanel->SocialButton; }

    static constexpr const char* UnsentMessage = "Your message\ncould not be sent.";

    std::vector<int64_t> mates;
};

TEST_F(TeamChat, EnterSendsAndEscapeCancels) {
    Tap("ChatButton");
    InputSystem::FeedText("never sent");
    InputSystem::FeedKey(InputSystem::Key::Escape);
    Tap("ChatButton");
    Enter(*engine, "you sh1t");
    EXPECT_EQ(FloatingMessage(), "Your message contains\ninappropriate words.");
    EXPECT_EQ(Chat().InputLine->GetText(), "you sh1t");
    for (int i = 0; i < 4; ++i) InputSystem::FeedKey(InputSystem::Key::Backspace);
    Enter(*engine, std::string(130, 'o'));
    for (const char* blank : {"   ", "\u00A0\u200B\u3164"}) {
        Tap("ChatButton");
        Enter(*engine, blank);
    }
    engine->StepSeconds(0.5f);

    const auto sent = server->Received<SendChatMessageRequest>();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].chat(), "you " + std::string(96, 'o'));
    EXPECT_EQ(CountText(Chat(), sent[0].chat()), 1);
    EXPECT_FALSE(TopDialog()) << "Escape was not taken for the back key";
}

TEST_F(TeamChat, ComesBackAndShowsNoMessageTwice) {
    for (int round = 0; round < 10; ++round) {
        SCOPED_TRACE(round);
        const std::string before = Format("before {0}", round), after = Format("after {0}", round);
        Server().Say(mates[0], before);
        if (round % 4 == 3) {  // hidden and shown twice, the first time while it is still connecting
            SocialService::Instance().SetTeamChatEnabled(false);
            engine->Step(2);
            SocialService::Instance().SetTeamChatEnabled(true);
            ASSERT_TRUE(engine->StepUntil(IsChatReady));
        } else {
            Reconnect();  // every third time by way of the no-connection view
        }
        Server().Say(mates[1], after);
        engine->Step(5);
        EXPECT_EQ(CountText(Chat(), before), 1);
        EXPECT_EQ(CountText(Chat(), after), 1);
    }
    ExpectNoErrors();
}

TEST_F(TeamChat, AReconnectionLeavesTheOpenLineAndSendsWhatIsFinished) {
    const auto sent = [this] { return server->Received<SendChatMessageRequest>(); };
    Tap("ChatButton");
    InputSystem::FeedText("half a");
    engine->Step();
    Reconnect();
    EXPECT_EQ(Chat().InputLine->GetText(), "half a");

    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 2}.For<Messages::GetSocialInfoMessage>());
    server->Channel().Disconnect(UserId());
    ASSERT_TRUE(engine->StepUntil([] { return !IsChatReady(); }, 1));
    Enter(*engine, " sentence");
    engine->StepSeconds(1);
    EXPECT_TRUE(sent().empty());
    ASSERT_TRUE(engine->StepUntil(IsChatReady));
    engine->StepSeconds(0.5f);
    ASSERT_EQ(sent().size(), 1u);
    EXPECT_EQ(sent()[0].chat(), "half a sentence");
    EXPECT_EQ(CountText(Chat(), "half a sentence"), 1);
    ExpectNoErrors();
}

TEST_F(TeamChat, ALateTimeOutDoesNotContradictTheHistory) {
    server->Order(Fault{Fault::ReplyLost}.For<SendLifeRequestRequest>());
    server->Order(Fault{Fault::ReplyLost}.For<SendChatMessageRequest>());
    Tap("AskButton");
    Tap("ChatButton");
    Enter(*engine, "hello");
    Reconnect();
    engine->StepSeconds(61);
    EXPECT_EQ(CountText(Badge(), "1"), 0);
    EXPECT_EQ(CountText(Chat(), "hello"), 1);
    EXPECT_NE(FloatingMessage(), UnsentMessage);

    server->Order(Fault{Fault::Silence}.For<SendChatMessageRequest>());
    Tap("ChatButton");
    Enter(*engine, "hello");
    Reconnect();
    EXPECT_EQ(CountText(Chat(), "hello"), 1);
    EXPECT_EQ(FloatingMessage(), UnsentMessage) << "the history has only the first one";
}

TEST_F(TeamChat, AMessageStaysUnlessItIsCertainThatItWasNotSent) {
    const struct {
        const char* message;
        Fault fault;
        float wait;  // seconds
        bool isSent;
    } cases[] = {
        {"slow", {.kind = Fault::ReplyLate, .seconds = 20}, 21, true},
        {"refused", {Fault::ResultCode, 3}, 0.5f, false},
        {"ignored", {Fault::Silence}, 61, false},
    };
    for (const auto& [message, fault, wait, isSent] : cases) {
        SCOPED_TRACE(message);
        server->Order(fault.For<SendChatMessageRequest>());
        Tap("ChatButton");
        Enter(*engine, message);
        engine->StepSeconds(wait);
        EXPECT_EQ(CountText(Chat(), message), isSent);
        EXPECT_EQ(FloatingMessage() == UnsentMessage, !isSent);
    }
}

TEST_F(TeamChat, GivesUpOnAServerThatDoesNotLetItIntoTheTeamsNamespace) {
    struct Line : WebSocket {
        void Send(Message) override {}
    };
    for (const char* answer : {R"(44/team,{"message":"no"})", ""}) {
        SCOPED_TRACE(answer);
        int attempts = 0;
        WebSocket::SetStandIn([&](const Url&, const WebSocket::Listener& listener) {
            ++attempts;
            for (const char* text : {R"(0{"sid":"a"})", "40{}", answer}) listener.onMessage({text});
            return std::make_unique<Line>();
        });
        server->Channel().Disconnect(UserId());
        EXPECT_TRUE(
            engine->StepUntil([] { return Social().CurrentViewType() == SocialPageViewType::NoConnection; }, 30));
        EXPECT_EQ(attempts, 2);
        server->Attach();
        ASSERT_TRUE(engine->StepUntil(IsChatReady, 60));
    }
}

TEST_F(TeamChat, GivesUpOnlyOnALineThatKeepsDroppingAtOnce) {
    const auto countGivingUp = [] { return ReadLog("Setting social page view type: NoConnection").size(); };
    for (const float held : {12.0f, 3.0f}) {
        SCOPED_TRACE(held);
        EXPECT_EQ(countGivingUp(), 0u);
        for (int drop = 0; drop < 3; ++drop) {
            engine->StepSeconds(held);
            Reconnect();
        }
    }
    EXPECT_EQ(countGivingUp(), 1u);
}

TEST_F(TeamChat, ComesBackSoonAfterALongOutageWithoutAskingAllTheTime) {
    const struct {
        const char* outage;
        std::vector<Fault::Kind> faults;
    } cases[] = {
        {"all servers", {Fault::NoConnection, Fault::ChannelRefused}},
        {"the team's server", {Fault::ChannelRefused}},
        {"the phone's network", {}},
    };
    for (const auto& [outage, faults] : cases) {
        SCOPED_TRACE(outage);
        for (const Fault::Kind fault : faults) server->Order(Fault{fault}.Times(Fault::Always));
        server->SetReachable(!faults.empty());
        server->Channel().Disconnect(UserId());
        const size_t before = ReadLog("Checking network availability.").size();
        for (int i = 0; i < 6000; ++i) engine->StepUneven(0.1f);
        EXPECT_LE(ReadLog("Checking network availability.").size(), before + 50);

        server->ClearFaults();
        server->SetReachable(true);
        ASSERT_TRUE(engine->StepUntil(IsChatReady, 30));
        engine->StepSeconds(11);  // until the line counts as steady
    }
}

TEST_F(TeamChat, AsksAgainForATeamThatDidNotArrive) {
    Server().AskForLives(mates[0]);
    const auto isHeadingShown = [this] {
        engine->Step(2);
        return Chat().TopBarContent->IsActive();
    };
    server->Order(Fault{Fault::HttpError}.For<Messages::GetTeamInfoMessage>());
    SocialService::Instance().SetTeamChatEnabled(false);  // shows the page anew
    ASSERT_TRUE(engine->StepUntil(IsChatReady));
    EXPECT_TRUE(isHeadingShown()) << "it is known from before";

    for (const int failures : {1, 3}) {  // the last attempt shows the chat in any case
        SCOPED_TRACE(failures);
        server->Order(Fault{Fault::HttpError}.For<Messages::GetTeamInfoMessage>().Times(failures));
        Restart();
        ASSERT_TRUE(engine->StepUntil(IsChatReady));
        EXPECT_FALSE(server->HasOrderedFaults());
        TurnTo(*engine, Pages::SocialPageIndex);
        EXPECT_EQ(isHeadingShown(), failures < 3);
        EXPECT_EQ(Visible<TeamLifeRequestEntryView>(Chat()).size(), failures < 3 ? 1u : 0u);
        EXPECT_EQ(SocialService::Instance().TeamData() != nullptr, failures < 3);
    }
}

TEST_F(TeamChat, ANewTokenWhileItConnectsDoesNotLeaveItLoading) {
    server->Order({Fault::ChannelConnectIgnored});
    server->Channel().Disconnect(UserId());
    ASSERT_TRUE(engine->StepUntil([] { return !IsChatReady(); }, 1));
    engine->StepSeconds(1);
    SocialService::Instance().TryConnectToSocial();  // as after an edit of the team
    EXPECT_TRUE(engine->StepUntil(IsChatReady));
}

TEST_F(TeamChat, WaitsForTheLatestAnswerOnASlowLine) {
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 5}.For<Messages::GetSocialInfoMessage>().Times(2));
    Restart();
    SocialService::Instance().Initialize();  // as when the player returns from a level at once
    EXPECT_TRUE(engine->StepUntil(IsChatReady));
    engine->StepSeconds(6);
    EXPECT_TRUE(IsChatReady());
    EXPECT_TRUE(ReadLog("Reconnecting").empty());
}

TEST_F(TeamChat, ABrokenHistoryEntryIsSkippedAlone) {
    Server().Say(mates[0], "older");
    server->Order(Fault::Edit<GetChatStatusResponse>([](GetChatStatusResponse& reply) {
        const std::string older = reply.chat(0);
        reply.clear_chat();
        for (const char* entry : {R"({"type":0,"uid":1,"data":"newer"})", "{\"type\":0,\"data\":\"\xff\"}", "{",
                                  R"({"type":0,"data":7})", R"({"type":99})"})
            reply.add_chat(entry);
        reply.add_chat(older);
    }));
    Reconnect();
    EXPECT_EQ(Visible<TeamChatMessageEntryView>(Chat()).size(), 2u);
    EXPECT_EQ(CountText(Chat(), "older") + CountText(Chat(), "newer"), 2);
}

TEST_F(TeamChat, AFullLifeRequestReplacesTheOlderOne) {
    server->Order(Fault::Edit<GetChatStatusResponse>([this](GetChatStatusResponse& reply) {
        const std::string request = Format(R"({"type":5,"uid":{0},"data":{"helpers":[)", mates[0]);
        reply.clear_chat();
        reply.add_chat(request + R"({"uid":1},{"uid":2},{"uid":3},{"uid":4},{"uid":5}]}})");
        reply.add_chat(request + "]}}");
    }));
    Reconnect();
    EXPECT_TRUE(Visible<TeamLifeRequestEntryView>(Chat()).empty());
}

TEST_F(TeamChat, AReportedMessageStaysAway) {
    const auto openBubble = [this] {
        Tap(*Visible<TeamChatMessageEntryView>(Chat()).at(0));
        engine->StepSeconds(0.5f);
        EXPECT_TRUE(Chat().List->ReportButton->ViewActive);
    };
    Server().AskForLives(mates[0]);
    Server().Say(mates[0], "rude");
    engine->StepSeconds(0.5f);
    server->Order(Fault{Fault::HttpError}.For<Messages::ReportChatMessageMessage>().Times(3));
    openBubble();
    for (size_t helper = 1; helper <= 5; ++helper) Server().Help(mates[helper], mates[0]);
    engine->StepSeconds(0.5f);
    EXPECT_FALSE(Chat().List->ReportButton->ViewActive) << "the full request has left, and the message has moved";
    openBubble();
    Tap("ReportBubble/Offset/Button");
    engine->StepSeconds(0.5f);
    EXPECT_EQ(CountText(Chat(), "rude"), 0);
    WaitForBackend();
    EXPECT_EQ(server->Received<Messages::ReportChatMessageMessage>().size(), 4u);
    Reconnect();
    EXPECT_EQ(CountText(Chat(), "rude"), 0);
}

TEST_F(TeamChat, CountsWhoComesAndGoesLikeANewConnection) {
    TeamRules& teams = server->Get<TeamRules>();
    const auto expectCount = [&](const char* text) {
        engine->Step(5);
        EXPECT_EQ(Chat().OnlineMemberCount->GetText(), text);
        Reconnect();
        EXPECT_EQ(Chat().OnlineMemberCount->GetText(), text);
    };
    for (const int64_t mate : mates) teams.RemoveMember(mate);
    expectCount("Online: 1/1");
    for (size_t mate = 0; mate < 5; ++mate) teams.AddMember(TeamRules::OpenTeam, mates[mate]);
    expectCount("Online: 4/6");
}

TEST_F(TeamChat, MatesFillALifeRequest) {
    server->Get<TeamRules>().areMatesMuted = false;
    EXPECT_EQ(CountText(Badge(), "1"), 1);
    Tap("AskButton");
    engine->StepSeconds(45);
    EXPECT_EQ(CountText(Chat(), "2/5"), 1);
    EXPECT_EQ(CountText(Badge(), "1"), 0);

    HelpLifeRequestNotification repeated;
    repeated.set_helperuserid(mates[0]);
    repeated.set_targetuserid(UserId());
    server->Channel().Notify(UserId(), repeated);
    engine->Step(5);
    EXPECT_EQ(CountText(Chat(), "2/5"), 1);

    engine->StepSeconds(60);
    EXPECT_TRUE(Visible<TeamLifeRequestEntryView>(Chat()).empty());
    EXPECT_EQ(InboxService::Instance().GetCount(), 5);
    Tap("WaitButton");
    EXPECT_EQ(FloatingMessage(), "You have to wait to request lives again.");
}

TEST_F(TeamChat, TheBadgeOffersARequestOnlyWhileTheInboxHasRoom) {
    InboxService& inbox = InboxService::Instance();
    inbox.AddInboxLife(InboxService::LifeAskLimit + 1, InboxSourceType::Chest, "");
    inbox.UpdateInboxCount();
    EXPECT_EQ(CountText(Badge(), "1"), 0);
    inbox.RemoveById(inbox.GetAllInboxEntity().front()->Id);
    EXPECT_EQ(CountText(Badge(), "1"), 1);
}

TEST_F(TeamChat, ADeviceWhoseClockIsBehindWaitsNoLongerForTheNextRequest) {
    ShiftDeviceClock(-StandIn::Day);
    Tap("AskButton");
    engine->StepSeconds(2);
    EXPECT_EQ(CountText(Chat(), "3h 59m"), 1);
    PassTime(StandIn::Hour);
    Reconnect();
    EXPECT_EQ(CountText(Chat(), "2h 59m"), 1);
    Restart(3 * StandIn::Hour);
    ASSERT_TRUE(engine->StepUntil(IsChatReady));
    TurnTo(*engine, Pages::SocialPageIndex);
    Tap("AskButton");
    engine->StepSeconds(1);

    ShiftDeviceClock(StandIn::Day);  // put right
    Reconnect();
    Tap("AskButton");
    engine->StepSeconds(1);
    EXPECT_EQ(CountText(Chat(), "3h 59m"), 1);
}

TEST_F(TeamChat, TheNextRequestWaitsAfterTheClockWasPutRight) {
    ShiftDeviceClock(-StandIn::Day);
    Tap("AskButton");
    engine->StepSeconds(1);
    PassTime(4 * StandIn::Hour);
    ShiftDeviceClock(StandIn::Day);
    engine->StepSeconds(2);
    Tap("AskButton");
    engine->StepSeconds(1);
    EXPECT_EQ(CountText(Chat(), "3h 59m"), 1);
}

TEST_F(TeamChat, ADeviceWhoseClockIsAheadSaysWhyTheNextRequestIsRefused) {
    ShiftDeviceClock(5 * StandIn::Hour);
    for (int requests = 0; requests < 2; ++requests) {
        EXPECT_EQ(FloatingMessage(), "");
        Tap("AskButton");
        engine->StepSeconds(0.5f);
    }
    EXPECT_EQ(FloatingMessage(), "You have to wait to request lives again.");
}

TEST_F(TeamChat, UnansweredRequestsLeaveNothingStuck) {
    const int coins = Inventory().Coins();
    Server().AskForLives(mates[0]);
    engine->StepSeconds(0.5f);
    server->Order(Fault{Fault::Silence}.For<HelpLifeRequestRequest>());
    server->Order(Fault{Fault::Silence}.For<SendLifeRequestRequest>());
    server->Order(Fault{Fault::Silence}.For<SendChatMessageRequest>());
    server->Order(Fault{Fault::Silence}.For<GetChatStatusRequest>());
    Tap("HelpButton");
    Tap("AskButton");
    Tap("ChatButton");
    Enter(*engine, "lost");
    engine->StepSeconds(6);
    EXPECT_EQ(Inventory().Coins(), coins);

    Tap("AskButton");
    engine->StepSeconds(0.5f);
    Reconnect();
    EXPECT_EQ(CountText(Chat(), "lost"), 0);
    EXPECT_EQ(CountText(Badge(), "1"), 1) << "one request to help";
    Tap("HelpButton");
    engine->StepSeconds(3);
    EXPECT_EQ(Inventory().Coins(), coins + 5);
    EXPECT_EQ(CountText(Social(), std::to_string(coins + 5)), 1);
    EXPECT_EQ(CountText(Badge(), "1"), 0);

    Server().AskForLives(mates[1]);
    engine->StepSeconds(0.5f);
    EXPECT_EQ(CountText(Badge(), "1"), 1);
    HelpLifeRequestNotification help;  // from the player's other device
    help.set_helperuserid(UserId());
    help.set_targetuserid(mates[1]);
    server->Channel().Notify(UserId(), help);
    engine->Step(5);
    EXPECT_EQ(CountText(Badge(), "1"), 0);
}

TEST_F(TeamChat, ASentLifeArrivesHoweverLateItsAnswerIs) {
    const auto sendLife = [this](size_t helper, double secondsLate) {
        server->Order(Fault{.kind = Fault::ReplyLate, .seconds = secondsLate}.For<ConsumeInboxRequest>());
        EXPECT_TRUE(Server().Help(mates[helper], UserId()));
        engine->Step(5);
    };
    Tap("AskButton");
    engine->StepSeconds(0.5f);
    sendLife(0, 20);
    engine->StepSeconds(21);
    EXPECT_EQ(InboxService::Instance().GetCount(), 1);

    TurnTo(*engine, Pages::EpisodePageIndex);
    sendLife(1, 3);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    engine->StepSeconds(4);
    EXPECT_EQ(InboxService::Instance().GetCount(), 2);
    EXPECT_TRUE(server->Channel().Online(TeamRules::OpenTeam).empty());
    ExpectNoErrors();

    RestartAfter([this, player = UserId()] { Server().Help(mates[2], player); });
    ASSERT_TRUE(engine->StepUntil(IsChatReady));
    EXPECT_TRUE(engine->StepUntil([] { return InboxService::Instance().GetCount() == 3; }, 2));
    sendLife(3, 1);
    UserService::Instance().SetUser(UserId() + 1);
    engine->StepSeconds(2);
    EXPECT_EQ(InboxService::Instance().GetCount(), 0) << "it was sent to the previous player";
}

TEST_F(TeamChat, ADoubleTapOnHelpIsNotScolded) {
    Server().AskForLives(mates[0]);
    engine->StepSeconds(0.5f);
    const ActionButton& helped = *Visible<TeamLifeRequestEntryView>(Chat()).at(0)->HelpButtonDisabled;
    Tap("HelpButton");
    for (const float pause : {0.3f, 1.0f}) {
        engine->StepSeconds(pause);
        Tap(helped);
        EXPECT_EQ(FloatingMessage() == "You have already helped this request.", pause == 1) << pause;
    }
}

TEST_F(TeamChat, AHelpIsPaidOnceHoweverLateItsAnswerIs) {
    const int coins = Inventory().Coins();
    Server().AskForLives(mates[0]);
    engine->StepSeconds(0.5f);
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 20}.For<HelpLifeRequestRequest>());
    Tap("HelpButton");
    Server().Help(mates[1], mates[0]);
    engine->StepSeconds(6);
    Tap("HelpButton");  // refused, since the server has the first help
    engine->StepSeconds(1);
    EXPECT_EQ(Inventory().Coins(), coins);
    engine->StepSeconds(15);
    EXPECT_EQ(Inventory().Coins(), coins + 5);
    EXPECT_EQ(CountText(Chat(), "2/5"), 1);
    ExpectNoErrors();
}

/// The last life completes a request. It vanishes, and the next one comes up under the finger.
TEST_F(TeamChat, RequestsAreHelpedOneAfterTheOther) {
    for (const int64_t asker : {mates[0], mates[1]}) {
        Server().AskForLives(asker);
        for (size_t helper = 8; helper < 12; ++helper) Server().Help(mates[helper], asker);
    }
    engine->StepSeconds(1);
    const int coins = Inventory().Coins();
    const Vec2 place = MiddleOf(*Visible<TeamLifeRequestEntryView>(Chat()).at(0)->HelpButtonEnabled);
    for (int request = 0; request < 2; ++request) {
        engine->Tap(place);
        engine->StepSeconds(0.6f);
    }
    EXPECT_EQ(Inventory().Coins(), coins + 10);
}

TEST_F(TeamChat, HelpIsRewardedAlsoIfALevelHasBegunMeanwhile) {
    const int coins = Inventory().Coins();
    Server().AskForLives(mates[0]);
    engine->StepSeconds(0.5f);
    server->Order(Fault{.kind = Fault::ReplyLate, .seconds = 3}.For<HelpLifeRequestRequest>());
    Tap("HelpButton");
    TurnTo(*engine, Pages::EpisodePageIndex);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    engine->StepSeconds(4);
    EXPECT_EQ(Inventory().Coins(), coins + 5);
    ExpectNoErrors();
}

TEST_F(TeamChat, AKickedPlayerIsBackAtTheSearch) {
    const auto isToldToAsk = [] {
        const std::string pending = Files::Read(LocalNotificationScheduler::FilePath()).value_or("");
        return pending.find("AskLifeAvailable") != pending.npos;
    };
    NotificationService::Instance().SetAskLifeAvailableNotification(12 * 3600);
    EXPECT_TRUE(isToldToAsk());
    server->Get<TeamRules>().RemoveMember(UserId(), mates[0]);
    engine->StepSeconds(0.5f);
    EXPECT_EQ(Social().CurrentViewType(), SocialPageViewType::SearchTeam);
    EXPECT_EQ(UserService::Instance().TeamId(), 0);
    EXPECT_EQ(CountText(Badge(), "!"), 1);
    EXPECT_FALSE(isToldToAsk());
    EXPECT_TRUE(ReadLog("Reconnecting").empty());
    ExpectNoErrors();
}

class TypedText : public WholeGame {
protected:
    void SetUp() override { OpenHome(); }
};

TEST_F(TypedText, TheFilterKnowsLookAlikesLanguagesAndHarmlessWords) {
    BadWordFilterService& shipped = BadWordFilterService::Instance();
    for (const char* message : {"class assistant", "Scunthorpe", "shiitake and litchi", "I can't pass this level"})
        EXPECT_TRUE(shipped.IsMessageValid(message)) << message;
    EXPECT_FALSE(shipped.IsMessageValid("ты СУКА", "ru"));
    EXPECT_FALSE(shipped.IsMessageValid("좆", "ko"));
    const struct {
        const char* language;
        std::vector<const char*> harmless, bad;
    } names[] = {
        {"en",
         {"Nazlı", "Kunti Vance", "Rabbit Champs", "A bit chatty", "Grandmother Fun", "König Gerd",
          // with and without the space
          "8 Bit Chef", "8-Bit-Chef", "Bit Cherry", "16 Bit Chess", "Mother Fern", "Mother-Fern", "Mother Ferret",
          "Mother Finch", "Mother Fuji", "MotherFreedom", "Mother-Fun", "Mother Fingers", "Mother Fakir",
          "Mother-Fakir", "Mother Fickle", "Mother-Fickle", "No mother fakes it here"},
         {"Nazi Army", "Nazi Man", "Nazlı nazi", "son of a bitch", "you bitches rule", "motherf***er",
          // divided, disguised, or written together with a name
          "son of a bit ch", "sons of bit ches", "NAZl Army", "BossBitchLisa", "BitchesSuck", "WeNiggers",
          "Lisa's motherf***er", "Mother F***er", "mother f***ing", "Mother Faggot", "MotherF", "MotherFkr",
          "motherfu**er", "Mother Fuc**r", "Mother Faker", "mother fak off", "mother f a k", "mother fick let me in"}},
        {"tr", {"Nazik amcam", "Eksiktir"}, {"amca siktir", "hassiktir"}},
        {"ru", {"влюбляться", "Сабля тьмы", "Вступи здесь"}, {"иди блять", "ТыБлять", "ну пиздец"}},
    };
    for (const auto& [language, harmless, bad] : names) {
        for (const char* name : harmless) EXPECT_TRUE(shipped.IsWordValid(name, language)) << name;
        for (const char* name : bad) EXPECT_FALSE(shipped.IsWordValid(name, language)) << name;
    }

    BadWordFilterService filter;
    EXPECT_TRUE(filter.IsWordValid("bad", "pt-BR")) << "not loaded";
    filter.LoadData(
        R"({"pt": {"justWord": ["bad"], "wholeSentence": ["nogo"], "regex": ["x{3}"], "whitelist": ["lads"]}, "dflt": {"justWord": ["ugh", "lads"]}})");
    for (const char* word : {"bad", "lad", "bads", "B-A-D", "so no go", "axxxe", "u6h", "lads ugh"})
        EXPECT_FALSE(filter.IsWordValid(word, "pt-BR")) << word;
    for (const char* word : {"badass", "b4d", "lads"}) EXPECT_TRUE(filter.IsWordValid(word, "pt-BR")) << word;
    EXPECT_TRUE(filter.IsWordValid("ugh", "nl"));
    EXPECT_EQ(filter.ReplaceWordsWithCharacters("bad lad nogo2", "pt"), "*** lad ****2 ");
}

TEST_F(TypedText, EmojiBecomeCharactersThatHavePictures) {
    EXPECT_EQ(EmojiUtils::ParseEmojis("hi😀❤️👍🏽🇹🇷a\uFE0F"), "hi\uE600\uF0D4\uE44D\uF7FFa")
        << "stored texts rely on these numbers";
    for (const int character : {0xE600, 0xF0D4, 0xF7FF})
        EXPECT_TRUE(Load<Sprite>(Format("Sprites/Emoji/{0}", character)));

    EmojiUtils::ReadTable("1f600:57344\nbroken\n1f601:70000\n1f600-1f600:57345\n\n1f602:57346\n");
    EXPECT_EQ(EmojiUtils::ParseEmojis("😀😀😀😁😂"), "\uE001\uE000😁😂");
    EmojiUtils::ReadTable("");
    EXPECT_EQ(EmojiUtils::ParseEmojis("hi😀"), "hi😀");
}
