#include "server/channel/GameChannel.h"

#include "platform/base/Json.h"
#include "server/channel/Certificate.h"
#include "server/game/GameServer.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <charconv>
#include <deque>

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using asio::ip::tcp;

namespace {

constexpr std::size_t LargestMessage = 4 << 20;
constexpr auto PingInterval = std::chrono::seconds(25);
constexpr auto PingTimeout = std::chrono::seconds(5);

using Stream = websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

class Client final : public GameServer::Connection, public std::enable_shared_from_this<Client> {
public:
    explicit Client(beast::ssl_stream<beast::tcp_stream> stream) : stream(std::move(stream)) {}

    // One after the other, in the order of the calls.
    void Send(std::string packet) override {
        waiting.push_back(std::move(packet));
        if (waiting.size() == 1)
            asio::co_spawn(stream.get_executor(), Write(shared_from_this()), asio::detached);
    }
    void Close() override { beast::get_lowest_layer(stream).close(); }

    Stream stream;

private:
    static asio::awaitable<void> Write(std::shared_ptr<Client> self) {
        try {
            while (!self->waiting.empty()) {
                co_await self->stream.async_write(asio::buffer(self->waiting.front()), asio::use_awaitable);
                self->waiting.pop_front();
            }
        } catch (const std::exception&) {
            self->Close(); // reading ends with it
        }
    }

    std::deque<std::string> waiting;
};

// "420["name",{...}]" without its "42".
void HandleEvent(GameServer& server, const std::shared_ptr<Client>& client, std::string_view text) {
    std::optional<std::int64_t> number;
    const std::size_t digits = std::min(text.find('['), text.size());
    if (digits > 0) {
        std::int64_t value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + digits, value);
        if (error != std::errc() || end != text.data() + digits)
            throw std::runtime_error("a packet that can't be read");
        number = value;
    }
    const Json list = Json::Parse(text.substr(digits));
    if (!list[std::size_t(0)].IsText())
        throw std::runtime_error("an event without a name");
    server.Receive(client, list[std::size_t(0)].Text(), list[std::size_t(1)], number);
}

} // namespace

struct GameChannel::Implementation {
    GameServer& server;
    asio::ssl::context tls{asio::ssl::context::tls_server};
    int connections = 0;
};

GameChannel::GameChannel(GameServer& server, const Certificate& certificate)
    : implementation(new Implementation{.server = server}) {
    implementation->tls.use_certificate_chain_file(certificate.certificate.string());
    implementation->tls.use_private_key_file(certificate.key.string(), asio::ssl::context::pem);
}
GameChannel::~GameChannel() = default;

asio::awaitable<void> GameChannel::Serve(tcp::socket socket, std::string first) {
    const auto client =
        std::make_shared<Client>(beast::ssl_stream<beast::tcp_stream>(beast::tcp_stream(std::move(socket)), implementation->tls));
    Stream& stream = client->stream;
    beast::get_lowest_layer(stream).expires_after(std::chrono::seconds(10));
    const std::size_t used =
        co_await stream.next_layer().async_handshake(asio::ssl::stream_base::server, asio::buffer(first), asio::use_awaitable);
    beast::flat_buffer buffer;
    const std::string_view rest = std::string_view(first).substr(used);
    buffer.commit(asio::buffer_copy(buffer.prepare(rest.size()), asio::buffer(rest)));
    http::request<http::string_body> request;
    co_await http::async_read(stream.next_layer(), buffer, request, asio::use_awaitable);
    if (!websocket::is_upgrade(request) || !request.target().starts_with("/socket.io/"))
        co_return;
    beast::get_lowest_layer(stream).expires_never();
    websocket::stream_base::timeout timeouts{.handshake_timeout = std::chrono::seconds(10),
                                             .idle_timeout = PingInterval + PingTimeout,
                                             .keep_alive_pings = false};
    stream.set_option(timeouts);
    stream.read_message_max(LargestMessage);
    co_await stream.async_accept(request, asio::use_awaitable);

    const auto milliseconds = [](std::chrono::milliseconds time) { return std::int64_t(time.count()); };
    client->Send("0" + Json::Object()
                           .Set("sid", "local" + std::to_string(++implementation->connections))
                           .Set("upgrades", Json::List())
                           .Set("pingInterval", milliseconds(PingInterval))
                           .Set("pingTimeout", milliseconds(PingTimeout))
                           .Write());
    client->Send("40");
    implementation->server.Opened(client);
    try {
        for (;;) {
            beast::flat_buffer message;
            co_await stream.async_read(message, asio::use_awaitable);
            const std::string_view text(static_cast<const char*>(message.data().data()), message.size());
            if (text.starts_with('2'))
                client->Send("3" + std::string(text.substr(1)));
            else if (text.starts_with("42"))
                HandleEvent(implementation->server, client, text.substr(2));
            else if (text.starts_with("41") || text.starts_with('1'))
                break;
        }
    } catch (const std::exception&) {
        // The client has gone, or speaks in riddles.
    }
    client->Close();
    implementation->server.Closed(client);
}
