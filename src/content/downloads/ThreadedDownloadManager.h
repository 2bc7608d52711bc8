#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"

#include <atomic>
#include <deque>
#include <filesystem>
#include <list>
#include <mutex>
#include <thread>

class WebStream;

enum class DownloadHandlerType {
    Default = 0,
    Deflate = 1, // gzip data, unpacked on the way
};
enum class DownloadStatus { NotStarted = 0, Working = 1, Success = 2, Failed = 3 };
// How much a download leaves to the game.
enum class ThreadPriority { High = 0, Mid = 1, Low = 2, Default = Mid };

// One large file on its way to the disk. Nothing is there until all of it is.
class ThreadedDownloadHandler {
public:
    // On the main thread. Gets how many bytes came over the network.
    using Callback = ::Callback<void(const std::filesystem::path& filePath, DownloadStatus status, std::int64_t bytes)>;

    static constexpr const char* TempExtension = ".tmp";
    static constexpr int MaxNumberOfRetries = 3;
    static constexpr int DefaultBufferSize = 65536;
    // Whatever a packed file says.
    static constexpr std::int64_t LargestFile = std::int64_t(1) << 30;

    ThreadedDownloadHandler(std::string url, std::filesystem::path filePath, Callback callback, DownloadHandlerType type,
                            int bufferSize, ThreadPriority priority, bool enableCRCCheck, int crc);

    DownloadHandlerType HandlerType() const { return handlerType; }
    std::int64_t ContentLength() const { return contentLength; }
    std::int64_t TotalRead() const { return totalRead; }
    float Progress() const;
    ::DownloadStatus DownloadStatus() const { return status; }
    ThreadPriority Priority() const { return priority; }
    void SetPriority(ThreadPriority value) { priority = value; }
    std::string ToString() const { return url + " at path " + filePath.string(); }

    // On a thread of its own, to the end.
    void Run();
    // From any thread; it then fails soon.
    void Stop();

    // Milliseconds of sleep for each byte.
    static double GetSleepingRate(ThreadPriority priority);

private:
    void Download();
    void DownloadAndSaveFile();
    void ReportWrongChecksum() const;
    std::filesystem::path TempPath() const { return filePath.string() + TempExtension; }

    const std::string url;
    const std::filesystem::path filePath;
    const Callback callback;
    const DownloadHandlerType handlerType;
    const int bufferSize;
    const bool crcCheckEnabled;
    const int originalCRC;
    int crcResult = 0;
    std::atomic<std::int64_t> contentLength = 0;
    std::atomic<std::int64_t> totalRead = 0;
    std::atomic<::DownloadStatus> status = ::DownloadStatus::NotStarted;
    std::atomic<ThreadPriority> priority;
    std::atomic<bool> interrupt = false;
    std::mutex streamMutex;
    WebStream* stream = nullptr; // while it is read
};

// Downloads bundles and raw files beside the game, a few at a time. Main thread only.
class ThreadedDownloadManager final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<ThreadedDownloadManager> {
public:
    int MaxParallelInflateDownloads = 1;
    int MaxParallelOtherDownloads = 2;

    // "{0}" in the address stands for the version. Older versions on the disk go afterwards.
    void Download(const std::string& urlPattern, int version, int oldestVersion, ThreadedDownloadHandler::Callback callback,
                  DownloadHandlerType handlerType, int bufferSize, bool enableCRCCheck, int crc);
    // Into the cache. Calls back at once when the file is there.
    void Download(const std::string& url, ThreadedDownloadHandler::Callback callback, int version,
                  DownloadHandlerType handlerType, int bufferSize, bool enableCRCCheck, int crc);
    void AddRequest(std::shared_ptr<ThreadedDownloadHandler> handler);

    ThreadPriority GlobalThreadPriority() const { return globalThreadPriority; }
    // Also for those that run.
    void SetPriorityOnAllDownloads(ThreadPriority priority);

protected:
    void HandleUpdate() override;
    void HandleDestroy() override;

private:
    struct Running {
        std::shared_ptr<ThreadedDownloadHandler> handler;
        std::jthread thread;
    };
    struct Queue {
        std::deque<std::shared_ptr<ThreadedDownloadHandler>> waiting;
        std::list<Running> inProgress;
    };

    static void Continue(Queue& queue, int mostAtOnce);

    Queue inflate;
    Queue other;
    ThreadPriority globalThreadPriority = ThreadPriority::Mid;

    REFLECTED(ThreadedDownloadManager);
};
