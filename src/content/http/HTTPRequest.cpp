#include "content/http/HTTPRequest.h"

#include "platform/base/Encoding.h"

DESCRIBE(HTTPRequest) {
    type.Base<GenericBehaviourSingletonBase>();
}

void HTTPRequest::SendRequest(const std::string& url, const KeyDataPairs& pairs, RequestType type, Handler callback) {
    if (type == RequestType::Post)
        StartRoutine(SendPostRequest(url, pairs, std::move(callback)));
    else
        StartRoutine(SendGetRequest(url, pairs, std::move(callback)));
}

void HTTPRequest::SendGetRequestWithHeaders(const std::string& url, const WebHeaders& headers,
                                            const KeyDataPairs& pairs, Handler callback) {
    StartRoutine(SendGetRequest(url, pairs, std::move(callback), headers));
}

void HTTPRequest::SendPostJsonRequestWithHeaders(const std::string& url, const WebHeaders& headers, const Json& data,
                                                 Handler callback) {
    StartRoutine(SendPostJsonRequestWithHeadersImpl(url, headers, data, std::move(callback)));
}

static Routine Finish(Ptr<WebRequest> request, HTTPRequest::Handler callback) {
    co_yield request;
    if (callback)
        callback(*request);
}

// The services know addresses that end in "?" or "&".
Routine HTTPRequest::SendGetRequest(std::string url, KeyDataPairs pairs, Handler callback, WebHeaders headers) {
    url += '?';
    for (std::size_t i = 0; i < pairs.size(); i += 2) {
        url += EncodeUrl(pairs[i]) + '=';
        if (i + 1 < pairs.size())
            url += EncodeUrl(pairs[i + 1]) + '&';
    }
    co_yield Finish(WebRequest::Get(url, headers), callback);
}

Routine HTTPRequest::SendPostRequest(std::string url, KeyDataPairs pairs, Handler callback) {
    WebHeaders fields;
    for (std::size_t i = 0; i < pairs.size(); i += 2)
        fields.emplace_back(pairs[i], i + 1 < pairs.size() ? pairs[i + 1] : "");
    co_yield Finish(WebRequest::PostForm(url, fields), callback);
}

Routine HTTPRequest::SendPostJsonRequestWithHeadersImpl(std::string url, WebHeaders headers, Json data, Handler callback) {
    co_yield Finish(WebRequest::Post(url, data.Write(), headers), callback);
}
