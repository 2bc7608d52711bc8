#include "content/downloads/ThreadedDownloadManager.h"

#include "analytics/tracking/AnalyticsUtilTracker.h"
#include "content/cache/NCache.h"
#include "content/downloads/DownloadManager.h"
#include "core/logger/NLog.h"
#include "engine/frame/MainThreadInvoker.h"
#include "platform/assets/Gzip.h"
#include "platform/base/Exception.h"
#include "platform/base/Format.h"
#include "platform/net/WebStream.h"

#include <cmath>
#include <fstream>

using Kavrin::Util::EngineLib::MainThreadInvoker;

DESCRIBE(ThreadedDownloadManager) {
    type.Base<GenericBehaviourSingletonBase>();
}

ThreadedDownloadHandler::ThreadedDownloadHandler(std::string url, std::filesystem::path filePath, Callback callback,
                                                 DownloadHandlerType type, int bufferSize, ThreadPriority priority,
                                                 bool enableCRCCheck, int crc)
    : url(std::move(url)), filePath(std::move(filePath)), callback(std::move(callback)), handlerType(type),
      bufferSize(bufferSize), crcCheckEnabled(enableCRCCheck && crc != 0), originalCRC(crc), priority(priority) {}

float ThreadedDownloadHandler::Progress() const {
    return contentLength > 0 ? float(totalRead) / float(contentLength) : 0;
}

double ThreadedDownloadHandler::GetSleepingRate(ThreadPriority priority) {
    switch (priority) {
    case ThreadPriority::Mid: return 1.0 / 4096;
    case ThreadPriority::Low: return 1.0 / 2048;
    default: return 0;
    }
}

void ThreadedDownloadHandler::Run() {
    status = ::DownloadStatus::Working;
    auto result = ::DownloadStatus::Success;
    try {
        Download();
        const std::string length = std::to_string(std::filesystem::file_size(TempPath()));
        std::filesystem::rename(TempPath(), filePath);
        NLog::Logger().Info("Finished download " + ToString() + " file length " + length);
    } catch (const std::exception& exception) {
        result = ::DownloadStatus::Failed;
        if (interrupt)
            NLog::Logger().Info("Interrupted download " + ToString());
        else
            NLog::Logger().Error(std::string(exception.what()) + "\nfor " + ToString());
        std::error_code ignored;
        std::filesystem::remove(TempPath(), ignored);
    }
    if (callback)
        MainThreadInvoker::Invoke([callback = callback, path = filePath, result, bytes = totalRead.load()] {
            callback(path, result, bytes);
        });
    status = result;
}

void ThreadedDownloadHandler::Download() {
    for (int attempt = 1;; ++attempt) {
        DownloadAndSaveFile();
        if (crcResult == originalCRC)
            return;
        ReportWrongChecksum();
        if (!crcCheckEnabled)
            return;
        if (attempt == MaxNumberOfRetries)
            throw FormatException("The file has the wrong checksum");
    }
}

void ThreadedDownloadHandler::ReportWrongChecksum() const {
    MainThreadInvoker::Invoke([url = url] { AnalyticsUtilTracker::AssetBundleDownloadCRCFailed(url); });
}

void ThreadedDownloadHandler::Stop() {
    interrupt = true;
    const std::lock_guard lock(streamMutex);
    if (stream)
        stream->Stop();
}

void ThreadedDownloadHandler::DownloadAndSaveFile() {
    WebStream web(url);
    struct Registration {
        ThreadedDownloadHandler& handler;
        Registration(ThreadedDownloadHandler& handler, WebStream& web) : handler(handler) {
            const std::lock_guard lock(handler.streamMutex);
            handler.stream = &web;
        }
        ~Registration() {
            const std::lock_guard lock(handler.streamMutex);
            handler.stream = nullptr;
        }
    } registration(*this, web);
    if (!interrupt) // else it was stopped before anybody could reach the stream
        web.Start();

    std::filesystem::create_directories(filePath.parent_path());
    std::ofstream file(TempPath(), std::ios::binary | std::ios::trunc);
    contentLength = web.Length();
    totalRead = 0;
    std::optional<GzipReader> unpacked;
    if (handlerType == DownloadHandlerType::Deflate)
        unpacked.emplace([&web](std::span<std::uint8_t> target) { return web.Read(target); });

    std::vector<std::uint8_t> buffer(std::size_t(std::max(bufferSize, 1)));
    Crc32 crc;
    std::int64_t written = 0;
    while (!interrupt) {
        const std::size_t count = unpacked ? unpacked->Read(buffer) : web.Read(buffer);
        if (count == 0)
            break;
        written += std::int64_t(count);
        if (written > LargestFile)
            throw IOException("The file is too large");
        if (!file.write(reinterpret_cast<const char*>(buffer.data()), std::streamsize(count)))
            throw IOException("Can't write " + TempPath().string());
        crc.Add(std::span(buffer).first(count));
        totalRead = unpacked ? unpacked->Consumed() : totalRead + std::int64_t(count);
        const double pause = std::nearbyint(double(count) * GetSleepingRate(priority));
        std::this_thread::sleep_for(std::chrono::milliseconds(std::int64_t(pause)));
    }
    if (interrupt)
        throw IOException("The download was stopped");
    file.close();
    if (!file)
        throw IOException("Can't write " + TempPath().string());
    crcResult = crc.Value();
}

