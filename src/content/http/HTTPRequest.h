#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "platform/base/Json.h"
#include "platform/net/WebRequest.h"

// Simple calls of web services. The handler gets every request when it is done, also one that failed; it may be none.
class HTTPRequest final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<HTTPRequest> {
public:
    enum class RequestType { Get, Post };
    // A key and its value in turns. The last key may lack its value.
    using KeyDataPairs = std::vector<std::string>;
    using Handler = Callback<void(const WebRequest& request)>;

    // Posts are forms.
    void SendRequest(const std::string& url, const KeyDataPairs& pairs, RequestType type, Handler callback);
    void SendGetRequestWithHeaders(const std::string& url, const WebHeaders& headers, const KeyDataPairs& pairs,
                                   Handler callback);
    void SendPostJsonRequestWithHeaders(const std::string& url, const WebHeaders& headers, const Json& data,
                                        Handler callback);

    // The same, for a routine that waits for them.
    Routine SendGetRequest(std::string url, KeyDataPairs pairs, Handler callback, WebHeaders headers = {});
    Routine SendPostRequest(std::string url, KeyDataPairs pairs, Handler callback);
    Routine SendPostJsonRequestWithHeadersImpl(std::string url, WebHeaders headers, Json data, Handler callback);

    REFLECTED(HTTPRequest);
};
