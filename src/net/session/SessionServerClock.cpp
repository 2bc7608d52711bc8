/*
 * Estimates how far the server's clock is ahead of the device's by narrowing an interval with each
 * answer. A ServerConnected event leads to AskUnlessAccurate, which calls SendRequest at once or
 * through a timer; HandleAnswer then cuts the known interval with the new one, dispatches Updated
 * and calls AskUnlessAccurate again. This goes on until the desired accuracy or the limit of tries
 * is reached. The conversions between local and server time rest on serverTimeOffset, and the
 * margins on accuracy.
 */
#include "net/session/SessionServerClock.h"

#include "core/injection/InjectionMapper.h"
#include "core/time/NTime.h"
#include "net/catalogue/GetServerTimeRequest.h"
#include "net/catalogue/GetServerTimeResponse.h"
#include "net/session/HandlerCode.h"
#include "net/settings/SessionSettings.h"

using Kavrin::Util::EngineLib::NTimer;

namespace Kavrin::Communication {

// Unbounded has to become the 64-bit maximum, because accuracy starts there: only then does
// "accuracy <= requiredAccuracy" hold before the first answer.
static std::int64_t AccuracyOf(std::int32_t setting) {
    return setting == SessionSettings::Unbounded ? std::numeric_limits<std::int64_t>::max() : setting;
}

static std::int64_t LocalTimestamp() {
    return Util::BaseLib::TimeUtils::ToEpochTimestamp(Util::BaseLib::NTime::Now());
}

void SessionServerClock::Inject() {
    using Util::InjectionMapping::InjectionMapper;
    InjectionMapper::RegisterInstantiator<SessionServerClock, Session&, const SessionSettings&>(
        [](Session& session, const SessionSettings& settings) {
            return MakePtr<SessionServerClock>(session, settings);
        });
}

SessionServerClock::SessionServerClock(Session& session, const SessionSettings& settings)
    : server(&session), desiredAccuracy(AccuracyOf(settings.DesiredTimeAccuracy)),
      requiredAccuracy(AccuracyOf(settings.RequiredTimeAccuracy)), marginMultiplier(settings.TimeMarginMultiplier),
      retryDelays(settings.TimeSyncRetryDelays), maxTries(settings.TimeSyncTries) {
    session.SubscribeForSessionEvents(Bind<&SessionServerClock::SessionEventHandler>(this));
}

// Ends the chain of requests: the timer is stopped, and an answer still on its way finds server
// null in HandleAnswer. A second call finds nothing to unsubscribe from.
void SessionServerClock::Terminate() {
    if (server)
        server->UnubscribeFromSessionEvents(Bind<&SessionServerClock::SessionEventHandler>(this));
    server = nullptr;
    NTimer::TerminateAndClear(retryTimer, false);
}

void SessionServerClock::SessionEventHandler(Session::SessionEventCode eventCode, const std::optional<HostInfo>&) {
    if (eventCode == Session::SessionEventCode::ServerConnected)
        AskUnlessAccurate();
}

void SessionServerClock::AskUnlessAccurate() {
    if (DesiredAccuracyAchieved() || retryCount >= maxTries)
        return;
    // The count goes up even if SendRequest then finds no connection, and a reconnect doesn't
    // reset it.
    const auto delayIndex = std::size_t(retryCount++);
    // Without the required accuracy there is no waiting. Once it is reached, further requests only
    // refine the result and are spaced out. With an unbounded requirement this applies to the very
    // first request, too.
    if (!RequiredAccuracyAchieved() || retryDelays.empty())
        return SendRequest();
    NTimer::TerminateAndClear(retryTimer, false);
    // With delays of 2, 5, 5 and 10, the tries with index 0 to 3 wait that many seconds, and index
    // 4 and above are cut to 3, so 10 again.
    retryTimer = NTimer::Start(retryDelays[std::min(delayIndex, retryDelays.size() - 1)],
                               Bind<&SessionServerClock::SendRequest>(this));
}

void SessionServerClock::SendRequest() {
    // Without a connection the chain stops here; the next ServerConnected event takes it up again.
    if (!server || !server->IsConnected() || !server->IsServerConnected())
        return;
    // The local time is captured before the request leaves, so the measured span covers the whole
    // way there and back.
    server->Send(ServerTimeRequestHandlerCode(), CreateServerTimeRequest(),
                 Bind(this, [this, sent = LocalTimestamp()](int, const ProtoObject& response) {
                     HandleAnswer(response, sent);
                 }));
}

void SessionServerClock::HandleAnswer(const ProtoObject& response, std::int64_t requestTimestamp) {
    if (!server)
        return;
    const ServerTime serverTime = GetServerTime(response);
    // The server read its clock at some time between the request and now.
    const std::int64_t now = LocalTimestamp();
    // Sent at 1000, answered at 1200 with server time 5100: half is 100, the assumed moment of
    // reading 1100 and the offset 4000, so the true offset lies within 3900 and 4100.
    const std::int64_t half = (now - requestTimestamp) / 2;
    // Beyond all dates, but small enough to calculate with.
    constexpr std::int64_t Largest = std::int64_t(1) << 60;
    // The first accuracy / 2 is close to 2^62. An offset within 2^60 keeps the sums below from
    // overflowing.
    const std::int64_t offset = std::clamp<std::int64_t>(serverTime - ServerTime(now - half), -Largest, Largest);

    // The intersection of the old and the new interval. If 3900 to 4100 is known and an answer
    // gives 4050 with half 80, what remains is 3970 to 4100: offset 4035, accuracy 130.
    const std::int64_t lower = std::max(serverTimeOffset - accuracy / 2, offset - half);
    const std::int64_t upper = std::min(serverTimeOffset + accuracy / 2, offset + half);
    serverTimeOffset = (lower + upper) / 2;
    // Intervals that don't meet would give a negative width; it becomes 0, with the offset in the
    // middle of the gap.
    accuracy = std::max<std::int64_t>(upper - lower, 0);

    Dispatch(ServerClockEvents::Updated, EventArgs(this));
    AskUnlessAccurate();
}

// Equals the device's time until the first answer, as the offset starts at 0.
ServerTime SessionServerClock::CurrentTime() const {
    return GetServerTime(LocalTimestamp());
}

std::int64_t SessionServerClock::GetMargin(std::int64_t proposition) const {
    const float minMargin = float(accuracy) * marginMultiplier;
    constexpr float TooLarge = 0x1p63f;
    // Converting a float of 2^63 or more to int64_t is undefined, and the initial accuracy rounds
    // to just that. For smaller values the larger one wins: accuracy 200 with multiplier 1.5
    // raises a proposition of 100 to 300.
    return minMargin < TooLarge ? std::max(proposition, std::int64_t(minMargin))
                                : std::numeric_limits<std::int64_t>::max();
}

void SessionServerClock::Subscribe(EventType type, GenericEventListener handler) {
    // The qualified name is needed: a plain Subscribe would call this override again without end.
    EventDispatcher::Subscribe(type, std::move(handler));
}

void SessionServerClock::Unsubscribe(EventType type, const GenericEventListener& handler) {
    EventDispatcher::Unsubscribe(type, handler);
}

// This, the handler code and the reading of the response belong together; a subclass that changes
// one has to keep the others matching.
ProtoObject SessionServerClock::CreateServerTimeRequest() const {
    return GetServerTimeRequest();
}

int SessionServerClock::ServerTimeRequestHandlerCode() const {
    return HandlerCode::GET_SERVER_TIME;
}

ServerTime SessionServerClock::GetServerTime(const ProtoObject& response) const {
    return response.As<GetServerTimeResponse>()->serverTime;
}

} // namespace Kavrin::Communication
