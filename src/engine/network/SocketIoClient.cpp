/*
 * Speaks Socket.IO over one WebSocket. Connect opens the socket; the server's handshake makes
 * JoinNamespaces send a connect packet per namespace, and accepted names move from _unanswered to
 * _connected. Receive sorts text messages by transport type, and ReceivePacket turns packets into
 * events for the handlers, holding back a binary event until its attachments are there. One
 * deadline, checked each frame, covers first the connecting and then the server's pings. Every
 * ending goes through Drop, which resets the state before handlers hear of it, so that they may
 * connect again.
 */
#include "engine/network/SocketIoClient.h"

#include <charconv>
#include <set>

#include "engine/core/World.h"
#include "engine/network/WebSocket.h"

namespace {

const std::string Root = "/";

// A text message starts with its transport type. A `Packet` follows that with its own type.
enum Transport : char { Open = '0', Closed = '1', Ping = '2', Pong = '3', Data = '4' };

/// As text: type, number of binary messages that follow and "-", namespace and ",", JSON. All but the type are
/// optional.
struct Packet {
    enum Type : char { Connect = '0', Disconnect = '1', Event = '2', ConnectError = '4', BinaryEvent = '5' };
    static constexpr size_t MaxAttachments = 8;

    char type = Event;
    size_t attachmentCount = 0;
    std::string space = Root;
    Json payload;

    // Reads the parts from left to right, cutting each off the text. From
    // 51-/chat,["pic",{"_placeholder":true,"num":0}] come type 5, one attachment, the namespace
    // /chat and the JSON array. Nullopt means empty text, too many attachments or broken JSON.
    static std::optional<Packet> Parse(std::string_view text) {
        if (text.empty()) return std::nullopt;
        Packet packet{.type = text[0]};
        const auto takeUpTo = [&text](char separator) {
            const std::string_view taken = text.substr(0, text.find(separator));
            text.remove_prefix(std::min(taken.size() + 1, text.size()));
            return taken;
        };
        text.remove_prefix(1);
        if (packet.type == BinaryEvent) {
            const std::string_view count = takeUpTo('-');
            std::from_chars(count.data(), count.data() + count.size(), packet.attachmentCount);
            if (packet.attachmentCount > MaxAttachments) return std::nullopt;
        }
        if (text.starts_with('/')) packet.space = takeUpTo(',');
        text.remove_prefix(std::min(text.find_first_not_of("0123456789"), text.size()));  // an acknowledgement id
        if (!text.empty() && !Json::Parse(text, packet.payload)) return std::nullopt;
        return packet;
    }

    // A connect packet without payload becomes 40 for the root and "40/chat," for /chat, with the
    // comma kept.
    std::string ToText() const {
        std::string text = {Data, type};
        if (type == BinaryEvent) text += std::to_string(attachmentCount) + "-";
        if (space != Root) text += space + ",";
        return payload.IsNull() ? text : text + payload.Dump();
    }
};

SocketIoClient::Argument ErrorWith(const std::string& message) {
    SocketIoClient::Argument error;
    error.json.Set("message", message);
    return error;
}

}  // namespace

/// Whoever calls into it holds a reference, since any handler may destroy the client.
class SocketIoClient::Session : public std::enable_shared_from_this<Session> {
public:
    // The root is present from the start, so it is joined even if it has no handler.
    std::map<std::string, std::multimap<std::string, Handler>> Handlers = {{Root, {}}};

    explicit Session(Options options) : _options(std::move(options)) {}

    void Connect() {
        if (_socket) return;
        // A malformed address gives an empty one, which the socket refuses.
        Url url = Url::Parse(_options.address).value_or(Url());
        // A path /socket.io/ with the query a=1 becomes /socket.io/?a=1&EIO=4&transport=websocket.
        url.path += "?" + (url.query.empty() ? "" : url.query + "&") + "EIO=4&transport=websocket";
        for (const auto& [space, handlers] : Handlers) _unanswered.insert(space);
        _deadline = Time::Real() + _options.connectTimeout;
        // Each callback takes a reference first, because a handler that it reaches may destroy the
        // client and with it the last other reference.
        _socket = WebSocket::Open(
            url, {.onMessage = [this](WebSocket::Message message) { shared_from_this()->Receive(std::move(message)); },
                  .onClosed = [this](std::string reason) { shared_from_this()->OnLineLost(reason); }});
        _tick = OnFrame().Subscribe([this] { shared_from_this()->CheckDeadline(); });
    }

