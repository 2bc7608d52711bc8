#pragma once

#include "analytics/client/AnalyticsBase.h"
#include "platform/net/WebTransfer.h"

namespace Kavrin::Analytics {

// Posts the same messages to a web server, and so can send at any time.
class HttpAnalytics : public AnalyticsBase {
public:
    void StartAnalytics(const std::string& serverAddress, int serverPort) override;
    void Reset() override;

protected:
    bool Initialized() const override { return true; }
    void SendImpl(const Event& event) override;
    void SendBatchImpl(std::vector<Event> events) override;
    void PopulateCommStackSpecificFields(Event& event) override;

    std::string eventServletAddress;
    std::string eventBatchServletAddress;

private:
    void Post(const std::string& address, const Communication::ProtoObject& message, const WebHeaders& headers) const;
};

} // namespace Kavrin::Analytics
