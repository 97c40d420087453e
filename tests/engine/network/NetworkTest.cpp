#include <filesystem>
#include <thread>

#include "ChildServer.h"
#include "engine/network/Http.h"
#include "engine/network/SocketIoClient.h"
#include "engine/network/WebSocket.h"
#include "engine/platform/Files.h"
#include "engine/test/TestEngine.h"

namespace {

using namespace std::chrono_literals;
using State = HttpResponse::State;
using Events = std::vector<std::string>;

// Built from the source folder, so the tests run from any working directory.
const std::string PeerScript = std::filesystem::path(SOURCE_ROOT) / "tests/engine/network/peer.py";

class Network : public testing::Test {
protected:
    // The variable belongs to the whole process, so a certificate trusted in one test would
    // otherwise remain trusted in the next.
    void TearDown() override { unsetenv("SSL_CERT_FILE"); }

    /// Waits in real time. The engine's clock stands still, so a busy machine causes no time-outs.
    bool WaitUntil(const std::function<bool()>& condition, std::chrono::milliseconds limit = 30s) {
        const auto end = std::chrono::steady_clock::now() + limit;
        while (!condition() && std::chrono::steady_clock::now() < end) {
            std::this_thread::sleep_for(2ms);
            engine.StepUneven(0);
        }
        // Asked once more after the loop, so a condition that the last step fulfilled still
        // counts.
        return condition();
    }

    // Turns the asynchronous Send into a call that returns the response. The callback writes to a
    // local variable, so the function waits for it before returning. If no response comes within
    // the limit, value() throws and ends the test.
    HttpResponse Fetch(HttpRequest request) {
        std::optional<HttpResponse> result;
        Http::Send(std::move(request), [&](HttpResponse response) { result = std::move(response); });
        // Callers may rely on Send returning before the completion runs, even when the answer is
        // known at once.
        EXPECT_FALSE(result) << "completed inside Send";
        EXPECT_TRUE(WaitUntil([&] { return result.has_value(); }));
        return result.value();
    }

    void Connect(const std::string& address, std::string token = "good") {
        events.clear();
        // Replaces and thereby destroys the client of an earlier call, so a test can connect
        // repeatedly. The same token is offered to whichever namespace asks.
        client.emplace(
            SocketIoClient::Options{.address = address + "/socket/", .authentication = [token](const std::string&) {
                                        Json data;
                                        data.Set("token", token);
                                        return data;
                                    }});
        // Both namespaces get a recording handler for each event. The handlers copy the two names,
        // since the loop variables are gone by the time an event arrives.
        for (const std::string space : {"/", "/team"})
            for (const std::string event :
                 {"connect", "disconnect", "connect_error", "connect_timeout", "error", "reversed"})
                client->On(space, event, [=, this](const SocketIoClient::Argument& argument) {
                    events.push_back(space + " " + event);
                    // Holds the newest argument alone, so it must be read before further events
                    // come in.
                    last = argument;
                });
        client->Connect();
    }

    // Waits for at least this many events, then returns and clears whatever has gathered. A
    // surplus or missing event therefore makes the comparison fail.
    Events Next(size_t count) {
        WaitUntil([&] { return events.size() >= count; });
        return std::exchange(events, {});
    }

    /// Returns the server's end of the next connection.
    WebSocket::Listener& ScriptServer() {
        // Swallows what the client sends; the scripted tests play just the server's side.
        struct Sink : WebSocket {
            void Send(Message) override {}
        };
        // Each new connection overwrites the stored listener. The returned reference points to the
        // member, so a test asks for it once and can use it after every later Connect.
        WebSocket::SetStandIn([this](const Url&, WebSocket::Listener listener) {
            _server = std::move(listener);
            return std::make_unique<Sink>();
        });
        return _server;
    }

    // Declared before the client and so destroyed after it: the client can still use the engine
    // while it closes.
    TestEngine engine;
    std::optional<SocketIoClient> client;
    Events events;
    SocketIoClient::Argument last;

private:
    WebSocket::Listener _server;
};

}  // namespace

TEST_F(Network, HttpReportsHowEachRequestEnded) {
    const ChildServer peer({"/usr/bin/python3", PeerScript});
    const std::string base = "http://127.0.0.1:" + peer.Port();
    // The length is given because of the zero byte; the echo shows that bodies pass as raw bytes,
    // not as text.
    const std::string bytes("\0\xff\n", 3);

    const HttpResponse echo = Fetch({.method = HttpRequest::Method::Post,
                                     .address = base + "/echo",
                                     .headers = {{"X-Name", "Ann"}},
                                     .body = bytes});
    EXPECT_TRUE(echo.IsSuccess());
    EXPECT_EQ(echo.body, "Ann" + bytes);
    EXPECT_EQ(Fetch({.address = base + "/missing"}).status, 404);
    // A HEAD response carries no body, so even a limit of zero bytes is not exceeded.
    EXPECT_EQ(Fetch({.method = HttpRequest::Method::Head, .address = base + "/large", .maxResponseBytes = 0}).status,
              200);
    // The body has 2,000,000 bytes, twice the limit, and ends as an error instead of being cut
    // short.
    EXPECT_EQ(Fetch({.address = base + "/large", .maxResponseBytes = 1'000'000}).state, State::Error);
    // The frames add nothing to the engine's clock, so this second passes in real time.
    EXPECT_EQ(Fetch({.address = base + "/silent", .timeout = 1}).state, State::TimedOut);
    EXPECT_EQ(Fetch({.address = base + "/large"}).body.size(), 2'000'000u);

    Http::Send({.address = base + "/silent"}, [](HttpResponse) { FAIL() << "the engine's end drops open requests"; });
}

