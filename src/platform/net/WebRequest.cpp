#include "platform/net/WebRequest.h"

#include "platform/base/Encoding.h"
#include "platform/base/Text.h"
#include "platform/base/Utf8.h"
#include "platform/net/WebThread.h"
#include "platform/scene/FrameLoop.h"

// Those that are under way.
class WebRequests {
public:
    static void Add(const Ptr<WebRequest>& request) {
        FrameLoop::Add(FrameStage::Input, Bind<&WebRequests::FinishDone>());
        GetAll().push_back(request);
    }

private:
    static std::vector<Ptr<WebRequest>>& GetAll() {
        static auto& requests = *new std::vector<Ptr<WebRequest>>;
        return requests;
    }

    static void FinishDone() {
        std::vector<Ptr<WebRequest>> done;
        std::erase_if(GetAll(), [&done](const Ptr<WebRequest>& request) {
            // Asked once, since it may finish at any moment.
            const bool isFinished = request->transfer->isFinished.load(std::memory_order_acquire);
            if (isFinished)
                done.push_back(request);
            return isFinished || request->transfer->isCanceled;
        });
        for (const Ptr<WebRequest>& request : done)
            if (!request->transfer->isCanceled)
                request->Finish();
    }
};

Ptr<WebRequest> WebRequest::Get(const std::string& url, const WebHeaders& headers, std::size_t mostBytes) {
    return Send({.url = url, .headers = headers, .mostBytes = mostBytes});
}

Ptr<WebRequest> WebRequest::PostForm(const std::string& url, const WebHeaders& fields, const WebHeaders& headers) {
    std::string body;
    for (const auto& [name, value] : fields)
        body += (body.empty() ? "" : "&") + EncodeUrl(name) + "=" + EncodeUrl(value);
    return Post(url, std::move(body), headers);
}

Ptr<WebRequest> WebRequest::Post(const std::string& url, std::string body, const WebHeaders& headers) {
    return Send({.url = url, .headers = headers, .isPost = true, .body = std::move(body), .mostBytes = MostOfText});
}

Ptr<WebRequest> WebRequest::Send(WebTransfer::Order order) {
    const auto request = MakePtr<WebRequest>(std::move(order));
    WebThread::Get().Start(request->transfer);
    WebRequests::Add(request);
    return request;
}

WebRequest::WebRequest(WebTransfer::Order order) : transfer(std::make_shared<WebTransfer>(std::move(order))) {}

void WebRequest::Cancel() {
    if (isDone || transfer->isCanceled.exchange(true))
        return;
    WebThread::Get().WakeUp();
}

void WebRequest::Finish() {
    isDone = true;
    statusCode = int(transfer->statusCode);
    hasNetworkError = !transfer->error.empty();
    error = hasNetworkError ? transfer->error : statusCode >= 400 ? Header("Status") : "";
    finished.Tell(*this);
}

bool WebRequest::KeepWaiting() {
    if (transfer->isCanceled)
        throw RoutineAbandoned();
    return !isDone;
}

float WebRequest::Progress() const {
    const std::int64_t length = transfer->announced;
    return isDone ? 1 : length > 0 ? std::min(float(transfer->received) / float(length), 1.0f) : 0;
}

const std::vector<std::uint8_t>& WebRequest::Bytes() const {
    static const std::vector<std::uint8_t> none;
    return isDone ? transfer->bytes : none;
}

std::string WebRequest::Text() const {
    std::string text(Bytes().begin(), Bytes().end());
    if (text.starts_with("\xEF\xBB\xBF"))
        text.erase(0, 3);
    ReplaceInvalidUtf8(text);
    return text;
}

const WebHeaders& WebRequest::Headers() const {
    static const WebHeaders none;
    return isDone ? transfer->responseHeaders : none;
}

std::string WebRequest::Header(std::string_view name) const {
    for (const auto& [known, value] : Headers())
        if (EqualsIgnoreCase(known, name))
            return value;
    return {};
}
