#pragma once

#include "platform/base/CallbackList.h"
#include "platform/net/WebTransfer.h"
#include "platform/scene/Routine.h"

// A request to a web server. It is under way from the moment it is made, while the game goes on, and everything about its
// answer changes in the input stage of a frame only. Routines can wait for it:
//
//     const Ptr<WebRequest> request = WebRequest::Get(address);
//     co_yield request;
//     if (request->Error().empty())
//         Read(request->Text());
//
// Main thread only.
class WebRequest final : public WaitInstruction {
public:
    // The largest answers that are taken: to requests for texts, and for what belongs into files.
    static constexpr std::size_t MostOfText = 8 << 20;
    static constexpr std::size_t MostOfFile = 256 << 20;

    static Ptr<WebRequest> Get(const std::string& url, const WebHeaders& headers = {}, std::size_t mostBytes = MostOfText);
    // The fields arrive in this order.
    static Ptr<WebRequest> PostForm(const std::string& url, const WebHeaders& fields, const WebHeaders& headers = {});
    // The headers say what kind of data it is.
    static Ptr<WebRequest> Post(const std::string& url, std::string body, const WebHeaders& headers = {});

    // Use the functions above.
    explicit WebRequest(WebTransfer::Order order);

    // Nothing is called from then on, and the routines that wait for it end where they are.
    void Cancel();
    // Told once, when it is done, whatever the outcome.
    CallbackList<WebRequest&>& Finished() { return finished; }

    bool IsDone() const { return isDone; }
    float Progress() const; // 0 to 1; 0 until the end when the server doesn't tell the length

    // There was no whole answer.
    bool HasNetworkError() const { return hasNetworkError; }
    // Also when the server answered with one; empty when all is well.
    const std::string& Error() const { return error; }
    int StatusCode() const { return statusCode; } // 0 without an answer
    const std::vector<std::uint8_t>& Bytes() const;
    std::string Text() const;
    // "Status" is the answer's first line.
    const WebHeaders& Headers() const;
    // Whatever its upper and lower case; empty when missing.
    std::string Header(std::string_view name) const;

    bool KeepWaiting() override;

private:
    friend class WebRequests;

    static Ptr<WebRequest> Send(WebTransfer::Order order);
    void Finish();

    std::shared_ptr<WebTransfer> transfer;
    CallbackList<WebRequest&> finished;
    std::string error;
    int statusCode = 0;
    bool hasNetworkError = false;
    bool isDone = false;
};
