#include "ContentTest.h"

#include "content/addresses/Url.h"
#include "content/http/HTTPRequest.h"

#include <algorithm>

namespace {

class Requests : public ContentTest {
protected:
    // What arrives at the server once the call is done.
    template <class Call>
    LocalServer::Request Receive(Call call) {
        int calls = 0;
        call(Bind([&](const WebRequest& request) {
            ++calls;
            EXPECT_EQ(request.StatusCode(), 404);
            EXPECT_FALSE(request.Error().empty());
        }));
        EXPECT_TRUE(host.StepUntil([&] { return calls > 0; }));
        host.Step(5);
        EXPECT_EQ(calls, 1);
        return server.Requests().back();
    }

    HTTPRequest& http = HTTPRequest::Instance();
    const std::string url = server.Url("/desk");
};

TEST_F(Requests, PairsBecomeAQueryOrAForm) {
    const struct {
        HTTPRequest::KeyDataPairs pairs;
        std::string query;
        LocalServer::Fields form;
    } cases[] = {
        {{}, "", {}},
        {{"a", "1", "b"}, "a=1&b=", {{"a", "1"}, {"b", ""}}},
        {{"a", "x & y=\xC3\xA9", "b", "2"}, "a=x%20%26%20y%3D%C3%A9&b=2&", {{"a", "x & y=\xC3\xA9"}, {"b", "2"}}},
    };
    for (const auto& [pairs, query, form] : cases) {
        const auto get = Receive([&](auto callback) { http.SendRequest(url, pairs, HTTPRequest::RequestType::Get, callback); });
        EXPECT_EQ(get.method + get.path, "GET/desk");
        EXPECT_EQ(get.query, query);
        const auto post = Receive([&](auto callback) { http.SendRequest(url, pairs, HTTPRequest::RequestType::Post, callback); });
        EXPECT_EQ(post.method, "POST");
        EXPECT_EQ(post.Form(), form);
    }
    http.SendRequest(url, {}, HTTPRequest::RequestType::Get, nullptr);
    EXPECT_TRUE(host.StepUntil([&] { return server.Requests().size() == 7; }));
    host.Step(5);
    EXPECT_EQ(log.Count(LogLevel::Exception), 0);
}

TEST_F(Requests, DocumentsAndHeadersArriveAsTheyAre) {
    const WebHeaders headers = {{"Authorization", "Basic eDp5"}, {"Content-Type", "application/json"}};
    const Json data = Json::Object().Set("name", "Zo\xC3\xAB").Set("tags", Json::List({1, "b", nullptr}));
    const auto post = Receive([&](auto callback) { http.SendPostJsonRequestWithHeaders(url, headers, data, callback); });
    EXPECT_EQ(post.body, "{\"name\":\"Zo\xC3\xAB\",\"tags\":[1,\"b\",null]}");
    const auto get = Receive([&](auto callback) { http.SendGetRequestWithHeaders(url, headers, {"a"}, callback); });
    for (const auto& header : headers) {
        EXPECT_EQ(std::ranges::count(post.headers, header), 1) << header.first;
        EXPECT_EQ(std::ranges::count(get.headers, header), 1) << header.first;
    }
}

TEST(Urls, AreComparedByTheirText) {
    const Ptr<Url> a = Url::Create("http://h.example/a.png");
    EXPECT_TRUE(*a == *Url::Create("http://h.example/a.png"));
    EXPECT_TRUE(UrlExtensions::EqualsOrBothNull(a, Url::Create("http://h.example/a.png")));
    EXPECT_TRUE(UrlExtensions::EqualsOrBothNull(nullptr, Url::Create("")));
    EXPECT_FALSE(UrlExtensions::EqualsOrBothNull(a, nullptr));
    EXPECT_TRUE(UrlExtensions::IsNullOrWhiteSpace(Url::Create(" ")));
    EXPECT_FALSE(UrlExtensions::IsNullOrWhiteSpace(a));
    EXPECT_EQ(UrlExtensions::GetUrl(nullptr), "");
}

} // namespace
