#include "platform/net/SocketIoTransport.h"

#include "platform/base/Exception.h"
#include "platform/base/Parse.h"
#include "platform/net/HostNames.h"
#include "platform/net/SocketIoFrame.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <future>
#include <list>
#include <mutex>
#include <thread>

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using boost::system::error_code;
using std::chrono::milliseconds;

namespace {

using WebSocket = websocket::stream<boost::beast::ssl_stream<tcp::socket>>;

// A server that greets with less is none.
constexpr std::int64_t ShortestPing = 10;
constexpr std::int64_t LongestPing = 24 * 3600 * 1000;
constexpr milliseconds LongestGoodbye(1000);

struct Address {
    std::string host;
    std::string port = "443";
    std::string target;

    static Address Read(const std::string& text) {
        constexpr std::string_view Scheme = "wss://";
        if (!text.starts_with(Scheme))
            throw FormatException("The game server's address must begin with wss://");
        const std::size_t slash = std::min(text.find('/', Scheme.size()), text.size());
        Address address;
        address.host = text.substr(Scheme.size(), slash - Scheme.size());
        if (const std::size_t colon = address.host.rfind(':'); colon != std::string::npos && !address.host.ends_with(']')) {
            address.port = address.host.substr(colon + 1);
            address.host.resize(colon);
        }
        address.target = slash == text.size() ? "/socket.io/" : text.substr(slash);
        address.target += "?EIO=3&transport=websocket";
        return address;
    }
};

// Lives on its thread from the first step to the last. Only Send, Close and Stop are called from others.
class Conversation {
public:
    using Report = SocketIoTransport::Report;

    Conversation(std::string address, double timeOut, std::string trustedCertificates, Report report)
        : address(std::move(address)), timeOut(std::int64_t(timeOut * 1000)),
          trustedCertificates(std::move(trustedCertificates)), report(std::move(report)) {}

    void Run() {
        asio::co_spawn(context, Talk(), asio::detached);
        asio::co_spawn(context, WatchTimeOut(), asio::detached);
        context.run();
        error_code error;
        if (socket)
            boost::beast::get_lowest_layer(*socket).close(error);
    }
    // At once.
    void Stop() { context.stop(); }

    void Send(std::string packet) {
        asio::post(context, [this, packet = std::move(packet)]() mutable {
            if (!isEnding)
                waiting.push_back(std::move(packet));
            if (isConnected)
                WakeWriter();
        });
    }

    void Close() {
        asio::post(context, [this] {
            isReporting = false;
            if (!isConnected || isEnding)
                return Stop();
            waiting.emplace_back("41");
            isEnding = true;
            WakeWriter();
            asio::co_spawn(context, StopLater(), asio::detached);
        });
    }

private:
    asio::awaitable<void> Talk() {
        std::optional<std::string> failure;
        try {
            co_await Connect();
        } catch (const std::exception& error) {
            failure = error.what();
        }
        if (failure)
            co_return Finish("connect_error", *failure);
        std::string end = "transport close";
        try {
            while (!hasEnded)
                HandleFrame(co_await ReadText());
            co_return;
        } catch (const FormatException& error) {
            Tell("error", error.Message());
            end = "parse error";
        } catch (const boost::system::system_error& error) {
            // What the WebSocket itself couldn't read; the rest is a lost connection.
            if (error.code().category() == make_error_code(websocket::error::closed).category() &&
                error.code() != websocket::error::closed) {
                Tell("error", error.code().message());
                end = "transport error";
            }
        }
        Finish("disconnect", end);
    }

    // Until the server has greeted.
    asio::awaitable<void> Connect() {
        const Address server = Address::Read(address);
        // The system's are looked up one by one. To read all of them takes longer than the rest of the connection.
        security.add_verify_path(X509_get_default_cert_dir());
        if (std::error_code none; std::filesystem::exists(trustedCertificates, none))
            security.load_verify_file(trustedCertificates);
        security.set_verify_mode(asio::ssl::verify_peer);

        socket = std::make_shared<WebSocket>(context, security);
        auto& encrypted = socket->next_layer();
        encrypted.set_verify_callback(asio::ssl::host_name_verification(server.host));
        if (error_code isName; asio::ip::make_address(server.host, isName), isName)
            SSL_set_tlsext_host_name(encrypted.native_handle(), server.host.c_str());
        const std::vector<tcp::endpoint> found = co_await FindServer(server);
        co_await asio::async_connect(encrypted.next_layer(), found, asio::use_awaitable);
        encrypted.next_layer().set_option(tcp::no_delay(true));
        co_await encrypted.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
        co_await socket->async_handshake(server.host + ":" + server.port, server.target, asio::use_awaitable);

        const SocketIoFrame greeting = SocketIoFrame::Read(co_await ReadText());
        if (greeting.kind != SocketIoFrame::Kind::Greeting)
            throw FormatException("The server didn't greet");
        const Json& greetingText = greeting.arguments.front();
        connectionId = greetingText["sid"].Text();
        pingInterval = ReadDuration(greetingText["pingInterval"]);
        pingTimeOut = ReadDuration(greetingText["pingTimeout"]);
    }

