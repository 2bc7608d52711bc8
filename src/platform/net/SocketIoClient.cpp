/*
 * Brings what arrives on Socket.IO connections to handlers on the main thread. The transport's
 * callback puts arrivals into a locked queue and wakes the frame loop; DeliverAll, added to the
 * input stage, takes them out and calls the handler for the event name or the answer number. The
 * state lives in a shared Connection that the global list holds weakly, so a client may be
 * destroyed while its own handler runs.
 */
#include "platform/net/SocketIoClient.h"

#include "platform/base/Log.h"
#include "platform/net/SocketIoTransport.h"
#include "platform/scene/FrameLoop.h"

#include <algorithm>
#include <deque>
#include <mutex>
#include <unordered_map>

// Everything is of the main thread, but for the arrivals.
struct SocketIoClient::Connection {
    // Each Open makes a new queue. What a former transport still delivers lands in the old one,
    // which is no longer read.
    struct Arrivals {
        std::mutex mutex;
        std::deque<SocketIoArrival> waiting;
    };

    std::string address;
    Options options;
    ConnectionState state = ConnectionState::Closed;
    std::string id;
    std::unordered_map<std::string, Handler> handlers;
    // By the number sent along with the packet; an entry serves one answer.
    std::unordered_map<std::int64_t, Handler> answerHandlers;
    // Goes on counting when the connection is reopened, so an old number isn't given out again.
    std::int64_t nextNumber = 0;
    std::shared_ptr<SocketIoTransport> transport;
    std::shared_ptr<Arrivals> arrivals;

    static std::vector<std::weak_ptr<Connection>>& All() {
        // Never freed, so it remains usable while other statics are being destroyed.
        static auto& all = *new std::vector<std::weak_ptr<Connection>>;
        return all;
    }

    // Handlers may close this or any other connection, or open new ones: those get their turn in the next frame.
    static void DeliverAll() {
        std::erase_if(All(), [](const std::weak_ptr<Connection>& one) { return one.expired(); });
        // Walks a copy, as a handler that opens a connection can grow the list. The locked pointer
        // keeps the connection alive through its turn.
        for (const std::weak_ptr<Connection>& one : std::vector(All()))
            if (const std::shared_ptr<Connection> connection = one.lock())
                connection->Deliver();
    }

    void Deliver() {
        const std::shared_ptr<Arrivals> current = arrivals;
        // Closing or reopening in a handler replaces the queue, which ends the loop; the local
        // pointer keeps the old one alive until then.
        while (current && current == arrivals) {
            SocketIoArrival arrival;
            {
                // Held only while taking one arrival. Handlers run without it, so the transport
                // can go on queueing and HasOpenRequest can lock the same mutex.
                const std::lock_guard lock(current->mutex);
                if (current->waiting.empty())
                    return;
                arrival = std::move(current->waiting.front());
                current->waiting.pop_front();
            }
            // A handler that throws is logged and doesn't keep later arrivals from their turn.
            try {
                Deliver(std::move(arrival));
            } catch (...) {
                EngineLog::CurrentException();
            }
        }
    }

    void Deliver(SocketIoArrival arrival) {
        // Comes first, so that the handler already sees the new state and id, and because the
        // arguments are moved away next.
        if (arrival.kind == SocketIoArrival::Kind::Told)
            Note(arrival);
        const SocketIoPacket packet{std::move(arrival.payload), std::move(arrival.arguments)};
        // A copy, since the handler may replace or remove its own entry with On or Off while it
        // runs.
        Handler handler;
        if (arrival.kind == SocketIoArrival::Kind::Answer) {
            // Taken out before the call, so an answer handler runs at most once.
            if (const auto found = answerHandlers.extract(arrival.answerTo))
                handler = found.mapped();
        } else if (const auto found = handlers.find(arrival.name); found != handlers.end()) {
            handler = found->second;
        }
        if (handler)
            handler(packet);
    }

