#include "settings/deployment/Deployment.h"

#include "platform/base/Json.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "records/LocalServices.h"

#include <fstream>

namespace {

std::optional<Deployment>& InUse() {
    static auto& deployment = *new std::optional<Deployment>;
    return deployment;
}

Deployment Load() {
    const std::filesystem::path path = Folders::Get().packagedContent / "deployment.json";
    std::ifstream file(path);
    try {
        auto deployment = ReadJson<Deployment>(std::string{std::istreambuf_iterator<char>(file), {}});
        if (deployment.localPort > 0)
            std::ifstream(LocalServicesFolder() / "port") >> deployment.localPort; // where they listen in fact
        return deployment;
    } catch (const FormatException& exception) {
        EngineLog::Error(path.string() + " isn't used. " + exception.Message());
        return {};
    }
}

} // namespace

const Deployment& Deployment::Get() {
    if (!InUse())
        Set(Load());
    return *InUse();
}

void Deployment::Set(Deployment deployment) {
    if (deployment.localPort > 0) {
        const std::string host = "127.0.0.1:" + std::to_string(deployment.localPort);
        deployment.settingsUrl = "http://" + host + "/settings";
        deployment.cdnAddress = "http://" + host + "/content/";
        deployment.supportDeskUrl = "http://" + host + "/desk/";
        deployment.serverAddress = "wss://" + host + "/socket.io/";
        deployment.serverCertificates = (LocalServicesFolder() / "certificate.pem").string();
    }
    InUse() = std::move(deployment);
}
