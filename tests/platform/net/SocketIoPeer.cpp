#include "SocketIoPeer.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <atomic>
#include <filesystem>
#include <list>
#include <mutex>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

namespace asio = boost::asio;
using asio::ip::tcp;
using WebSocket = boost::beast::websocket::stream<boost::beast::ssl_stream<tcp::socket>>;

namespace {

// Signed by itself, for this machine's address.
void MakeCertificate(const std::string& certificatePath, const std::string& keyPath) {
    EVP_PKEY* const key = EVP_EC_gen("P-256");
    X509* const certificate = X509_new();
    X509_set_version(certificate, 2);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* const name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("peer"), -1, -1, 0);
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* const names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
    X509_add_ext(certificate, names, -1);
    X509_sign(certificate, key, EVP_sha256());
    if (FILE* const file = std::fopen(certificatePath.c_str(), "w")) {
        PEM_write_X509(file, certificate);
        std::fclose(file);
    }
    if (FILE* const file = std::fopen(keyPath.c_str(), "w")) {
        PEM_write_PrivateKey(file, key, nullptr, nullptr, 0, nullptr, nullptr);
        std::fclose(file);
    }
    X509_EXTENSION_free(names);
    X509_free(certificate);
    EVP_PKEY_free(key);
}

class LiveConnection final : public SocketIoPeer::Connection {
public:
    explicit LiveConnection(WebSocket& socket) : socket(socket) {}

    void Send(const std::string& text) override {
        socket.text(true);
        socket.write(asio::buffer(text));
    }
    void SendBinary(const std::string& bytes) override {
        socket.binary(true);
        socket.write(asio::buffer(bytes));
    }
    std::string Read() override {
        boost::beast::flat_buffer buffer;
        socket.read(buffer);
        return boost::beast::buffers_to_string(buffer.data());
    }

private:
    WebSocket& socket;
};

} // namespace

void SocketIoPeer::Connection::Greet(int pingInterval, int pingTimeOut) {
    Send(R"(0{"sid":"peer-1","upgrades":[],"pingInterval":)" + std::to_string(pingInterval) + R"(,"pingTimeout":)" +
         std::to_string(pingTimeOut) + "}");
    Send("40");
}

void SocketIoPeer::Connection::ReadUntilEnd() {
    for (;;)
        ReadPacket();
}

std::string SocketIoPeer::Connection::ReadPacket() {
    for (;;) {
        const std::string text = Read();
        if (text != "2")
            return text;
        Send("3");
    }
}

class SocketIoPeer::Implementation {
public:
    explicit Implementation(Script givenScript) : script(std::move(givenScript)) {
        char name[] = "/tmp/peerXXXXXX";
        folder = mkdtemp(name);
        MakeCertificate(folder / "certificate.pem", folder / "key.pem");
        security.use_certificate_file(folder / "certificate.pem", asio::ssl::context::pem);
        security.use_private_key_file(folder / "key.pem", asio::ssl::context::pem);
        acceptorThread = std::jthread([this] { Accept(); });
    }
    ~Implementation() {
        isEnding = true;
        shutdown(acceptor.native_handle(), SHUT_RDWR);
        acceptorThread.join();
        for (const int socket : sockets)
            shutdown(socket, SHUT_RDWR);
        threads.clear();
        for (const int socket : sockets)
            close(socket);
        std::filesystem::remove_all(folder);
    }

    void Accept() {
        while (!isEnding) {
            boost::system::error_code error;
            tcp::socket socket(context);
            acceptor.accept(socket, error);
            if (error)
                return;
            ++connections;
            sockets.push_back(dup(socket.native_handle())); // stays valid for the end
            threads.emplace_back([this, socket = std::move(socket)]() mutable { Serve(std::move(socket)); });
        }
    }

    void Serve(tcp::socket socket) {
        try {
            WebSocket stream(std::move(socket), security);
            stream.next_layer().handshake(asio::ssl::stream_base::server);
            stream.accept();
            LiveConnection connection(stream);
            script(connection);
            shutdown(stream.next_layer().next_layer().native_handle(), SHUT_RDWR);
        } catch (const boost::system::system_error&) {
            // The client has gone.
        }
    }

    const Script script;
    std::filesystem::path folder;
    asio::io_context context;
    asio::ssl::context security{asio::ssl::context::tls_server};
    tcp::acceptor acceptor{context, tcp::endpoint(asio::ip::address_v4::loopback(), 0)};
    std::atomic<bool> isEnding = false;
    std::atomic<int> connections = 0;
    std::vector<int> sockets;
    std::list<std::jthread> threads;
    std::jthread acceptorThread;
};

SocketIoPeer::SocketIoPeer(Script script) : implementation(std::make_unique<Implementation>(std::move(script))) {}
SocketIoPeer::~SocketIoPeer() = default;

std::string SocketIoPeer::Url(const std::string& host) const {
    return "wss://" + host + ":" + std::to_string(implementation->acceptor.local_endpoint().port()) + "/socket.io/";
}

std::string SocketIoPeer::Certificate() const {
    return implementation->folder / "certificate.pem";
}

int SocketIoPeer::Connections() const {
    return implementation->connections;
}