    // On a thread that nobody has to wait for: where the network is silent it takes long. The library's own search would keep
    // the game from closing meanwhile.
    asio::awaitable<std::vector<tcp::endpoint>> FindServer(const Address& server) {
        const auto port = Parse<std::uint16_t>(server.port);
        std::promise<std::vector<std::string>> promise;
        std::future<std::vector<std::string>> found = promise.get_future();
        std::thread([promise = std::move(promise), host = server.host]() mutable {
            try {
                promise.set_value(LookUpHost(host));
            } catch (...) {
                promise.set_exception(std::current_exception());
            }
        }).detach();
        asio::steady_timer timer(context);
        while (found.wait_for(milliseconds(0)) != std::future_status::ready) {
            timer.expires_after(milliseconds(5));
            co_await timer.async_wait(asio::use_awaitable);
        }
        std::vector<tcp::endpoint> endpoints;
        for (const std::string& one : found.get())
            endpoints.emplace_back(asio::ip::make_address(one), port);
        co_return endpoints;
    }

    static milliseconds ReadDuration(const Json& value) {
        const std::int64_t duration = value.Integer(-1);
        if (duration < ShortestPing || duration > LongestPing)
            throw FormatException("The server's greeting can't be read");
        return milliseconds(duration);
    }

    asio::awaitable<std::string> ReadText() {
        const std::shared_ptr<WebSocket> kept = socket; // to the end of this step, also when nobody else needs it
        boost::beast::flat_buffer buffer;
        co_await socket->async_read(buffer, asio::use_awaitable);
        if (!socket->got_text())
            throw FormatException("A frame isn't text");
        ++framesReceived;
        co_return boost::beast::buffers_to_string(buffer.data());
    }

    void HandleFrame(const std::string& text) {
        using Kind = SocketIoFrame::Kind;
        SocketIoFrame frame = SocketIoFrame::Read(text);
        switch (frame.kind) {
        case Kind::Connected: return HandleConnected();
        case Kind::Event:
            return Tell({.kind = SocketIoArrival::Kind::Event, .name = std::move(frame.name),
                         .payload = std::move(frame.payload), .arguments = std::move(frame.arguments)});
        case Kind::Answer:
            if (frame.number)
                Tell({.kind = SocketIoArrival::Kind::Answer, .answerTo = *frame.number,
                      .payload = std::move(frame.payload), .arguments = std::move(frame.arguments)});
            return;
        case Kind::Refused:
            isAnswered = true;
            return Tell("error", frame.arguments.empty() ? "" : frame.arguments.front().Text(frame.payload));
        case Kind::Disconnected: return Finish("disconnect", "io server disconnect");
        case Kind::Closing: return Finish("disconnect", "transport close");
        case Kind::Ping:
            control.push_back("3" + frame.payload);
            return WakeWriter();
        default: return;
        }
    }

    void HandleConnected() {
        if (std::exchange(isConnected, true))
            return;
        isAnswered = true;
        Tell("connect", connectionId);
        asio::co_spawn(context, KeepAlive(), asio::detached);
        WakeWriter();
    }

    // Also while the game gets no frames.
    asio::awaitable<void> KeepAlive() {
        constexpr milliseconds Frozen(50); // when it wakes so much too late
        asio::steady_timer timer(context);
        for (milliseconds pause = pingInterval;; pause = std::max(pingInterval - pingTimeOut, milliseconds(0))) {
            timer.expires_after(pause);
            co_await timer.async_wait(asio::use_awaitable);
            const int before = framesReceived;
            control.emplace_back("2");
            WakeWriter();
            do { // a phone that froze the game meanwhile may have kept the answer from it
                timer.expires_after(pingTimeOut);
                co_await timer.async_wait(asio::use_awaitable);
            } while (std::chrono::steady_clock::now() > timer.expiry() + Frozen);
            if (framesReceived == before)
                co_return Finish("disconnect", "ping timeout");
        }
    }

    asio::awaitable<void> WatchTimeOut() {
        asio::steady_timer timer(context, timeOut);
        co_await timer.async_wait(asio::use_awaitable);
        if (isAnswered || hasEnded)
            co_return;
        Tell("connect_error", "timeout");
        Finish("connect_timeout", std::to_string(timeOut.count()));
    }

