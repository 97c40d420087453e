#include "app/platform/Settings.h"
#include "backend/OnlineGame.h"
#include "backend/web/PingUtils.h"
#include "backend/web/WebRequestService.h"
#include "engine/util/Json.h"

using WebRequests = OnlineGame;

TEST_F(WebRequests, AGetCallsBackOnlyOnSuccess) {
    OpenOnline(3);
    server->AddPath("/app/api/echo", [](const auto& request) { return StandIn::PlainAnswer{.body = request.target}; });
    std::vector<std::string> bodies;
    const auto get = [&](const char* url, const WebRequestService::Parameters& parameters) {
        WebRequestService::Instance().HttpGet(
            url, [&](const std::string& body, int) { bodies.push_back(body); }, parameters, 3);
        engine->StepUneven(4);
        engine->Step(2);
    };
    get("echo", {{"b", "2"}, {"a", "1&c=3"}});
    get("missing", {});
    server->Order(Fault{Fault::Silence}.ForPath("/app/api/echo"));
    get("echo", {});
    get("echo", {});
    server->SetReachable(false);
    get("echo", {});
    EXPECT_EQ(bodies, (std::vector<std::string>{"/app/api/echo?b=2&a=1%26c%3D3", "/app/api/echo"}));
    EXPECT_EQ(ReadLog("HTTPRequest unsuccessful.").size(), 2u);
}

TEST_F(WebRequests, TheProbeSharesOneSeriesAndKeepsItForAMinute) {
    OpenOnline(3);
    Settings::Override("probe", InProcessServer::Address + std::string("elsewhere"));
    server->Order(Fault{Fault::Silence}.ForPath("/elsewhere"));
    std::vector<Json> reports;
    const auto request = [&] { PingUtils::RequestPing([&](const Json& report) { reports.push_back(report); }); };
    const auto count = [&](const char* target) {
        return std::ranges::count(server->Requests(), target, &StandIn::Server::Record::target);
    };
    request();
    request();
    ASSERT_TRUE(engine->StepUntil([&] { return reports.size() == 2; }));
    EXPECT_EQ(count("/elsewhere"), 3);
    EXPECT_EQ(count("/"), 3);
    EXPECT_NEAR(reports[1]["google"]["result1"].Number(), 5000, 50);
    EXPECT_NEAR(reports[1]["mirethorn"]["result3"].Number(), 17, 2);

    engine->StepUneven(59);
    request();
    EXPECT_EQ(reports.size(), 3u);
    engine->StepUneven(2);
    request();
    EXPECT_EQ(reports.size(), 3u);
    EXPECT_TRUE(engine->StepUntil([&] { return reports.size() == 4; }));
}
