/*
 * Tests web requests and web streams against a local TestServer whose answers each test writes by
 * hand. Requests move on while the fixture's host is stepped, so those tests start a request, step
 * until it is done and then look at the result. The streams block the calling thread instead, and
 * stopping them takes a second thread. Where a server holds its answer back, a flag shared with
 * the test lets it go, and that flag must be set before the server is destroyed, since its
 * destructor joins the answering threads.
 */
#include "TestServer.h"

#include "platform/app/EngineHost.h"
#include "platform/base/Exception.h"
#include "platform/net/WebRequest.h"
#include "platform/net/WebStream.h"
#include "platform/scene/SceneObject.h"

#include <gmock/gmock.h>

#include <atomic>

using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

using Send = std::function<void(const std::string&)>;

// Gives back what it was asked.
void Echo(const std::string& request, const Send& send) {
    // The body is the raw request, so a test can check the sent bytes through the answer's text.
    send(Ok(request, "X-Kind: Echo\r\n"));
}

class WebRequestTest : public testing::Test {
protected:
    void Wait(const Ptr<WebRequest>& request) {
        // A failed ASSERT leaves only this helper; the calling test goes on with its own checks.
        ASSERT_TRUE(host.StepUntil([&request] { return request->IsDone(); }, 300));
    }

    EngineHost host{{}};
};

TEST_F(WebRequestTest, SendsWhatItIsGiven) {
    const TestServer server(&Echo);
    const Ptr<WebRequest> get = WebRequest::Get(server.Url("/a?b=1&c="), {{"Authorization", "Basic eDp5"}, {"X-Empty", ""}});
    const Ptr<WebRequest> form = WebRequest::PostForm(server.Url("/f"), {{"z", "1 & 2"}, {"a", ""}, {"z", "Köln"}});
    // The explicit length keeps the zero byte, at which the string would otherwise end after "{".
    // The last byte is no valid UTF-8: Bytes must give it back unchanged, while Text shows the
    // replacement character for it.
    const std::string bytes("{\0}\xFF", 4);
    const Ptr<WebRequest> post = WebRequest::Post(server.Url("/p"), bytes, {{"Content-Type", "application/json"}});
    EXPECT_EQ(get->StatusCode(), 0);

    Wait(get);
    EXPECT_EQ(get->StatusCode(), 200);
    EXPECT_EQ(get->Error(), "");
    EXPECT_EQ(get->Progress(), 1);
    EXPECT_EQ(get->Header("x-kind"), "Echo");
    EXPECT_EQ(get->Header("Status"), "HTTP/1.1 200 OK");
    EXPECT_THAT(get->Text(), StartsWith("GET /a?b=1&c= HTTP/1.1\r\n"));
    EXPECT_THAT(get->Text(), HasSubstr("\r\nAuthorization: Basic eDp5\r\n"));
    EXPECT_THAT(get->Text(), HasSubstr("\r\nX-Empty:\r\n"));

    Wait(form);
    EXPECT_THAT(form->Text(), HasSubstr("application/x-www-form-urlencoded"));
    // Names may repeat and keep their order, and an empty value still gets its "=". A space
    // becomes %20, "&" becomes %26, and "ö" becomes its two UTF-8 bytes, C3 and B6.
    EXPECT_THAT(form->Text(), EndsWith("\r\n\r\nz=1%20%26%202&a=&z=K%C3%B6ln"));
    Wait(post);
    EXPECT_THAT(std::string(post->Bytes().begin(), post->Bytes().end()), EndsWith("\r\n\r\n" + bytes));
    EXPECT_THAT(post->Text(), HasSubstr("Content-Type: application/json\r\n"));
    EXPECT_THAT(post->Text(), EndsWith("\uFFFD"));
}