    // With two answer handlers and one answer queued, 1 < 2 means that a request is open; with
    // both queued none is. A queued Told arrival makes it false as well.
    bool HasOpenRequest() const {
        if (answerHandlers.empty() || !arrivals)
            return false;
        const std::lock_guard lock(arrivals->mutex);
        const auto hasEnded = [](const SocketIoArrival& one) { return one.kind == SocketIoArrival::Kind::Told; };
        const auto isAwaited = [this](const SocketIoArrival& one) {
            return one.kind == SocketIoArrival::Kind::Answer && answerHandlers.contains(one.answerTo);
        };
        const std::deque<SocketIoArrival>& waiting = arrivals->waiting;
        return std::none_of(waiting.begin(), waiting.end(), hasEnded) &&
               std::size_t(std::count_if(waiting.begin(), waiting.end(), isAwaited)) < answerHandlers.size();
    }

    // "connect" opens and brings the id as its first argument, "error" changes nothing, and any
    // other name closes.
    void Note(const SocketIoArrival& arrival) {
        if (arrival.name == "connect") {
            state = ConnectionState::Open;
            id = arrival.arguments.empty() ? "" : arrival.arguments.front().Text();
        } else if (arrival.name != "error") {
            state = ConnectionState::Closed;
        }
    }

    // Event handlers stay for the next Open, but answer handlers go, as their answers can't be
    // delivered any more. The transport is detached before it is closed, so a nested call finds
    // none.
    void Close() {
        state = ConnectionState::Closed;
        arrivals = nullptr;
        answerHandlers.clear();
        if (const auto former = std::exchange(transport, nullptr))
            former->Close();
    }
};

SocketIoClient::SocketIoClient(std::string address, Options options) : connection(std::make_shared<Connection>()) {
    connection->address = std::move(address);
    connection->options = std::move(options);
}

SocketIoClient::~SocketIoClient() {
    // The connection can outlive the client during a delivery; without handlers it has nothing
    // left to call.
    Off();
    Close();
}

void SocketIoClient::Open() {
    Close();
    connection->state = ConnectionState::Opening;
    connection->id.clear();
    connection->arrivals = std::make_shared<Connection::Arrivals>();
    auto& all = Connection::All();
    // Reopening must not list the connection twice, or it would get two turns in a frame.
    if (std::none_of(all.begin(), all.end(), [this](const auto& one) { return one.lock() == connection; }))
        all.push_back(connection);
    FrameLoop::Add(FrameStage::Input, Bind<&Connection::DeliverAll>());
    // The callback holds the queue alone, not the connection, so a late arrival neither touches
    // main-thread state nor keeps the connection alive.
    connection->transport = SocketIoTransport::Open(
        connection->address, connection->options.timeOut, connection->options.trustedCertificates,
        [arrivals = connection->arrivals](SocketIoArrival arrival) {
            {
                const std::lock_guard lock(arrivals->mutex);
                arrivals->waiting.push_back(std::move(arrival));
            }
            FrameLoop::WakeUp();
        });
}

void SocketIoClient::Close() {
    connection->Close();
}

SocketIoClient::ConnectionState SocketIoClient::State() const {
    return connection->state;
}

std::string SocketIoClient::Id() const {
    return connection->id;
}

void SocketIoClient::On(const std::string& eventName, Handler handler) {
    // One handler for each name: a later one replaces the former.
    connection->handlers[eventName] = std::move(handler);
}

void SocketIoClient::Off() {
    connection->handlers.clear();
    // Answers to requests already sent are then ignored, though the connection stays open.
    connection->answerHandlers.clear();
}

void SocketIoClient::Emit(const std::string& payload, Handler answered) {
    // Before Open and after Close the packet is dropped, and its answer handler is never called.
    if (!connection->transport)
        return;
    // "42" marks an event message in the Socket.IO protocol. With number 7 and payload ["move",1]
    // the packet is 427["move",1]; without an answer handler the number is left out.
    std::string packet = "42";
    if (answered) {
        packet += std::to_string(connection->nextNumber);
        connection->answerHandlers[connection->nextNumber++] = std::move(answered);
    }
    connection->transport->Send(packet + payload);
}

// Asks all living connections, not just one client's.
bool SocketIoClient::AwaitsAnswer() {
    const auto& all = Connection::All();
    return std::any_of(all.begin(), all.end(), [](const std::weak_ptr<Connection>& one) {
        const std::shared_ptr<Connection> connection = one.lock();
        return connection && connection->HasOpenRequest();
    });
}
