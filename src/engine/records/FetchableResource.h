#pragma once

#include "platform/base/Callback.h"
#include "platform/base/Reflect.h"

#include <cstdint>
#include <string>

namespace Kavrin::Util::Download {

enum class FetchStatus { NotStarted = 0, FromDeviceStorage = 1, DownloadedInFull = 2, Patched = 3, Failed = 4 };
REFLECT_ENUM(FetchStatus, NotStarted, FromDeviceStorage, DownloadedInFull, Patched, Failed);

// Something that is downloaded unless the device has it.
class IFetchableResource {
public:
    using Handler = Callback<void(IFetchableResource&)>;

    virtual ~IFetchableResource() = default;

    // One of the two is called, maybe at once.
    virtual void Fetch(Handler successCallback, Handler errorCallback) = 0;
    virtual bool IsCached() const = 0;
    virtual std::int64_t DownloadedBytes() const = 0;
    virtual std::string Name() const = 0;
    virtual FetchStatus Status() const = 0;
};

// One whose loaded form is a T: a reference that may be none.
template <class T>
class FetchableResource : public IFetchableResource {
public:
    std::string Name() const override { return {}; }
    std::int64_t DownloadedBytes() const override { return downloadedBytes; }
    void SetDownloadedBytes(std::int64_t value) { downloadedBytes = value; }
    FetchStatus Status() const override { return status; }
    void SetStatus(FetchStatus value) { status = value; }

    // None while it isn't on the device.
    T LoadResource() { return IsCached() ? LoadImpl() : T(); }

protected:
    virtual T LoadImpl() = 0;

private:
    std::int64_t downloadedBytes = 0;
    FetchStatus status = FetchStatus::NotStarted;
};

} // namespace Kavrin::Util::Download