    void Close() {
        // The packets need the socket, so they go out before Drop. The events come after it, when
        // a handler already finds the client closed.
        for (const std::string& space : _connected) Send({.type = Packet::Disconnect, .space = space});
        for (const std::string& space : Drop()) Raise(space, "disconnect");
    }

    void Emit(const std::string& space, const std::string& event, Argument argument) {
        // A connected namespace implies a live socket, since Drop clears both; sending relies on
        // that.
        if (!_connected.contains(space)) return;
        Packet packet{.space = space};
        if (argument.bytes) {
            packet.type = Packet::BinaryEvent;
            packet.attachmentCount = 1;
            // Takes the place of the bytes, which follow in a message of their own; num is their
            // index among the attachments. In the root, the text before the JSON is then 451-.
            argument.json = Json::Parse(R"({"_placeholder":true,"num":0})");
        }
        packet.payload.Add(event);
        packet.payload.Add(std::move(argument.json));
        Send(packet);
        if (argument.bytes) _socket->Send({.data = std::move(*argument.bytes), .isBinary = true});
    }

private:
    static Event<>& OnFrame() {
        static Event<> event;
        return event;
    }
    // One inbox step serves all sessions; each is subscribed to the event while it has a socket.
    static inline const FrameStep _frameStep{Phase::Inbox, [] { OnFrame().Raise(); }};

    void Send(const Packet& packet) { _socket->Send({.data = packet.ToText()}); }

    void Raise(const std::string& space, const std::string& event, const Argument& argument = {}) {
        const auto found = Handlers.find(space);
        if (found == Handlers.end()) return;
        // Handlers are copied first, since one of them may call On or destroy the client, which
        // changes the map. Those of the same event run in the order in which they were added.
        std::vector<Handler> handlers;
        for (auto [at, end] = found->second.equal_range(event); at != end; ++at) handlers.push_back(at->second);
        for (const Handler& handler : handlers) Guarded(handler, argument);
    }

    /// Ends the connection silently and returns the namespaces that were connected.
    std::set<std::string> Drop() {
        // Destroying the socket stops its callbacks, so nothing from the old connection reaches
        // the next one.
        _socket = nullptr;
        _tick.End();
        _binaryEvent.reset();
        _unanswered.clear();
        return std::exchange(_connected, {});
    }

    void OnLineLost(const std::string& reason) {
        const std::set<std::string> spaces = Drop();
        if (!spaces.contains(Root)) return Raise(Root, "connect_error", ErrorWith(reason));
        for (const std::string& space : spaces) Raise(space, "disconnect");
    }

    void CheckDeadline() {
        if (!_deadline || Time::Real() < *_deadline) return;
        // Once all namespaces are answered, the deadline is the one for pings; otherwise
        // connecting took too long.
        if (_unanswered.empty()) return OnLineLost("The server has stopped pinging.");
        Drop();
        Raise(Root, "connect_timeout");
    }

    /// The time limit for connecting runs until the server has answered for every namespace.
    void OnAnswer(const std::string& space) {
        if (_unanswered.erase(space)) ExpectPing();
    }

    void ExpectPing() {
        // A ping that arrives while answers are due must not extend the time for connecting.
        if (!_unanswered.empty()) return;
        _deadline = _longestSilence > 0 ? std::optional(Time::Real() + _longestSilence) : std::nullopt;
    }

    void Receive(WebSocket::Message message) {
        if (message.isBinary) return ReceiveAttachment(std::move(message.data));
        if (message.data.empty()) return;
        const std::string_view rest = std::string_view(message.data).substr(1);
        switch (message.data[0]) {
            case Open: return JoinNamespaces(Json::Parse(rest));
            case Closed: return OnLineLost("The server closed the connection.");
            case Ping: ExpectPing(); return _socket->Send({.data = {Pong}});
            case Data:
                if (std::optional<Packet> packet = Packet::Parse(rest)) return ReceivePacket(std::move(*packet));
                return EngineLog::Warning("a Socket.IO packet that can't be read is skipped");
        }
    }

