#include "analytics/identifiers/AnalyticsIdsProvider.h"

#include "core/logger/NLog.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/base/Exception.h"
#include "platform/base/Guid.h"
#include "platform/device/Folders.h"

#include <fstream>
#include <optional>

namespace fs = std::filesystem;

namespace {

struct Ids {
    const fs::path guidPath = Folders::Get().gameData / "analytics_device_guid.txt";
    const fs::path orderPath = Folders::Get().gameData / "analytics_next_order.bytes";
    const NLogger logger{"AnalyticsIdsProvider"};
    std::string deviceGuid;
    std::optional<std::int64_t> nextOrder;
    std::fstream orderFile; // open until the game ends

    static Ids& Get() {
        static Ids& ids = *new Ids;
        return ids;
    }

    void Populate() {
        using Kavrin::Util::EngineLib::NEngineEvents;
        NEngineEvents::ApplicationQuitDelegate().Subscribe(10000, [] { Get().orderFile.close(); });
        try {
            PopulateOrder();
        } catch (...) {
            logger.CurrentFatalError("Exception while trying to initialize analytics order value");
        }
        try {
            PopulateGuid();
        } catch (...) {
            logger.CurrentFatalError("Exception while trying to initialize analytics deviceGuid value");
        }
        if (deviceGuid.empty())
            deviceGuid = NewGuid();
    }

    void PopulateOrder() {
        if (!fs::exists(orderPath)) {
            nextOrder = 1;
            CreateOrderFile();
            return;
        }
        orderFile.open(orderPath, std::ios::in | std::ios::out | std::ios::binary);
        char bytes[8];
        if (!orderFile.read(bytes, sizeof bytes))
            throw IOException(orderPath.string() + " is too short");
        std::uint64_t value = 0;
        for (int i = 7; i >= 0; --i)
            value = value << 8 | std::uint8_t(bytes[i]);
        nextOrder = std::int64_t(value);
    }

    // A device whose number is lost starts again under a new name.
    void PopulateGuid() {
        if (nextOrder && fs::exists(guidPath)) {
            std::ifstream file(guidPath, std::ios::binary);
            deviceGuid.assign(std::istreambuf_iterator<char>(file), {});
            return;
        }
        if (!nextOrder)
            nextOrder = 1;
        deviceGuid = NewGuid();
        std::ofstream file(guidPath, std::ios::binary);
        if (!(file << deviceGuid << std::flush))
            throw IOException("Can't write " + guidPath.string());
    }

    void CreateOrderFile() {
        orderFile.close();
        orderFile.clear();
        orderFile.open(orderPath, std::ios::in | std::ios::out | std::ios::binary | std::ios::trunc);
        WriteOrder();
    }

    void WriteOrder() {
        char bytes[8];
        for (int i = 0; i < 8; ++i)
            bytes[i] = char(std::uint64_t(*nextOrder) >> (8 * i));
        orderFile.seekp(0);
        if (!orderFile.write(bytes, sizeof bytes) || !orderFile.flush())
            throw IOException("Can't write " + orderPath.string());
    }

    void KeepOrder() {
        try {
            WriteOrder();
            return;
        } catch (...) {
            logger.CurrentFatalError("Exception while trying to re-write nextOrder to file, will try to create new file stream");
        }
        try {
            CreateOrderFile();
        } catch (...) {
            logger.CurrentFatalError("Exception while trying to re-write nextOrder to file completely failed");
        }
    }
};

} // namespace

std::string AnalyticsIdsProvider::GetDeviceGuid() {
    Ids& ids = Ids::Get();
    if (ids.deviceGuid.empty())
        ids.Populate();
    return ids.deviceGuid;
}

std::int64_t AnalyticsIdsProvider::GetNextOrder() {
    Ids& ids = Ids::Get();
    if (!ids.nextOrder)
        ids.Populate();
    const std::int64_t order = *ids.nextOrder;
    ids.nextOrder = order + 1;
    ids.KeepOrder();
    return order;
}
