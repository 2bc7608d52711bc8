#include "server/LocalServer.h"

#include "platform/base/Encoding.h"
#include "platform/base/Text.h"
#include "records/LocalServices.h"
#include "server/channel/Certificate.h"
#include "server/channel/GameChannel.h"
#include "server/subjects/Desk.h"
#include "server/subjects/Network.h"
#include "server/subjects/Store.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/detect_ssl.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>

#include <array>
#include <fstream>
#include <future>
#include <map>
#include <mutex>
#include <thread>

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace fs = std::filesystem;
using asio::ip::tcp;

namespace {

// "%XX" and, in forms, the plus sign for a blank.
std::string Decode(std::string_view text, bool isForm) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size() && std::isxdigit(static_cast<unsigned char>(text[i + 1])) &&
            std::isxdigit(static_cast<unsigned char>(text[i + 2]))) {
            decoded += char(std::stoi(std::string(text.substr(i + 1, 2)), nullptr, 16));
            i += 2;
        } else {
            decoded += isForm && text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}

LocalServer::Request Read(const http::request<http::string_body>& message) {
    const std::string target(message.target());
    const std::size_t question = std::min(target.find('?'), target.size());
    LocalServer::Request request{.method = std::string(message.method_string()),
                                 .path = Decode(target.substr(0, question), false),
                                 .query = target.substr(std::min(question + 1, target.size())),
                                 .headers = {},
                                 .body = message.body()};
    for (const auto& field : message)
        request.headers.emplace_back(field.name_string(), field.value());
    return request;
}

LocalServer::Answer NotFound() {
    return {.status = 404, .body = "There is nothing here.", .type = "text/plain"};
}

std::optional<LocalServer::Answer> ReadFile(const fs::path& path, const std::string& type) {
    std::error_code error; // an address may be too long for a file
    if (!fs::is_regular_file(path, error))
        return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    return LocalServer::Answer{.body = {std::istreambuf_iterator<char>(file), {}}, .type = type};
}

// Whether a path stays below its folder.
bool LeadsOut(const fs::path& path) {
    return path.is_absolute() || std::find(path.begin(), path.end(), "..") != path.end();
}

} // namespace

class LocalServer::Implementation {
public:
    explicit Implementation(Options givenOptions)
        : options(std::move(givenOptions)),
          acceptor(context, tcp::endpoint(asio::ip::address_v4::loopback(), static_cast<unsigned short>(options.port))),
          game(GameOptions()), channel(game, Certificate::In(LocalServicesFolder())) {
        asio::co_spawn(context, Listen(), asio::detached);
        asio::co_spawn(context, RunTimers(), asio::detached);
        if (options.analyticsPort > 0)
            asio::co_spawn(context, TakeAnalytics(), asio::detached);
        thread = std::thread([this] { context.run(); });
    }
    ~Implementation() {
        context.stop();
        thread.join();
    }

    int Port() const { return acceptor.local_endpoint().port(); }

    void Replace(const std::string& path, Handler handler) {
        const std::lock_guard lock(mutex);
        if (handler)
            replacements[path] = std::make_shared<Handler>(std::move(handler));
        else
            replacements.erase(path);
    }
    std::vector<Request> Requests() const {
        const std::lock_guard lock(mutex);
        return requests;
    }
    void WithGame(const std::function<void(GameServer&)>& action) {
        std::packaged_task<void()> task([&] { action(game); });
        asio::post(context, [&] { task(); });
        task.get_future().get();
    }

private:
    GameServer::Options GameOptions() const {
        GameServer::Options game = options.game;
        if (game.contentAddress.empty())
            game.contentAddress = "http://127.0.0.1:" + std::to_string(Port()) + "/content/";
        return game;
    }

    asio::awaitable<void> RunTimers() {
        for (asio::steady_timer timer(context);;) {
            timer.expires_after(std::chrono::milliseconds(10));
            co_await timer.async_wait(asio::use_awaitable);
            game.RunTimers();
        }
    }

    asio::awaitable<void> Listen() {
        for (;;) {
            tcp::socket socket = co_await acceptor.async_accept(asio::use_awaitable);
            boost::system::error_code hasLeft;
            socket.set_option(tcp::no_delay(true), hasLeft); // or an answer right after another waits for 40 ms
            asio::co_spawn(context, Serve(std::move(socket)), asio::detached);
        }
    }

    // Ends with an exception when the port is taken: then somebody else listens.
    asio::awaitable<void> TakeAnalytics() {
        tcp::acceptor listener(
            context, tcp::endpoint(asio::ip::address_v4::loopback(), static_cast<unsigned short>(options.analyticsPort)));
        for (;;)
            asio::co_spawn(context, Drop(co_await listener.async_accept(asio::use_awaitable)), asio::detached);
    }
    static asio::awaitable<void> Drop(tcp::socket socket) {
        for (std::array<char, 4096> frames;;)
            co_await socket.async_read_some(asio::buffer(frames), asio::use_awaitable);
    }

    // Ends with an exception when the client goes.
    asio::awaitable<void> Serve(tcp::socket socket) {
        boost::beast::flat_buffer buffer;
        if (co_await boost::beast::async_detect_ssl(socket, buffer, asio::use_awaitable)) {
            std::string first(static_cast<const char*>(buffer.data().data()), buffer.size());
            co_await channel.Serve(std::move(socket), std::move(first));
            co_return;
        }
        for (bool keepAlive = true; keepAlive;) {
            http::request<http::string_body> message;
            co_await http::async_read(socket, buffer, message, asio::use_awaitable);
            const std::optional<Answer> answer = Respond(Read(message));
            if (!answer) {
                asio::steady_timer forever(context, asio::steady_timer::time_point::max());
                co_await forever.async_wait(asio::use_awaitable);
            }
            http::response<http::string_body> response(http::int_to_status(unsigned(answer->status)), message.version());
            response.set(http::field::content_type, answer->type);
            response.keep_alive(message.keep_alive());
            response.body() = answer->body;
            response.prepare_payload();
            keepAlive = response.keep_alive();
            co_await http::async_write(socket, response, asio::use_awaitable);
        }
    }

