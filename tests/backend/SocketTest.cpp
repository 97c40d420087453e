#include "backend/OnlineGame.h"
#include "backend/socket/SocketService.h"
#include "backend/socket/TessarSocketService.h"
#include "protocol/core/socket/chatActionNotification.pb.h"
#include "protocol/core/socket/getChatStatusRequest.pb.h"
#include "protocol/core/socket/getChatStatusResponse.pb.h"
#include "server/core/TeamChannel.h"

using namespace SocketMessages;

class SocketChannel : public OnlineGame {
protected:
    static constexpr int64_t TeamId = 7;

    /// Writes 0 into `ends` for a reply, and the code for an error.
    struct Probe final : SocketCommandOf<GetChatStatusRequest, GetChatStatusResponse> {
        explicit Probe(std::vector<int>& ends) : ends(ends) {}
        void Apply(const Reply&) override { ends.push_back(0); }
        void ResolveGenericError(int resultCode) override { ends.push_back(resultCode); }
        std::vector<int>& ends;
    };

    void SetUp() override {
        OpenOnline(3);
        const std::pair<Event<>*, const char*> sources[] = {
            {&Socket().OnConnect, "connect "},           {&Socket().OnDisconnect, "disconnect "},
            {&Socket().OnConnectionTimeout, "timeout "}, {&Socket().OnConnectionError, "error "},
            {&Socket().OnTeamConnect, "join "},          {&Socket().OnTeamDisconnect, "leave "}};
        for (const auto& [event, word] : sources)
            _subscriptions.push_back(event->Subscribe([=, this] { events += word; }));
    }
    static SocketService& Socket() { return SocketService::Instance(); }
    std::string NewToken() { return server->Channel().IssueToken(UserId(), TeamId); }
    void Connect(const std::string& token) {
        Json authData;
        authData.Set("team_id", TeamId);
        authData.Set("token", token);
        Socket().SetAuthenticationData(authData);
        events.clear();
        Socket().Connect();
        engine->Step(5);
    }
    std::vector<int> SendProbe() {
        std::make_shared<Probe>(_ends)->Send();
        Wait(8);
        return std::exchange(_ends, {});
    }
    void Wait(int seconds) {
        for (int i = 0; i < 2 * seconds; ++i) engine->StepUneven(0.5f);
    }

    std::string events;

private:
    std::vector<Subscription> _subscriptions;
    std::vector<int> _ends;
};

TEST_F(SocketChannel, ACommandEndsOnceWhateverGoesWrong) {
    const std::tuple<const char*, Fault, int> cases[] = {
        {"silence", {Fault::Silence}, -2},
        {"reply lost", {Fault::ReplyLost}, -2},
        {"reply late", {.kind = Fault::ReplyLate, .seconds = 2}, 0},
        {"reply too late", {.kind = Fault::ReplyLate, .seconds = 6}, -2},
        {"result code", {Fault::ResultCode, 3}, 3},
        {"wrong type", {Fault::ChannelWrongType}, -1},
        {"garbage data", {Fault::GarbageData}, -1},
        {"garbage frame", {Fault::GarbageBody}, -2},
        {"answer doubled", {Fault::AnswerDoubled}, 0},
        {"line dropped", {Fault::ChannelDropped}, -2},
    };
    EXPECT_EQ(SendProbe(), std::vector{-2}) << "before any connection";
    Connect(NewToken());
    for (const auto& [name, fault, end] : cases) {
        SCOPED_TRACE(name);
        server->Order(fault.For<GetChatStatusRequest>());
        EXPECT_EQ(SendProbe(), std::vector{end});
        EXPECT_EQ(events, fault.kind == Fault::ChannelDropped ? "connect join disconnect leave " : "connect join ");
        if (fault.kind == Fault::ChannelDropped) Connect(NewToken());
        EXPECT_EQ(SendProbe(), std::vector{0});
    }
    EXPECT_EQ(ReadLog("Unexpected reply message arrived").size(), 2u);  // too late, and doubled
}

TEST_F(SocketChannel, ATokenOpensOneConnection) {
    const std::string token = NewToken();
    Connect(token);
    EXPECT_FALSE(Socket().AuthenticationDataExist());
    EXPECT_EQ(server->Channel().Online(TeamId), std::set<int64_t>{UserId()});
    Socket().Disconnect();
    EXPECT_EQ(events, "connect join disconnect leave ");
    EXPECT_TRUE(server->Channel().Online(TeamId).empty());

    Connect(token);
    EXPECT_EQ(events, "error ");
    EXPECT_EQ(ReadLog(token).size(), 0u);

    server->Order({Fault::ChannelConnectIgnored});
    Connect(NewToken());
    Wait(11);
    EXPECT_EQ(events, "timeout ");
    EXPECT_FALSE(Socket().AuthenticationDataExist());
}

TEST_F(SocketChannel, BadNotificationsAreSkipped) {
    std::vector<std::string> actions;
    const Subscription subscription = TessarSocketService::Instance().OnChatActionNotificationReceive.Subscribe(
        [&](const ChatActionNotification& chat) { actions.push_back(chat.action()); });
    Connect(NewToken());
    ChatActionNotification chat;
    chat.set_action(R"({"type":1})");
    server->Channel().Notify(UserId(), 2, "");
    server->Channel().Notify(UserId(), 5, Fault::Garbage());
    server->Channel().Notify(UserId(), chat);
    engine->Step(2);
    EXPECT_EQ(actions, std::vector{chat.action()});
    EXPECT_EQ(ReadLog("Error | Socket").size(), 2u);
}
