#include "Listener.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::awaitable;
using asio::use_awaitable;
using asio::ip::tcp;

constexpr size_t MaxBodyBytes = 64 << 20;
constexpr double TickSeconds = 0.1;

/// An exception ends that one task. Network errors are routine; others are printed.
void Spawn(const asio::any_io_executor& executor, awaitable<void> task) {
    asio::co_spawn(executor, std::move(task), [](std::exception_ptr error) {
        try {
            if (error) std::rethrow_exception(error);
        } catch (const boost::system::system_error&) {
        } catch (const std::exception& e) {
            std::fprintf(stderr, "server: %s\n", e.what());
        }
    });
}

awaitable<void> Sleep(double seconds) {
    asio::steady_timer timer(co_await asio::this_coro::executor, std::chrono::milliseconds(int64_t(seconds * 1000)));
    co_await timer.async_wait(use_awaitable);
}

/// A WebSocket with a queue, since only one write may be under way.
struct Line {
    beast::websocket::stream<tcp::socket> stream;
    std::deque<std::pair<std::string, bool>> outbox;
    bool isClosing = false;

    /// What is queued goes out first.
    void Close() {
        isClosing = true;
        beast::error_code ignored;
        if (outbox.empty()) stream.next_layer().close(ignored);
    }
};

awaitable<void> Flush(std::shared_ptr<Line> line) {
    for (beast::error_code ignored; !line->outbox.empty(); line->outbox.pop_front()) {
        const auto& [data, isBinary] = line->outbox.front();
        line->stream.binary(isBinary);
        co_await line->stream.async_write(asio::buffer(data), asio::redirect_error(use_awaitable, ignored));
    }
    if (line->isClosing) line->Close();
}

awaitable<void> ServeWebSocket(const Listener& listener, tcp::socket socket, http::request<http::string_body> request) {
    const auto line = std::make_shared<Line>(beast::websocket::stream<tcp::socket>(std::move(socket)));
    co_await line->stream.async_accept(request, use_awaitable);
    const auto send = [line](std::string data, bool isBinary) {
        line->outbox.emplace_back(std::move(data), isBinary);
        if (line->outbox.size() == 1) Spawn(line->stream.get_executor(), Flush(line));
    };
    const int id = listener.onOpen(send, [line] { line->Close(); });
    try {
        for (beast::flat_buffer buffer;; buffer.clear()) {
            co_await line->stream.async_read(buffer, use_awaitable);
            listener.onMessage(id, beast::buffers_to_string(buffer.data()), line->stream.got_binary());
        }
    } catch (...) {
        listener.onClose(id);
        throw;
    }
}

awaitable<void> ServeConnection(const Listener& listener, tcp::socket socket, std::string webSocketPath) {
    socket.set_option(tcp::no_delay(true));
    beast::flat_buffer buffer;
    for (bool keepAlive = true; keepAlive;) {
        http::request_parser<http::string_body> parser;
        parser.body_limit(MaxBodyBytes);
        co_await http::async_read(socket, buffer, parser, use_awaitable);
        http::request<http::string_body> request = parser.release();
        if (beast::websocket::is_upgrade(request) && request.target().starts_with(webSocketPath))
            co_return co_await ServeWebSocket(listener, std::move(socket), std::move(request));

        Listener::Answer answer =
            listener.onRequest(request.method_string(), request.target(), std::move(request.body()));
        if (answer.delay > 0) co_await Sleep(answer.delay);
        http::response<http::string_body> response(http::status(answer.status), request.version());
        if (request.method() != http::verb::head) response.body() = std::move(answer.body);
        keepAlive = request.keep_alive();
        response.keep_alive(keepAlive);
        response.prepare_payload();
        co_await http::async_write(socket, response, use_awaitable);
    }
}

awaitable<void> Accept(const Listener& listener, tcp::acceptor acceptor, std::string webSocketPath) {
    for (beast::error_code error;;) {
        tcp::socket socket = co_await acceptor.async_accept(asio::redirect_error(use_awaitable, error));
        if (error)
            co_await Sleep(TickSeconds);
        else
            Spawn(acceptor.get_executor(), ServeConnection(listener, std::move(socket), webSocketPath));
    }
}

awaitable<void> Tick(const Listener& listener, asio::io_context& context) {
    while (listener.onTick()) co_await Sleep(TickSeconds);
    context.stop();
}

}  // namespace

void Listener::Run(int port, const std::string& webSocketPath) const {
    // Never destroyed: the `send` and `close` callbacks that were handed out hold sockets of this context.
    static asio::io_context& context = *new asio::io_context(1);
    tcp::acceptor acceptor(context, {asio::ip::address_v4::loopback(), asio::ip::port_type(port)});
    onListening(acceptor.local_endpoint().port());

    asio::signal_set signals(context, SIGINT, SIGTERM);
    signals.async_wait([](beast::error_code, int) { context.stop(); });
    Spawn(context.get_executor(), Accept(*this, std::move(acceptor), webSocketPath));
    Spawn(context.get_executor(), Tick(*this, context));
    context.run();
}