TEST_F(WebRequestTest, TellsWhatWentWrong) {
    const TestServer server([](const std::string& request, const Send& send) {
        if (request.starts_with("GET /moved"))
            send("HTTP/1.1 302 Found\r\nLocation: /found\r\nContent-Length: 0\r\n\r\n");
        else if (request.starts_with("GET /file"))
            send("HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n");
        else if (request.starts_with("GET /cut"))
            send("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nabc");
        else if (request.starts_with("GET /found"))
            send(Ok("here"));
        else
            send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone");
    });
    const TestServer untrusted(&Echo, true);
    struct Case {
        std::string url;
        int status;
        bool isNetworkError;
        std::string text;
    };
    // A 404 is an answer and no network error. "/cut" promises 100 bytes and sends 3, so the
    // status and the text that came remain beside the error. The redirect to a file is not
    // followed, which leaves its own 302 as the status, and a request that never got an answer has
    // status 0.
    const Case cases[] = {
        {server.Url("/moved"), 200, false, "here"},
        {server.Url("/missing"), 404, false, "gone"},
        {server.Url("/cut"), 200, true, "abc"},
        {server.Url("/file"), 302, true, ""},
        {untrusted.Url("/"), 0, true, ""},
        {"file:///etc/hostname", 0, true, ""},
        {"http://localhost:1/", 0, true, ""},
        {"", 0, true, ""},
    };
    for (const Case& test : cases) {
        const Ptr<WebRequest> request = WebRequest::Get(test.url);
        Wait(request);
        EXPECT_EQ(request->StatusCode(), test.status) << test.url;
        EXPECT_EQ(request->HasNetworkError(), test.isNetworkError) << test.url << ": " << request->Error();
        // Only the followed redirect ends well, and its text is "here". For the 404 the error is
        // filled although HasNetworkError is false.
        EXPECT_EQ(request->Error().empty(), test.text == "here") << test.url;
        EXPECT_EQ(request->Text(), test.text) << test.url;
    }
    // The body "gone" has 4 bytes, one more than the limit given here.
    const Ptr<WebRequest> tooLong = WebRequest::Get(server.Url("/missing"), {}, 3);
    Wait(tooLong);
    EXPECT_EQ(tooLong->Error(), "The answer is longer than 3 bytes");
    // A line break in a value would begin another header, so Get throws at once instead of giving
    // back a request that fails later.
    EXPECT_THROW(WebRequest::Get(server.Url("/"), {{"X", "1\r\nHost: other"}}), ArgumentException);
}

TEST_F(WebRequestTest, NoneIsForgottenWhicheverMomentItEndsAt) {
    std::vector<Ptr<WebRequest>> requests;
    const auto isDone = [](const Ptr<WebRequest>& request) { return request->IsDone(); };
    // In each of the 200 rounds, 30 requests to a port that refuses them end at varying moments
    // between or during the steps. The bound on the inner loop turns a request that never gets
    // done into a failure instead of an endless wait.
    for (int round = 0; round < 200; ++round) {
        requests.clear();
        for (int i = 0; i < 30; ++i)
            requests.push_back(WebRequest::Get("http://127.0.0.1:1/"));
        // Frame after frame, without a pause in between.
        for (int i = 0; i < 10'000'000 && !std::all_of(requests.begin(), requests.end(), isDone); ++i)
            host.Step();
        ASSERT_TRUE(std::all_of(requests.begin(), requests.end(), isDone)) << "round " << round;
    }
}

// Waits for a request inside a routine: Ask yields the request, is resumed when it is done and
// then copies its text. It reads the member again after the wait, so whoever replaces the request
// in the meantime changes what is read.
class Asker : public Component {
public:
    Routine Ask(std::string url) {
        request = WebRequest::Get(url);
        co_yield request;
        answer = request->Text();
    }

    Ptr<WebRequest> request;
    std::string answer;
};