    void JoinNamespaces(const Json& handshake) {
        if (!handshake.Has("sid")) {
            Drop();
            return Raise(Root, "error", ErrorWith("The server does not speak Socket.IO."));
        }
        // The server gives milliseconds: 25000 and 20000 allow 45 seconds of silence.
        _longestSilence = (handshake["pingInterval"].Number() + handshake["pingTimeout"].Number()) / 1000;
        for (const auto& [space, handlers] : Handlers)
            Send({.type = Packet::Connect,
                  .space = space,
                  .payload = _options.authentication ? _options.authentication(space) : Json()});
    }

    void ReceivePacket(Packet packet) {
        if (!Handlers.contains(packet.space)) return;
        const bool isRoot = packet.space == Root;
        // A refusal or a disconnect is an answer too, so it ends the wait for that namespace as an
        // acceptance does.
        if (packet.type != Packet::Event && packet.type != Packet::BinaryEvent) OnAnswer(packet.space);
        switch (packet.type) {
            case Packet::Connect:
                if (_connected.insert(packet.space).second) Raise(packet.space, "connect", {packet.payload});
                return;
            case Packet::Disconnect:
                if (isRoot) return OnLineLost("The server ended the session.");
                if (_connected.erase(packet.space)) Raise(packet.space, "disconnect");
                return;
            case Packet::ConnectError:
                // A refused root ends the whole connection; another refused namespace leaves the
                // rest running.
                if (isRoot) Drop();
                return Raise(packet.space, "connect_error", {packet.payload});
            // The payload is an array of the event's name and its arguments; those after the first
            // are not passed on.
            case Packet::Event: return Raise(packet.space, packet.payload[0].Text(), {packet.payload[1]});
            // Leftovers of an earlier, incomplete event are discarded, so that indices count from
            // this event's first attachment.
            case Packet::BinaryEvent: _binaryEvent = std::move(packet); return _attachments.clear();
        }
    }

    void ReceiveAttachment(std::string bytes) {
        if (!_binaryEvent) return;
        _attachments.push_back(std::move(bytes));
        if (_attachments.size() < _binaryEvent->attachmentCount) return;
        // Cleared before the handlers run, so that further binary messages are not taken for this
        // event's.
        const Packet packet = *std::exchange(_binaryEvent, std::nullopt);
        const Json& first = packet.payload[1];
        // A negative num turns into a huge index, which the range check refuses; the placeholder
        // itself is then passed on as JSON.
        const auto index = size_t(first["num"].Integer());
        const bool isBinary = first["_placeholder"].Bool() && index < _attachments.size();
        Raise(packet.space, packet.payload[0].Text(),
              isBinary ? Argument{.bytes = std::move(_attachments[index])} : Argument{first});
    }

    const Options _options;
    std::unique_ptr<WebSocket> _socket;
    std::set<std::string> _connected;   // sorted, so the root comes first
    std::set<std::string> _unanswered;  // the server has neither accepted nor refused them yet
    std::optional<double> _deadline;    // for connecting, then for the next ping
    double _longestSilence = 0;         // seconds; 0 if the server announces no pings
    Subscription _tick;
    std::optional<Packet> _binaryEvent;  // waits for its attachments
    std::vector<std::string> _attachments;
};

SocketIoClient::SocketIoClient(Options options) : _session(std::make_shared<Session>(std::move(options))) {}

SocketIoClient::~SocketIoClient() {
    // Without handlers, Close still tells the server but raises nothing.
    _session->Handlers.clear();
    _session->Close();
}

void SocketIoClient::On(const std::string& space, const std::string& event, Handler handler) {
    _session->Handlers[space].emplace(event, std::move(handler));
}

void SocketIoClient::Connect() { _session->Connect(); }
// The copy keeps the session alive if a disconnect handler destroys the client.
void SocketIoClient::Close() { std::shared_ptr(_session)->Close(); }

void SocketIoClient::Emit(const std::string& space, const std::string& event, Argument argument) {
    _session->Emit(space, event, std::move(argument));
}
