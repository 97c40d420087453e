#include "engine/network/BeastWebSocket.h"

#include <atomic>
#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>
#include <thread>

namespace {

namespace asio = boost::asio;
using Error = boost::system::error_code;
using Tcp = asio::ip::tcp;
using TlsStream = asio::ssl::stream<Tcp::socket>;

constexpr size_t MaxMessageBytes = 8 << 20;
constexpr std::chrono::milliseconds LongestGoodbye(150);

// The threads are detached, because nothing can interrupt a name lookup.
std::atomic<int> runningThreads = 0;

/// All but the constructor runs on the connection's thread.
template <class Stream> class Connection {
public:
    static constexpr bool IsSecure = std::is_same_v<Stream, TlsStream>;

    asio::io_context Context;

    Connection(Url url, WebSocket::Listener listener) : _url(std::move(url)), _listener(std::move(listener)) {}

    void Run() {
        try {
            CreateStream();
            const auto addresses = Tcp::resolver(Context).resolve(_url.host, _url.port);
            asio::async_connect(boost::beast::get_lowest_layer(*_stream), addresses, Then(&Connection::Secure));
            Context.run();
        } catch (const std::exception& exception) {
            _listener.onClosed(exception.what());
        }
    }

    void Send(WebSocket::Message message) {
        _outgoing.push_back(std::move(message));
        if (_isOpen && _outgoing.size() == 1) Write();
    }

    void Close() {
        if (!_isOpen) return Context.stop();
        _isClosing = true;
        _goodbye.expires_after(LongestGoodbye);
        _goodbye.async_wait([this](Error) { Context.stop(); });
        if (_outgoing.empty()) Write();
    }

private:
    /// A completion handler that goes on with `next`, or ends the connection on an error.
    auto Then(void (Connection::*next)()) {
        return [this, next](Error error, const auto&...) {
            if (!error) return (this->*next)();
            _listener.onClosed(error.message());
            Context.stop();
        };
    }

    void CreateStream() {
        if constexpr (IsSecure) {
            _tls.emplace(asio::ssl::context::tls_client);
            _tls->set_default_verify_paths();
            _tls->set_verify_mode(asio::ssl::verify_peer);
            _stream.emplace(Context, *_tls);
            _stream->next_layer().set_verify_callback(asio::ssl::host_name_verification(_url.host));
            SSL_set_tlsext_host_name(_stream->next_layer().native_handle(), _url.host.c_str());
        } else {
            _stream.emplace(Context);
        }
        _stream->read_message_max(MaxMessageBytes);
    }

    void Secure() {
        boost::beast::get_lowest_layer(*_stream).set_option(Tcp::no_delay(true));
        if constexpr (IsSecure)
            _stream->next_layer().async_handshake(TlsStream::client, Then(&Connection::Upgrade));
        else
            Upgrade();
    }

    void Upgrade() {
        const std::string host = _url.host.find(':') == std::string::npos ? _url.host : "[" + _url.host + "]";
        _stream->async_handshake(host + ":" + _url.port, _url.path, Then(&Connection::OnOpen));
    }

    void OnOpen() {
        _isOpen = true;
        Read();
        Write();
    }

    void Read() { _stream->async_read(_incoming, Then(&Connection::OnRead)); }

    void OnRead() {
        _listener.onMessage(
            {.data = boost::beast::buffers_to_string(_incoming.data()), .isBinary = _stream->got_binary()});
        _incoming.clear();
        Read();
    }

    void Write() {
        if (!_outgoing.empty()) {
            _stream->binary(_outgoing.front().isBinary);
            _stream->async_write(asio::buffer(_outgoing.front().data), Then(&Connection::OnWritten));
        } else if (_isClosing) {
            _stream->async_close(boost::beast::websocket::close_code::normal, Then(&Connection::OnClosed));
        }
    }

    void OnWritten() {
        _outgoing.pop_front();
        Write();
    }

    void OnClosed() { Context.stop(); }

    const Url _url;
    const WebSocket::Listener _listener;
    std::optional<asio::ssl::context> _tls;
    std::optional<boost::beast::websocket::stream<Stream, false>> _stream;
    asio::steady_timer _goodbye{Context};
    boost::beast::flat_buffer _incoming;
    std::deque<WebSocket::Message> _outgoing;  // the first one is being written
    bool _isOpen = false, _isClosing = false;
};

template <class Stream> class BeastWebSocket final : public WebSocket {
public:
    BeastWebSocket(const Url& url, Listener listener)
        : _connection(std::make_shared<Connection<Stream>>(url, std::move(listener))) {
        ++runningThreads;
        std::thread([connection = _connection]() mutable {
            connection->Run();
            connection = nullptr;
            --runningThreads;
        }).detach();
    }

    ~BeastWebSocket() override {
        asio::post(_connection->Context, [connection = _connection.get()] { connection->Close(); });
    }

    void Send(Message message) override {
        asio::post(_connection->Context, [connection = _connection.get(), message = std::move(message)]() mutable {
            connection->Send(std::move(message));
        });
    }

private:
    const std::shared_ptr<Connection<Stream>> _connection;
};

}  // namespace

std::unique_ptr<WebSocket> OpenBeastWebSocket(const Url& url, WebSocket::Listener listener) {
    if (url.isSecure) return std::make_unique<BeastWebSocket<TlsStream>>(url, std::move(listener));
    return std::make_unique<BeastWebSocket<Tcp::socket>>(url, std::move(listener));
}

void WaitForBeastWebSockets() {
    const auto deadline = std::chrono::steady_clock::now() + LongestGoodbye + std::chrono::milliseconds(50);
    while (runningThreads > 0 && std::chrono::steady_clock::now() < deadline)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}
