#pragma once

#include <openssl/ssl.h>

#include <functional>
#include <string>
#include <thread>
#include <vector>

// Answers web requests on this machine, one thread for each.
class TestServer {
public:
    // Gets the whole request, and sends the answer, in one piece or in several.
    using Answer = std::function<void(const std::string& request, const std::function<void(const std::string&)>& send)>;

    explicit TestServer(Answer answer, bool isSecure = false);
    ~TestServer();

    std::string Url(const std::string& path) const;

private:
    void Serve(int connection);

    Answer answer;
    SSL_CTX* security = nullptr;
    int listener = -1;
    int port = 0;
    std::vector<std::jthread> connections;
    std::jthread acceptor;
};

// An answer with a body.
std::string Ok(const std::string& body, const std::string& headers = {});
