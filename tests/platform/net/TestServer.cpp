/*
 * Runs a small HTTP or HTTPS server on the loopback address for tests. The constructor opens the
 * listening socket and starts a thread that accepts connections; each connection gets its own
 * thread, which reads one request, passes it to the given answer function and closes. The
 * destructor relies on its order: accepting ends first, then the connection threads, and the TLS
 * context goes last because those threads use it.
 */
#include "TestServer.h"

#include <netinet/in.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>

namespace {

// Signed by itself, as nobody but its owner trusts it.
SSL_CTX* MakeSecurity() {
    EVP_PKEY* const key = EVP_RSA_gen(2048);
    X509* const certificate = X509_new();
    X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* const name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX* const context = SSL_CTX_new(TLS_server_method());
    SSL_CTX_use_certificate(context, certificate);
    SSL_CTX_use_PrivateKey(context, key);
    X509_free(certificate);
    EVP_PKEY_free(key);
    return context;
}

bool IsWhole(const std::string& request) {
    // The blank line after the headers takes 4 bytes and "Content-Length: " takes 16. With the
    // blank line at 50 and a length of 10, the request is whole from 64 bytes on. Without that
    // header, the end of the headers is enough.
    const std::size_t end = request.find("\r\n\r\n");
    if (end == request.npos)
        return false;
    const std::size_t length = request.find("Content-Length: ");
    return length == request.npos || request.size() >= end + 4 + std::stoul(request.substr(length + 16));
}

} // namespace

std::string Ok(const std::string& body, const std::string& headers) {
    return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers + "\r\n" + body;
}

TestServer::TestServer(Answer answer, bool isSecure) : answer(std::move(answer)) {
    // Writing to a connection the client has closed would otherwise end the process; ignored, it
    // comes back as a failed write, which ends the sending.
    std::signal(SIGPIPE, SIG_IGN);
    if (isSecure)
        security = MakeSecurity();
    listener = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    // The port is left at zero, so the system picks a free one, and getsockname reads it back for
    // Url.
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    listen(listener, 16);
    acceptor = std::jthread([this] {
        for (int connection; (connection = accept(listener, nullptr, nullptr)) >= 0;)
            connections.emplace_back([this, connection] { Serve(connection); });
    });
}

TestServer::~TestServer() {
    // Wakes the waiting accept, which then fails and ends the loop. The acceptor must be joined
    // before connections is cleared, as it adds to that vector.
    shutdown(listener, SHUT_RDWR);
    close(listener);
    acceptor.join();
    // Destroying a jthread joins it, so an answer function that never returns keeps the destructor
    // waiting here.
    connections.clear();
    SSL_CTX_free(security);
}

std::string TestServer::Url(const std::string& path) const {
    return (security ? "https://localhost:" : "http://localhost:") + std::to_string(port) + path;
}

void TestServer::Serve(int connection) {
    SSL* const ssl = security ? SSL_new(security) : nullptr;
    if (ssl) {
        SSL_set_fd(ssl, connection);
        SSL_accept(ssl);
    }
    std::string request;
    char buffer[65536];
    while (!IsWhole(request)) {
        const auto count = ssl ? SSL_read(ssl, buffer, sizeof(buffer)) : int(read(connection, buffer, sizeof(buffer)));
        // The client closed or failed before the request was whole, so no answer is sent.
        if (count <= 0)
            break;
        request.append(buffer, std::size_t(count));
    }
    if (IsWhole(request))
        answer(request, [&](const std::string& text) {
            for (std::size_t sent = 0; sent < text.size();) {
                const auto count = ssl ? SSL_write(ssl, text.data() + sent, int(text.size() - sent))
                                       : int(write(connection, text.data() + sent, text.size() - sent));
                if (count <= 0)
                    return;
                sent += std::size_t(count);
            }
        });
    SSL_free(ssl);
    close(connection);
}
