/*
 * Follows analytics events from the queue to the client. Most tests put a recording client behind
 * the bridge and check what reaches it, either from the sender's own thread or at once when
 * analytics stops. The others cover the imitated client, the rolling file, and how pauses hold
 * back events and renew the session. Events may be queued before a client is connected. The
 * recorded names are shared between threads and therefore guarded by a lock.
 */
#include <thread>

#include "analytics/SentEvents.h"
#include "analytics/TessarAnalytics.h"
#include "analytics/client/AndroidAnalyticsProxy.h"
#include "analytics/local/JsonLineFile.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "analytics/pipeline/AnalyticsEventSender.h"
#include "app/ReadLog.h"
#include "data/PlayerData.h"
#include "game/WholeGame.h"

using Strings = std::vector<std::string>;

namespace {

/// A phone's client that records the names of the events, and fails on the one named "bad".
class RecordingClient final : public BridgeObject, public std::enable_shared_from_this<RecordingClient> {
public:
    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override {
        // The client answers with itself, so later calls reach the same recorder. shared_from_this
        // requires that a shared_ptr owns the object, as the fixture's does.
        if (method == "getAnalyticsInstance") return shared_from_this();
        if (method == "getDeviceId") return std::string("0000000000000202");
        if (method == "getAnalyticsUserId") return std::string("user");
        if (method != "sendEvent") return {};
        const std::string& name = std::get<std::string>(arguments.at(0));
        // Thrown before the name is recorded, so a refused event never shows up in Names().
        if (name == "bad") throw std::runtime_error("refused");
        const std::lock_guard lock(_lock);
        _names.push_back(name);
        return {};
    }
    Strings Names() {
        // Returns a copy made under the lock, so a test can compare it while the sender's thread
        // goes on recording.
        const std::lock_guard lock(_lock);
        return _names;
    }

private:
    std::mutex _lock;
    Strings _names;
};

}  // namespace

class AnalyticsPipeline : public PlayerData {
protected:
    // The client has to be installed before Init looks for it, and the sender starts last, when
    // there is something to send to.
    void Connect() {
        Bridge::Install(AndroidAnalyticsProxy::FactoryClass, client);
        Api().Init();
        AnalyticsEventSender::Init();
    }
    static AnalyticsAPIService& Api() { return AnalyticsAPIService::Instance(); }
    static void Send(std::string name) { AnalyticsEventSender::SendEventThreaded({.n = std::move(name)}); }

    // The fixture shares ownership of the client, so the names can still be read after the game
    // has quit.
    const std::shared_ptr<RecordingClient> client = std::make_shared<RecordingClient>();
};

TEST_F(AnalyticsPipeline, TheThreadSendsEarlierEventsAndDropsOneThatFails) {
    // Sent before there is a client, so these events must wait in the queue until Connect.
    for (const char* const name : {"a", "bad", "b"}) Send(name);
    Connect();
    // Waits for the two events that can arrive. After 20 seconds it gives up, so that a failure
    // shows in the checks below instead of hanging the test.
    for (const Stopwatch watch; client->Names().size() < 2 && watch.Seconds() < 20;)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_EQ(client->Names(), (Strings{"a", "b"}));
    EXPECT_EQ(ReadLog("Can not consume event bad, Error:refused").size(), 1u);
}

TEST_F(AnalyticsPipeline, AStopSendsEverythingOnceAndInOrderWhileTheThreadRuns) {
    Connect();
    Strings sent;
    // The rounds are repeated for a while so that the stops meet the sender's thread at different
    // moments. The names are running numbers, "0", "1" and so on, so the final comparison would
    // reveal a lost, doubled or swapped event.
    for (const Stopwatch watch; watch.Seconds() < 0.35;) {
        for (int i = 0; i < 50; ++i) Send(sent.emplace_back(std::to_string(sent.size())));
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        Api().StopAnalytics();
        // Nothing waits between the stop and this check, so StopAnalytics itself must have sent
        // the rest of the queue.
        ASSERT_EQ(client->Names().size(), sent.size());
        Api().StartAnalytics();
    }
    Send(sent.emplace_back("last"));
    Quit();
    EXPECT_EQ(client->Names(), sent);
}

// The client's own device ID isn't accepted, so the user ID takes its place until there is an
// advertising ID, which then comes first.
TEST_F(AnalyticsPipeline, APlaceholderDeviceIdIsReplaced) {
    Connect();
    EXPECT_EQ(Api().GetDeviceId(), "user");
    AnalyticsCommonDataService::Instance().AdvertisingId = "ad";
    EXPECT_EQ(Api().GetDeviceId(), "ad");
}

TEST_F(AnalyticsPipeline, WithoutABridgeTheClientIsImitated) {
    Api().Init();
    AnalyticsCommonDataService& common = AnalyticsCommonDataService::Instance();
    common.Init([] {});
    // The imitated advertising ID arrives late, as a real one would: it is still absent after 2.9
    // seconds and there after 3.2.
    engine.StepSeconds(2.9f);
    EXPECT_TRUE(common.DeviceId.starts_with("Local:"));
    EXPECT_FALSE(common.AdvertisingId);
    engine.StepSeconds(0.3f);
    EXPECT_EQ(common.AdvertisingId, "test-ad-id-123");
}

TEST_F(AnalyticsPipeline, AFullFileIsRolled) {
    // Each number takes five bytes with its line break, so two lines fill the limit of 10. 1002
    // and 1004 each begin a new file, and the second roll replaces the ".old" file that held 1000
    // and 1001.
    JsonLineFile file("numbers", 10);
    for (int number = 1000; number < 1005; ++number) file.Append(number);
    EXPECT_EQ(Files::Read(file.Path() + ".old"), "1002\n1003\n");
    EXPECT_EQ(Files::Read(file.Path()), "1004\n");
}

TEST_F(WholeGame, EventsWaitDuringAPauseAndALongOneStartsANewSession) {
    OpenHome(7);
    const AnalyticsCommonDataService& common = AnalyticsCommonDataService::Instance();
    EXPECT_TRUE(common.AdvertisingId) << "the client answers by message";
    // A copy is needed, since "common" refers to the live service and its value changes with the
    // session.
    const std::string session = common.SessionId;
    // Sends one event before the pause and one during it. The first arrives at once, while the
    // second must stay queued until the game has resumed and made a step. The lengths 599 and 601
    // lie on either side of the limit for a new session.
    const auto pause = [this](float seconds) {
        const size_t sent = SentEvents("TicketSend").size();
        TessarAnalytics::HelpshiftTicketSendData();
        engine->Pause(true);
        engine->StepUneven(seconds);
        TessarAnalytics::HelpshiftTicketSendData();
        EXPECT_EQ(SentEvents("TicketSend").size(), sent + 1);
        engine->Pause(false);
        engine->Step();
        EXPECT_EQ(SentEvents("TicketSend").size(), sent + 2);
    };
    pause(599);
    EXPECT_EQ(common.SessionId, session);
    pause(601);
    EXPECT_NE(common.SessionId, session);

    const std::string beforeTheNight = common.SessionId;
    engine->Pause(true);
    engine->SetUtc(Time::ReadUtc() + 8 * 3600 * 1000);  // the other clocks stand still while the device sleeps
    engine->Pause(false);
    EXPECT_NE(common.SessionId, beforeTheNight);
}