    std::optional<Answer> Respond(const Request& request) {
        std::shared_ptr<Handler> replacement;
        {
            const std::lock_guard lock(mutex);
            if (options.keepsRequests)
                requests.push_back(request);
            if (const auto found = replacements.find(request.path); found != replacements.end())
                replacement = found->second;
        }
        if (replacement)
            return (*replacement)(request);
        if (request.method == "POST" && request.path == "/settings")
            return GetSettings(request);
        if (request.method == "POST" && request.path.starts_with("/store/"))
            return SellInStore(request);
        constexpr std::string_view Network = "/network/";
        if (request.method == "GET" && request.path.starts_with(Network))
            return AskNetwork(request, request.path.substr(Network.size()));
        constexpr std::string_view Desk = "/desk/";
        if (request.path.starts_with(Desk))
            return AnswerAtDesk(request, request.path.substr(Desk.size()));
        constexpr std::string_view Content = "/content/";
        if (request.method == "GET" && request.path.starts_with(Content))
            return GetContent(request.path.substr(Content.size()));
        return NotFound();
    }

    Answer GetSettings(const Request& request) const {
        const Fields form = request.Form();
        if (form.empty() || form.front().first != "action")
            return {.status = 400, .body = "The first field has to be the action.", .type = "text/plain"};
        if (form.front().second != "2")
            return ReadFile(options.settingsFolder / "general.json", "application/json").value_or(NotFound());
        std::optional<Answer> answer = ReadFile(options.game.world / "payments.json", "application/json");
        if (!answer)
            return NotFound();
        // The game buys here, too.
        Json settings = Json::Parse(answer->body);
        Json payments = settings["Payments"];
        payments.Set("BillingVerification", "http://127.0.0.1:" + std::to_string(Port()) + "/store");
        answer->body = settings.Set("Payments", std::move(payments)).Write();
        return *answer;
    }

    Answer SellInStore(const Request& request) {
        try {
            const Json body = Json::Parse(request.body);
            if (request.path == "/store/prices")
                return {.body = StorePrices(game, body).Write(), .type = "application/json"};
            if (request.path == "/store/buy")
                return {.body = BuyInStore(game, body), .type = "text/plain"};
        } catch (const std::exception& exception) { // nothing was booked
            return {.status = 400, .body = exception.what(), .type = "text/plain"};
        }
        return NotFound();
    }

    Answer AskNetwork(const Request& request, const std::string& path) {
        const std::optional<Json> answer =
            AnswerOfNetwork(game, path, "http://127.0.0.1:" + std::to_string(Port()) + "/content/", request.Header("Authorization"));
        return answer ? Answer{.body = answer->Write(), .type = "application/json"} : NotFound();
    }

    Answer AnswerAtDesk(const Request& request, const std::string& path) {
        if (request.Header("Authorization") != "Basic " + ToBase64(options.deskKey + ":X"))
            return {.status = 401, .body = "{}", .type = "application/json"};
        const DeskAnswer answer = AskDesk(game, request.method, path, request.query, request.body);
        return {.status = answer.status, .body = answer.body.Write(), .type = "application/json"};
    }

    Answer GetContent(const fs::path& path) const {
        if (!LeadsOut(path))
            for (const fs::path& folder : options.contentFolders)
                if (const std::optional<Answer> answer = ReadFile(folder / path, "application/octet-stream"))
                    return *answer;
        return NotFound();
    }

    const Options options;
    asio::io_context context;
    tcp::acceptor acceptor;
    GameServer game;
    GameChannel channel;
    std::thread thread;

    mutable std::mutex mutex;
    std::map<std::string, std::shared_ptr<Handler>> replacements;
    std::vector<Request> requests;
};

fs::path LocalServer::BuiltContent() {
    return fs::read_symlink("/proc/self/exe").parent_path() / "content";
}

LocalServer::Fields LocalServer::Request::Form() const {
    Fields fields;
    for (std::string_view rest = body; !rest.empty();) {
        const std::string_view field = rest.substr(0, rest.find('&'));
        rest.remove_prefix(std::min(field.size() + 1, rest.size()));
        const std::size_t equals = std::min(field.find('='), field.size());
        fields.emplace_back(Decode(field.substr(0, equals), true),
                            Decode(field.substr(std::min(equals + 1, field.size())), true));
    }
    return fields;
}

std::string LocalServer::Request::Header(std::string_view name) const {
    for (const auto& [key, value] : headers)
        if (EqualsIgnoreCase(key, name))
            return value;
    return {};
}

LocalServer::LocalServer(Options options) : implementation(std::make_unique<Implementation>(std::move(options))) {}
LocalServer::~LocalServer() = default;

int LocalServer::Port() const { return implementation->Port(); }
std::string LocalServer::Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(Port()) + path;
}
void LocalServer::Replace(const std::string& path, Handler handler) {
    implementation->Replace(path, std::move(handler));
}
std::vector<LocalServer::Request> LocalServer::Requests() const { return implementation->Requests(); }
void LocalServer::WithGame(const std::function<void(GameServer&)>& action) { implementation->WithGame(action); }
