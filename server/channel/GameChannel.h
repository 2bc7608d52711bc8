#pragma once

#include <memory>

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>

class GameServer;
struct Certificate;

// The way to the game server: Socket.IO (revision 4, on Engine.IO 3) over a WebSocket with TLS.
class GameChannel {
public:
    GameChannel(GameServer& server, const Certificate& certificate);
    ~GameChannel();

    // Speaks with one client, whose first bytes begin a TLS connection. `first` are those that were read already.
    boost::asio::awaitable<void> Serve(boost::asio::ip::tcp::socket socket, std::string first);

private:
    struct Implementation;
    std::unique_ptr<Implementation> implementation;
};