TEST_F(Network, APostReachesTheServerOnceThoughTheLineDrops) {
    const ChildServer peer({"/usr/bin/python3", PeerScript});
    const std::string address = "http://127.0.0.1:" + peer.Port() + "/order";
    const auto post = [&](const char* body) {
        return Fetch({.method = HttpRequest::Method::Post, .address = address, .body = body}).state;
    };
    EXPECT_EQ(post("close"), State::Finished);
    // Gives the end of the old connection time to arrive, so that the next request doesn't pick it
    // up again.
    std::this_thread::sleep_for(200ms);
    EXPECT_EQ(post("next"), State::Finished) << "on a new connection";
    EXPECT_EQ(post("drop"), State::Error) << "on the connection of the one before";
    // The peer lists the bodies it received. The failed post appears once; a silent repetition
    // would show as "drop,drop" and could place an order twice.
    EXPECT_EQ(Fetch({.address = address}).body, "close,next,drop");
}

TEST_F(Network, OnlyLoopbackMayBeUnencrypted) {
    // Answers every request that gets this far, so success depends on the address check alone.
    Http::SetStandIn([](const HttpRequest&, Http::Completion reply) { reply({.status = 200}); });
    const std::pair<const char*, bool> cases[] = {
        {"https://game.example/", true},
        {"http://127.0.0.2:80/", true},
        {"http://localhost/", true},
        {"http://[::1]:5/", true},
        {"http://game.example/", false},
        {"http://127.0.0.1.game.example/", false},
        {"http://127.0.0.1@game.example/", false},
        {"file:///etc/passwd", false},
        {"", false},
    };
    for (const auto& [address, isAllowed] : cases)
        EXPECT_EQ(Fetch({.address = address}).IsSuccess(), isAllowed) << address;
    EXPECT_TRUE(Fetch({.address = "http://game.example/", .allowUnencrypted = true}).IsSuccess());

    const WebSocket::Listener& server = ScriptServer();
    Connect("http://game.example");
    EXPECT_EQ(Next(1), Events{"/ connect_error"});
    EXPECT_FALSE(server.onMessage);
}

TEST_F(Network, AReplyAfterTheTimeOutIsIgnored) {
    Http::Completion lateReply;
    // Keeps the completion instead of calling it, so the test decides when the reply comes.
    Http::SetStandIn([&](const HttpRequest&, Http::Completion reply) { lateReply = reply; });
    std::vector<State> states;
    Http::Send({.address = "https://game.example/", .timeout = 5},
               [&](HttpResponse response) { states.push_back(response.state); });
    engine.StepSeconds(4.9f);
    EXPECT_TRUE(states.empty());
    // Now 5.1 seconds have passed, just over the limit of 5.
    engine.StepSeconds(0.2f);
    lateReply({.status = 200});
    // Two more frames would bring out a second completion if the late reply had been queued.
    engine.Step(2);
    EXPECT_EQ(states, std::vector{State::TimedOut});
}

TEST_F(Network, SocketIoTalksToAnotherImplementation) {
    const ChildServer peer({"/usr/bin/python3", PeerScript});
    const std::string base = "http://127.0.0.1:" + peer.Port();

    Connect(base, "bad");
    EXPECT_EQ(Next(1), Events{"/ connect_error"});
    EXPECT_EQ(last.json["data"]["code"].Integer(), 7);

    Connect(base);
    EXPECT_EQ(Next(2), (Events{"/ connect", "/team connect"}));
    // Success here means that nothing happens for 2.5 seconds; a lost connection would add a
    // disconnect event.
    EXPECT_FALSE(WaitUntil([&] { return !events.empty(); }, 2500ms)) << "the peer drops clients that answer no ping";
    // The zero byte and 0xff go through a binary attachment, and the next call sends the same
    // event with JSON instead.
    client->Emit("/team", "reverse", {.bytes = std::string("a\0\xff", 3)});
    EXPECT_EQ(Next(1), Events{"/team reversed"});
    EXPECT_EQ(last.bytes, std::string("\xff\0a", 3));
    client->Emit("/team", "reverse", {.json = "abc"});
    Next(1);
    EXPECT_EQ(last.json.Text(), "cba");

    client->Emit("/team", "drop", {.json = 0});
    // Both namespaces share one connection, so its loss is reported to each of them.
    EXPECT_EQ(Next(2), (Events{"/ disconnect", "/team disconnect"}));
}