TEST_F(WebRequestTest, RoutinesWaitForItAndEndWithIt) {
    std::atomic<bool> mayAnswer = false;
    const TestServer server([&mayAnswer](const std::string&, const Send& send) {
        // Holds both answers back until the test has looked at the waiting routines, so neither
        // request can end too early.
        while (!mayAnswer)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        send(Ok("yes"));
    });
    const Ref<Asker> asker = SceneObject::Create("Asker")->AddComponent<Asker>();
    const RoutineHandle patient = asker->StartRoutine(asker->Ask(server.Url("/1")));
    // StartRoutine has already run Ask up to its wait, so the request exists here. It is kept, as
    // the second Ask overwrites the member.
    Ptr<WebRequest> request = asker->request;
    int calls = 0;
    request->Finished().Add(Bind([&calls](WebRequest&) { ++calls; }));
    const RoutineHandle abandoned = asker->StartRoutine(asker->Ask(server.Url("/2")));
    // Adds 100 where the first request adds 1, so a final count of 1 proves both that the first
    // told its end once and that the cancelled one told nothing.
    asker->request->Finished().Add(Bind([&calls](WebRequest&) { calls += 100; }));
    host.Step(3);
    EXPECT_TRUE(patient.IsRunning());

    asker->request->Cancel();
    // Ask takes its text from this member when it resumes. Without putting the first request back,
    // the answer would come from the cancelled one.
    asker->request = request;
    mayAnswer = true;
    EXPECT_TRUE(host.StepUntil([&patient] { return !patient.IsRunning(); }, 300));
    EXPECT_EQ(asker->answer, "yes");
    EXPECT_FALSE(abandoned.IsRunning());
    // Gives a late end of the cancelled request time to come in before the calls are counted.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    host.Step(3);
    EXPECT_EQ(calls, 1);
}

TEST(WebStream, ReadsBitByBitAndStops) {
    // Half is 3,145,728 bytes, so a full answer is 6 MiB and takes many reads of the 64 KiB
    // buffer. "/slow" pauses after the first half, and "/cut" closes there although the full
    // length was promised.
    constexpr std::size_t Half = 3 << 20;
    std::atomic<bool> isStopped = false;
    const TestServer server([&isStopped](const std::string& request, const Send& send) {
        if (request.starts_with("GET /missing"))
            return send("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\ngone");
        send("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(2 * Half) + "\r\n\r\n" + std::string(Half, 'a'));
        while (request.starts_with("GET /slow") && !isStopped)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        if (!request.starts_with("GET /cut"))
            send(std::string(Half, 'b'));
    });
    std::uint8_t buffer[65536];
    const auto readAll = [&buffer](WebStream& stream) {
        std::size_t total = 0;
        while (const std::size_t count = stream.Read(buffer))
            total += count;
        return total;
    };

    WebStream whole(server.Url("/"));
    whole.Start();
    EXPECT_EQ(whole.Length(), std::int64_t(2 * Half));
    EXPECT_EQ(readAll(whole), 2 * Half);
    // Each read that brings data fills the buffer from its front, so the first byte left over
    // belongs to the second half.
    EXPECT_EQ(buffer[0], 'b');
    EXPECT_THROW(WebStream(server.Url("/missing")).Start(), IOException);
    WebStream cut(server.Url("/cut"));
    cut.Start();
    EXPECT_THROW(readAll(cut), IOException);

    WebStream slow(server.Url("/slow"));
    slow.Start();
    std::jthread stopper([&slow, &isStopped] {
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        slow.Stop();
        // Lets the server send on and finish; otherwise its destructor would wait for that thread
        // without end.
        isStopped = true;
    });
    EXPECT_LT(readAll(slow), 2 * Half);
}

TEST(WebStream, StopsAlsoWhileTheServerSaysNothing) {
    std::atomic<bool> isAsked = false;
    std::atomic<bool> isOver = false;
    const TestServer silent([&](const std::string&, const Send&) {
        isAsked = true;
        isAsked.notify_all();
        isOver.wait(false);
    });
    WebStream stream(silent.Url("/"));
    std::jthread stopper([&] {
        // Stop comes only after the request has reached the server, while Start still has no
        // headers to return with. A stopped Start returns without throwing, and reading then gives
        // 0 bytes.
        isAsked.wait(false);
        stream.Stop();
    });
    stream.Start();
    std::uint8_t buffer[16];
    EXPECT_EQ(stream.Read(buffer), 0u);
    // Must come before the server is destroyed, because its answering thread sleeps until this
    // changes.
    isOver = true;
    isOver.notify_all();
}

} // namespace
