#include "login/networks/KeptId.h"

#include "platform/base/Guid.h"
#include "platform/base/Log.h"
#include "platform/device/PrivateFile.h"

#include <fstream>

std::string ReadKeptId(const std::filesystem::path& path) {
    std::string id;
    std::ifstream(path) >> id;
    return id;
}

std::string KeepNewId(const std::filesystem::path& path) {
    const std::string id = NewGuid();
    try {
        std::filesystem::create_directories(path.parent_path());
        WritePrivateFile(path, id);
        return id;
    } catch (const std::exception& exception) {
        EngineLog::Error("An account can't be kept. " + std::string(exception.what()));
        return {};
    }
}