    asio::awaitable<void> StopLater() {
        asio::steady_timer timer(context, LongestGoodbye);
        co_await timer.async_wait(asio::use_awaitable);
        Stop();
    }

    void WakeWriter() {
        if (socket && !std::exchange(isWriting, true))
            asio::co_spawn(context, Write(), asio::detached);
    }

    asio::awaitable<void> Write() {
        const std::shared_ptr<WebSocket> kept = socket;
        error_code error;
        while (!error && (!control.empty() || (isConnected && !waiting.empty()))) {
            std::deque<std::string>& queue = control.empty() ? waiting : control;
            const std::string text = std::move(queue.front());
            queue.pop_front();
            socket->text(true);
            co_await socket->async_write(asio::buffer(text), asio::redirect_error(asio::use_awaitable, error));
        }
        isWriting = false; // after an error the reading end tells what happened
        if (!isEnding)
            co_return;
        if (!error)
            co_await socket->async_close(websocket::close_code::normal, asio::redirect_error(asio::use_awaitable, error));
        Stop();
    }

    void Tell(SocketIoArrival arrival) {
        if (isReporting)
            report(std::move(arrival));
    }
    void Tell(const char* name, const std::string& argument) {
        Tell({.kind = SocketIoArrival::Kind::Told, .name = name, .arguments = {argument}});
    }
    void Finish(const char* name, const std::string& argument) {
        if (!std::exchange(hasEnded, true))
            Tell(name, argument);
        Stop();
    }

    const std::string address;
    const milliseconds timeOut;
    const std::string trustedCertificates;
    const Report report;

    std::deque<std::string> control; // goes before what waits, and needs no permission
    std::deque<std::string> waiting;
    std::string connectionId;
    milliseconds pingInterval{};
    milliseconds pingTimeOut{};
    int framesReceived = 0;
    bool isConnected = false; // the server has let us in
    bool isAnswered = false;  // or has refused
    bool isWriting = false;
    bool isEnding = false;
    bool hasEnded = false;
    bool isReporting = true;

    asio::ssl::context security{asio::ssl::context::tls_client};
    asio::io_context context{1}; // the steps under way go with it, and they use what stands above
    std::shared_ptr<WebSocket> socket;
};

// The threads of all conversations. Those that run when the process ends are stopped, before the encryption library goes.
class Threads {
public:
    static Threads& Get() {
        OPENSSL_init_ssl(0, nullptr); // cleans up after itself when the process ends, so it must begin before
        static Threads threads;
        return threads;
    }

    std::weak_ptr<Conversation> Run(std::shared_ptr<Conversation> conversation) {
        const std::lock_guard lock(mutex);
        std::erase_if(running, [](const std::unique_ptr<Entry>& entry) { return entry->hasEnded.load(); });
        Entry& entry = *running.emplace_back(std::make_unique<Entry>());
        entry.conversation = conversation;
        entry.thread = std::jthread([&entry, conversation = std::move(conversation)]() mutable {
            conversation->Run();
            conversation = nullptr;
            entry.hasEnded = true;
        });
        return entry.conversation;
    }

    ~Threads() {
        for (const std::unique_ptr<Entry>& entry : running)
            if (const std::shared_ptr<Conversation> conversation = entry->conversation.lock())
                conversation->Stop();
    }

private:
    struct Entry {
        std::weak_ptr<Conversation> conversation;
        std::atomic<bool> hasEnded = false;
        std::jthread thread; // joined before the others go
    };

    std::mutex mutex;
    std::vector<std::unique_ptr<Entry>> running;
};

// What the client holds. The conversation goes with its thread, since its end may have to wait for the network.
class Transport final : public SocketIoTransport {
public:
    explicit Transport(std::weak_ptr<Conversation> conversation) : conversation(std::move(conversation)) {}

    void Send(std::string packet) override {
        if (const std::shared_ptr<Conversation> live = conversation.lock())
            live->Send(std::move(packet));
    }
    void Close() override {
        if (const std::shared_ptr<Conversation> live = conversation.lock())
            live->Close();
    }

private:
    std::weak_ptr<Conversation> conversation;
};

} // namespace

std::shared_ptr<SocketIoTransport> SocketIoTransport::Open(const std::string& address, double timeOut,
                                                           const std::string& trustedCertificates, Report report) {
    return std::make_shared<Transport>(Threads::Get().Run(
        std::make_shared<Conversation>(address, timeOut, trustedCertificates, std::move(report))));
}