void ThreadedDownloadManager::Download(const std::string& urlPattern, int version, int,
                                       ThreadedDownloadHandler::Callback callback, DownloadHandlerType handlerType,
                                       int bufferSize, bool enableCRCCheck, int crc) {
    Download(FormatInvariant(urlPattern, version),
             Bind([=](const std::filesystem::path& path, DownloadStatus status, std::int64_t bytes) {
                 if (status == DownloadStatus::Success)
                     DownloadManager::DeleteOldVersions(urlPattern, version);
                 callback(path, status, bytes);
             }),
             version, handlerType, bufferSize, enableCRCCheck, crc);
}

void ThreadedDownloadManager::Download(const std::string& url, ThreadedDownloadHandler::Callback callback, int version,
                                       DownloadHandlerType handlerType, int bufferSize, bool enableCRCCheck, int crc) {
    const std::optional<std::filesystem::path> path = NCache::UrlToAbsoluteCachePath(url, version);
    if (!path)
        throw ArgumentException("This is no web address: " + url);
    if (NCache::IsCachedURL(url, version))
        return callback(*path, DownloadStatus::Success, 0);
    AddRequest(std::make_shared<ThreadedDownloadHandler>(url, *path, std::move(callback), handlerType, bufferSize,
                                                         globalThreadPriority, enableCRCCheck, crc));
}

void ThreadedDownloadManager::AddRequest(std::shared_ptr<ThreadedDownloadHandler> handler) {
    if (handler)
        (handler->HandlerType() == DownloadHandlerType::Deflate ? inflate : other).waiting.push_back(std::move(handler));
}

void ThreadedDownloadManager::SetPriorityOnAllDownloads(ThreadPriority priority) {
    if (std::exchange(globalThreadPriority, priority) == priority)
        return;
    constexpr const char* Names[] = {"HIGH", "MID", "LOW"};
    NLog::Logger().Info(std::string("Changing threaded download manager thread priority to: ") + Names[int(priority)]);
    for (Queue* queue : {&inflate, &other}) {
        for (const auto& handler : queue->waiting)
            handler->SetPriority(priority);
        for (const Running& running : queue->inProgress)
            running.handler->SetPriority(priority);
    }
    MaxParallelInflateDownloads = priority == ThreadPriority::High ? 3 : 1;
    MaxParallelOtherDownloads = priority == ThreadPriority::Low ? 1 : 2;
}

void ThreadedDownloadManager::HandleUpdate() {
    Continue(inflate, MaxParallelInflateDownloads);
    Continue(other, MaxParallelOtherDownloads);
}

// At most one starts in a frame.
void ThreadedDownloadManager::Continue(Queue& queue, int mostAtOnce) {
    std::erase_if(queue.inProgress, [](const Running& running) {
        const DownloadStatus status = running.handler->DownloadStatus();
        if (status != DownloadStatus::Success && status != DownloadStatus::Failed)
            return false;
        NLog::Logger().Info((status == DownloadStatus::Success ? "Success " : "Failed ") + running.handler->ToString());
        return true;
    });
    if (queue.waiting.empty() || int(queue.inProgress.size()) >= mostAtOnce)
        return;
    const std::shared_ptr<ThreadedDownloadHandler> handler = std::move(queue.waiting.front());
    queue.waiting.pop_front();
    NLog::Logger().Info("Starting download " + handler->ToString());
    queue.inProgress.push_back({handler, std::jthread([handler] { handler->Run(); })});
}

// The threads are waited for, so that none outlives the game.
void ThreadedDownloadManager::HandleDestroy() {
    GenericBehaviourSingleton::HandleDestroy();
    for (Queue* queue : {&inflate, &other}) {
        queue->waiting.clear();
        for (const Running& running : queue->inProgress)
            running.handler->Stop();
        queue->inProgress.clear();
    }
}
