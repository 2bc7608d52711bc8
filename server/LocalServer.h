#pragma once

#include "server/game/GameServer.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Stands in for the game's remote services, on one port of this machine:
//
//     POST /settings         the settings service: its general.json or the world's payments.json, as the form's "action" says
//     GET  /content/PATH     the content network: server/data/content/PATH, or what the build has made, content/PATH
//                            beside the program
//     GET  /network/QUERY    the social network, see server/subjects/Network.h
//     POST /store/prices   the store of the phone, see server/subjects/Store.h
//     POST /store/buy
//     /desk/...              the support desk, see server/subjects/Desk.h
//     wss  /socket.io/       the game server, see GameServer.h
//
// The files are read anew for each request. Tests run it in their own process:
//
//     LocalServer server;
//     Deployment::Set({.localPort = server.Port()});
//     server.Replace("/content/locales/v111/engine/de_DE.zip", [](auto&) { return LocalServer::Answer{.body = "broken"}; });
class LocalServer {
public:
    // The folder beside the program.
    static std::filesystem::path BuiltContent();

    struct Options {
        int port = 0; // 0 is a free one
        std::filesystem::path settingsFolder = "server/data/settings";
        std::vector<std::filesystem::path> contentFolders = {"server/data/content", BuiltContent(), "assets/Torvane/Avatars"};
        std::string deskKey; // of the support desk
        // Where games tell of their use. Nobody evaluates it here, but a game keeps all that it can't get rid of. 0: nowhere.
        int analyticsPort = 0;
        bool keepsRequests = true; // for Requests()
        GameServer::Options game; // its players are kept in memory unless it names a file
    };

    using Fields = std::vector<std::pair<std::string, std::string>>;
    struct Request {
        std::string method;
        std::string path;  // decoded
        std::string query; // as it came
        Fields headers;
        std::string body;

        std::string Header(std::string_view name) const; // empty when missing
        // The fields of a form, in their order.
        Fields Form() const;
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::string type = "application/octet-stream";
    };
    // Called on the server's thread. Without an answer the client waits until it gives up.
    using Handler = std::function<std::optional<Answer>(const Request& request)>;

    LocalServer() : LocalServer(Options{}) {}
    // Throws when the port is taken.
    explicit LocalServer(Options options);
    ~LocalServer();
    LocalServer(const LocalServer&) = delete;

    int Port() const;
    std::string Url(const std::string& path) const; // of "/settings"

    // What a path answers, in place of the above; nullptr brings that back.
    void Replace(const std::string& path, Handler handler);
    // All so far.
    std::vector<Request> Requests() const;

    // Runs on the server's thread, and returns when it has ended. What it throws comes back, too.
    void WithGame(const std::function<void(GameServer&)>& action);

private:
    class Implementation;

    std::unique_ptr<Implementation> implementation;
};
