/*
 * Checks looking up host names and the cache in front of it. A lookup answers through a callback
 * in a later frame, whereas a cached name is answered during the call. Note gathers the answers of
 * both ways in one list.
 */
#include "EngineTest.h"

#include "engine/dns/DnsResolver.h"

using testing::ElementsAre;

namespace {

using Dns = EngineTest;

struct Answer {
    // Null when the answer came from the cache, as no lookup was started for it.
    Ptr<DnsResolverThread> sender;
    DnsResolver::IpAddresses addresses;
    bool success;
};
std::vector<Answer> answers;

void Note(Ptr<DnsResolverThread> sender, const DnsResolver::IpAddresses& addresses, bool success) {
    answers.push_back({sender, addresses, success});
}

TEST_F(Dns, AnAnswerIsRememberedForAsLongAsTheSettingSays) {
    const auto lookup = DnsResolver::Resolve("127.0.0.1", Bind<&Note>());
    ASSERT_TRUE(lookup);
    EXPECT_TRUE(answers.empty());
    // The lookup does not finish after a known number of frames, so frames run until an answer is
    // there.
    ASSERT_TRUE(host.StepUntil([] { return !answers.empty(); }));
    EXPECT_EQ(answers[0].sender, lookup);
    EXPECT_THAT(answers[0].addresses, ElementsAre("127.0.0.1"));

    EXPECT_FALSE(DnsResolver::Resolve("127.0.0.1", Bind<&Note>()));
    ASSERT_EQ(answers.size(), 2u);
    EXPECT_FALSE(answers[1].sender);
    EXPECT_TRUE(answers[1].success);

    DnsResolver::SetTimeToLive([] { return 10; });
    // Entered anew so that the entry is stored with the ten seconds in force. At exactly 10 s it
    // is still valid; the next frame, at 10.1 s, finds it expired.
    DnsResolver::AddToCache("127.0.0.1", {"127.0.0.1"});
    Step(10, 1);
    EXPECT_FALSE(DnsResolver::GetFromCache("127.0.0.1").empty());
    Step();
    EXPECT_TRUE(DnsResolver::GetFromCache("127.0.0.1").empty());
}

TEST_F(Dns, AFailureIsToldAndNotRemembered) {
    const auto lookup = DnsResolver::Resolve("no host", Bind<&Note>());
    ASSERT_TRUE(host.StepUntil([] { return !answers.empty(); }));
    EXPECT_EQ(answers[0].sender, lookup);
    EXPECT_FALSE(answers[0].success);
    // Not being remembered, a failed name can be looked up again.
    EXPECT_TRUE(DnsResolver::GetFromCache("no host").empty());
    DnsResolver::AddToCache("host", {});
    EXPECT_TRUE(log.Contains("Not provided valid addresses for hostname host"));
}

} // namespace
