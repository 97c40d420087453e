#include "server/InProcessServer.h"

#include "app/platform/Settings.h"
#include "engine/core/World.h"
#include "engine/network/WebSocket.h"
#include "server/core/Addresses.h"
#include "server/core/TeamChannel.h"

using namespace StandIn;

static InProcessServer* current = nullptr;

const FrameStep InProcessServer::_frameStep(Phase::Inbox, [] {
    if (current && current->_isAttached) current->Update();
});

const EngineReset InProcessServer::_engineReset([] {
    if (!current) return;
    current->_isAttached = false;
    current->_lateAnswers.clear();
});

class InProcessServer::Socket final : public WebSocket {
public:
    explicit Socket(const Listener& listener) {
        const auto close = [listener] { listener.onClosed("The server closed the connection."); };
        const auto send = [listener](std::string data, bool isBinary) {
            listener.onMessage({std::move(data), isBinary});
        };
        if (current && current->_isReachable)
            _id = current->Channel().Open({send, close});
        else
            close();
    }
    ~Socket() override {
        if (current) current->Channel().Close(_id);
    }

    void Send(Message message) override {
        if (current && current->_isReachable) current->Channel().Receive(_id, message.data, message.isBinary);
    }

private:
    int _id = 0;
};

static int64_t ReadClock() { return Time::ReadUtc() + (current ? 1000 * current->secondsAhead : 0); }

InProcessServer::InProcessServer(uint64_t seed) : Server({.clock = ReadClock, .seed = seed}) {
    if (current) throw std::logic_error("there is an in-process server already");
    current = this;
}

InProcessServer::~InProcessServer() { current = nullptr; }

void InProcessServer::Attach() {
    _isAttached = true;
    for (const auto& [setting, path] : Addresses) Settings::Override(setting, Address + std::string(path));
    SetReachable(_isReachable);
    Http::SetStandIn([](const HttpRequest& request, Http::Completion reply) {
        if (current) current->Serve(request, std::move(reply));
    });
    WebSocket::SetStandIn([](const Url&, WebSocket::Listener listener) { return std::make_unique<Socket>(listener); });
}

void InProcessServer::SetReachable(bool isReachable) {
    _isReachable = isReachable;
    if (_isAttached) Settings::Override("backend", isReachable ? Address : "");
}

void InProcessServer::Serve(const HttpRequest& request, Http::Completion reply) {
    const HttpResponse noConnection = HttpResponse::Failure("Couldn't connect to server");
    if (!_isReachable || !request.address.starts_with(Address)) return reply(noConnection);

    constexpr const char* methods[] = {"GET", "POST", "HEAD"};
    PlainAnswer answer = Answer({.method = methods[int(request.method)],
                                 .target = request.address.substr(std::strlen(Address) - 1),
                                 .body = request.body});
    if (answer.delivery == PlainAnswer::Delivery::Never) return;
    if (answer.delivery == PlainAnswer::Delivery::ConnectionFails) return reply(noConnection);
    HttpResponse response{.status = answer.status, .body = std::move(answer.body)};
    if (answer.delay <= 0) return reply(std::move(response));
    _lateAnswers.push_back({Time::Real() + answer.delay, std::bind_front(std::move(reply), std::move(response))});
}

void InProcessServer::Update() {
    const auto isDue = [now = Time::Real()](const LateAnswer& late) { return late.time <= now; };
    for (const LateAnswer& late : _lateAnswers)
        if (isDue(late)) late.deliver();
    std::erase_if(_lateAnswers, isDue);
    Advance();
}
