#include "backend/OnlineGame.h"
#include "backend/profile/SetAvatarCommand.h"
#include "backend/session/SendLogsCommand.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/network/Http.h"
#include "events/marathon/MarathonCommands.h"
#include "protocol/core/response.pb.h"
#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/setAvatarResponseMessage.pb.h"
#include "protocol/core/syncFullMessage.pb.h"

using namespace Messages;

class SendQueue : public OnlineGame {
protected:
    /// Writes its number into `ends` when it succeeds, and the negative of it when it fails.
    struct Probe final : CommandOf<SetAvatarMessage, SetAvatarResponseMessage> {
        Probe(int number, std::vector<int>& ends, Bounds bounds) : CommandOf(bounds), number(number), ends(ends) {}

        void Fill(Request& request) const override { request.set_avatarid(number); }
        bool IsCancelled() const override { return isCancelled; }
        void Apply(const Reply&) override {
            if (onReply) std::exchange(onReply, nullptr)();
            ends.push_back(number);
        }
        void OnFailure() override { ends.push_back(-number); }

        int number;
        std::vector<int>& ends;
        std::function<void()> onReply;
        bool isCancelled = false;
    };

    void SetUp() override { OpenOnline(3); }
    std::shared_ptr<Probe> Make(int number, Command::Bounds bounds = {}) {
        return std::make_shared<Probe>(number, ends, bounds);
    }
    std::vector<int> TakeEnds() {
        WaitForBackend();
        return std::exchange(ends, {});
    }

    std::vector<int> ends;
};

TEST_F(SendQueue, SendsOneAtATimeAndWhatAReplySendsGoesFirst) {
    const auto first = Make(1);
    first->onReply = [&] { Backend().Send(CommandList{Make(4), first}); };
    for (const auto& command : {first, Make(2), Make(3)}) Backend().Send(command);
    EXPECT_EQ(server->Received<SetAvatarMessage>().size(), 1u);
    EXPECT_EQ(TakeEnds(), (std::vector{1, 4, 1, 2, 3}));
}

TEST_F(SendQueue, OneBadCommandDoesNotStopTheOthersOfItsGroup) {
    const auto throwing = Make(2), cancelled = Make(3);
    throwing->onReply = [] { throw std::runtime_error("broken"); };
    cancelled->isCancelled = true;
    server->Order({Fault::AnswerMissing});
    Backend().Send(CommandList{Make(1), throwing, cancelled, Make(4)});
    EXPECT_EQ(TakeEnds(), (std::vector{-1, -2, 4}));
    EXPECT_EQ(ReadLog("Reply couldn't be found in response!").size(), 1u);
}

TEST_F(SendQueue, ACallerThatCannotUseTheAnswerIsCalledAgainWithAFailure) {
    std::vector<int> statuses;
    Backend().Send(std::make_shared<SetAvatarCommand>(3));  // nobody waits for this one
    Backend().Send(std::make_shared<SetAvatarCommand>(4, [&](int status) {
        statuses.push_back(status);
        if (status == Command::ResultSuccess) throw std::runtime_error("it can't be stored");
    }));
    WaitForBackend();
    EXPECT_EQ(statuses, (std::vector{Command::ResultSuccess, Command::ResultConnectionFailure}));
    EXPECT_EQ(ReadLog("bad_function_call").size(), 0u);
}

TEST_F(SendQueue, ARequestThatCannotBeBuiltOrSentFailsInsideTheCall) {
    Backend().Send(CommandList{Make(1), std::make_shared<SendLogsCommand>("no archive")});
    server->SetReachable(false);
    Backend().Send(CommandList{Make(2), Make(3)});
    EXPECT_EQ(ends, (std::vector{-1, -2, -3}));
    EXPECT_EQ(ReadLog("Reason: HttpAborted").size(), 2u);
    EXPECT_TRUE(Backend().IsIdle());
}

TEST_F(SendQueue, TheFullSyncCarriesWhatTheDroppedCommandsGiveBack) {
    server->Order({Fault::OutOfSync});
    const int coins = Inventory().Coins();
    for (const int number : {1, 2, 3}) {
        const auto command = Make(number);
        command->OnEnded = [] { Inventory().SetCoins(Inventory().Coins() + 10); };
        Backend().Send(command);
    }
    EXPECT_EQ(TakeEnds(), (std::vector{-1, -2, -3}));
    EXPECT_EQ(server->Received<SetAvatarMessage>().size(), 1u);
    ASSERT_EQ(server->Received<SyncFullMessage>().size(), 1u) << "what they send waits behind it";
    EXPECT_EQ(server->Received<SyncFullMessage>()[0].inventory().coins(), coins + 30);
}

TEST_F(SendQueue, TheDeadlineEndsARequestAndItsLateAnswerIsIgnored) {
    server->Order({Fault::Silence});
    Backend().Send(Make(1));
    Backend().Send(Make(2));
    engine->StepUneven(13.1f);
    EXPECT_EQ(TakeEnds(), (std::vector{-1, 2}));
    EXPECT_EQ(ReadLog("Reason: InternalTimeout").size(), 1u);
}

TEST_F(SendQueue, ABoundCommandFailsWhenItsBoundHasChanged) {
    const CommandList commands = {Make(1, {.focusCounter = true}), Make(2, {.userId = true}),
                                  Make(3, {.scope = ServiceScopeEnum::MainSceneScope}),
                                  Make(4, {.scope = ServiceScopeEnum::LevelSessionScope})};
    engine->Pause(true);
    engine->Pause(false);
    engine->Step(2);
    Backend().Send(commands);
    EXPECT_EQ(TakeEnds(), (std::vector{-1, 2, 3, -4}));
}

TEST_F(SendQueue, AStrangeBodyFailsItsRequestAloneAndKeepsTheSyncId) {
    Response unknownId;
    unknownId.add_messages()->set_id(9);
    UserPropertiesDao::Instance().SetSyncId(5);
    for (const std::string& body : {std::string(), Protocol::Encode(unknownId), std::string(17 << 20, 'x')}) {
        Http::SetStandIn([&](const HttpRequest&, Http::Completion reply) { reply({.status = 200, .body = body}); });
        Backend().Send(Make(1));
        EXPECT_EQ(TakeEnds(), std::vector{-1});
        EXPECT_EQ(UserPropertiesDao::Instance().SyncId(), 5);
    }
}

TEST_F(SendQueue, ARefusalWithoutARecordStillBringsTheSyncId) {
    Response refusal;
    refusal.add_messages()->set_id(1);
    refusal.set_syncid(6);
    Http::SetStandIn(
        [&](const HttpRequest&, Http::Completion reply) { reply({.status = 200, .body = Protocol::Encode(refusal)}); });
    const auto command = std::make_shared<GetMarathonInfoCommand>(7);
    Backend().Send(command);
    WaitForBackend();
    EXPECT_EQ(ReadLog("Command has no reply: MarathonInfo").size(), 1u);
    EXPECT_EQ(UserPropertiesDao::Instance().SyncId(), 6);
}
