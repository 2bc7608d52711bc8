#include "ui/bridge/NJSBridge.h"

class NJSBridge::DummyNJSApiImpl final : public NJSApi {
public:
    std::string ClientVarsJson() const override { return {}; }
    const ClientVarsSchema& ClientVars() const override { return clientVars; }
    void InitializeClientVars() override {}
    void SafeExternalCall(const std::string&, const std::vector<FormatArgument>&) override {}
    void ReceiveClanPackages(const std::string&) override {}
    bool HasAvailableVideoAdOffers() const override { return false; }
    void AddVideoWatchedCallback(VideoWatchedCallback) override {}
    void RemoveVideoWatchedCallback(const VideoWatchedCallback&) override {}

private:
    ClientVarsSchema clientVars;
};

NJSBridge::NJSApi& NJSBridge::Instance() {
    static NJSApi& instance = *new DummyNJSApiImpl;
    return instance;
}