TEST_F(Network, TlsNeedsATrustedCertificateForTheRightHost) {
    // Each of the first two cases breaks one condition: an untrusted certificate for the right
    // host, then a trusted one for another host. The untrusted case must come first, because the
    // variable set for the later ones stays until TearDown.
    struct Case {
        const char* certified;
        bool isTrusted, works;
    };
    // Reached by its address, since a bare system can't even resolve "localhost".
    for (const auto& [certified, isTrusted, works] :
         {Case{"IP:127.0.0.1", false, false}, {"DNS:other.example", true, false}, {"IP:127.0.0.1", true, true}}) {
        SCOPED_TRACE(std::string(certified) + (isTrusted ? ", trusted" : ""));
        const ChildServer peer({"/usr/bin/python3", PeerScript, Files::PersistentFolder(), certified});
        if (isTrusted) setenv("SSL_CERT_FILE", (Files::PersistentFolder() + "/certificate.pem").c_str(), true);
        const std::string base = "https://127.0.0.1:" + peer.Port();
        EXPECT_EQ(Fetch({.address = base + "/large"}).IsSuccess(), works);
        Connect(base);
        // Looks at the first event alone, since the team's namespace may already have connected
        // too.
        EXPECT_EQ(Next(1).at(0), works ? "/ connect" : "/ connect_error");
    }
}

TEST_F(Network, SocketIoGivesUpOnASilentServer) {
    WebSocket::Listener& server = ScriptServer();
    Connect("https://game.example");
    // Just over ten seconds of engine time without a word from the server.
    engine.StepSeconds(10.1f);
    EXPECT_EQ(events, Events{"/ connect_timeout"});

    const auto accept = [&](std::initializer_list<const char*> namespaces) {
        Connect("https://game.example");
        server.onMessage({R"(0{"sid":"a","pingInterval":25000,"pingTimeout":20000})"});
        for (const char* text : namespaces) server.onMessage({text});
    };
    accept({"40{}"});
    engine.StepSeconds(10.1f);
    EXPECT_EQ(events, (Events{"/ connect", "/ connect_timeout"})) << "nothing is heard from the team's namespace";

    accept({"40{}", "40/team,{}"});
    // The server may stay silent for 25 + 20 = 45 seconds. The ping after 44 restarts the count,
    // so another 44 pass without harm, and 2 more make 46 and end the connection.
    engine.StepSeconds(44);
    server.onMessage({"2"});
    engine.StepSeconds(44);
    // Also clears the list, so the last check sees the disconnects alone.
    EXPECT_EQ(Next(2), (Events{"/ connect", "/team connect"}));
    engine.StepSeconds(2);
    EXPECT_EQ(events, (Events{"/ disconnect", "/team disconnect"}));
}

TEST_F(Network, SocketIoKeepsTheQueryOfItsAddress) {
    std::string path;
    WebSocket::SetStandIn([&](const Url& url, const WebSocket::Listener&) {
        path = url.path;
        // No socket is needed, as the address has been noted by then. The client is a temporary
        // that dies with its statement, so Connect has to ask for the socket immediately.
        return nullptr;
    });
    for (const auto& [query, expected] : {std::pair{"", "/socket/?EIO=4&transport=websocket"},
                                          {"?region=eu", "/socket/?region=eu&EIO=4&transport=websocket"}}) {
        SocketIoClient({.address = std::string("https://game.example/socket/") + query}).Connect();
        EXPECT_EQ(path, expected);
    }
}

TEST_F(Network, SocketIoSkipsGarbageAndMayBeDestroyedByAHandler) {
    WebSocket::Listener& server = ScriptServer();
    Connect("https://game.example");
    // Added beside the recording handler, which was registered earlier and still notes the event.
    // The client then disappears in the middle of its own dispatch, so nothing may touch it once
    // the handler returns.
    client->On("/team", "reversed", [this](const SocketIoClient::Argument&) { client.reset(); });
    server.onMessage({.data = "stray", .isBinary = true});
    // Unusable packets must neither end the connection nor block the valid ones after them;
    // 45999999- announces 999,999 binary parts that don't come. The second "reversed" arrives when
    // the client is gone and must do nothing, although the test still holds the listener.
    for (const char* text : {R"(0{"sid":"a"})", "40{}", "", "4", "42[", "45999999-[]", "40/other,", "x", "40/team,{}",
                             R"(42/team,["reversed",1])", R"(42/team,["reversed",2])"})
        server.onMessage({text});
    engine.Step(2);
    EXPECT_EQ(events, (Events{"/ connect", "/team connect", "/team reversed"}));
}
