#include "platform/render/TextureCompressor.h"

#include "platform/render/GraphicsState.h"
#include "platform/render/PictureCompression.h"
#include "platform/render/Screen.h"
#include "platform/scene/FrameLoop.h"

#include <epoxy/gl.h>

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

namespace {

// The mean of the squares: above it, a picture looks worse from nearby.
constexpr float MostError = 50;

struct Job {
    unsigned texture = 0;
    std::uint64_t number = 0; // names of textures are given out again
    Image picture;
};

struct Result {
    unsigned texture = 0;
    std::uint64_t number = 0;
    CompressedPicture picture;
};

struct Entry {
    std::uint64_t number = 0;
    std::size_t plain = 0;
    std::size_t compressed = 0; // 0: it waits, or stays as it is
    bool isWaiting = true;
};

std::optional<bool> isEnabled;
std::map<unsigned, Entry> entries; // main thread

class Worker {
public:
    static Worker& Get() {
        static Worker worker;
        return worker;
    }

    void Add(Job job) {
        {
            const std::lock_guard lock(mutex);
            jobs.push_back(std::move(job));
        }
        changed.notify_one();
    }

    std::optional<Result> Take() {
        const std::lock_guard lock(mutex);
        if (results.empty())
            return {};
        Result result = std::move(results.front());
        results.pop_front();
        return result;
    }

private:
    void Work(const std::stop_token& stop) {
        while (true) {
            Job job;
            {
                std::unique_lock lock(mutex);
                if (!changed.wait(lock, stop, [this] { return !jobs.empty(); }) || stop.stop_requested())
                    return;
                job = std::move(jobs.front());
                jobs.pop_front();
            }
            Result result{job.texture, job.number, Compress(std::move(job.picture))};
            const std::lock_guard lock(mutex);
            results.push_back(std::move(result));
        }
    }

    std::mutex mutex;
    std::condition_variable_any changed;
    std::deque<Job> jobs;
    std::deque<Result> results;
    std::jthread thread{[this](const std::stop_token& stop) { Work(stop); }};
};

void Upload(unsigned texture, const CompressedPicture& picture) {
    GraphicsState::BindTexture(GraphicsState::SpareUnit, texture);
    const GLenum format = picture.hasAlpha ? GL_COMPRESSED_RGBA8_ETC2_EAC : GL_COMPRESSED_RGB8_ETC2;
    int number = 0;
    for (const CompressedPicture::Level& level : picture.levels)
        glCompressedTexImage2D(GL_TEXTURE_2D, number++, format, level.width, level.height, 0, int(level.blocks.size()),
                               level.blocks.data());
}

// One in a frame, so that nobody notices.
void TakeOver() {
    const std::optional<Result> result = Worker::Get().Take();
    if (!result || !Screen::IsOpen())
        return;
    const auto found = entries.find(result->texture);
    if (found == entries.end() || found->second.number != result->number)
        return;
    found->second.isWaiting = false;
    if (result->picture.error > MostError)
        return;
    Upload(result->texture, result->picture);
    Screen::ForgetPicture();
    for (const CompressedPicture::Level& level : result->picture.levels)
        found->second.compressed += level.blocks.size();
}

} // namespace

void TextureCompressor::SetEnabled(bool value) { isEnabled = value; }

bool TextureCompressor::IsEnabled() { return isEnabled.value_or(!Screen::DrawsInSoftware()); }

void TextureCompressor::Add(unsigned texture, Image picture) {
    static std::uint64_t lastNumber = 0;
    if (++lastNumber == 1)
        FrameLoop::Add(FrameStage::Drawing, Bind<&TakeOver>());
    entries[texture] = {.number = lastNumber, .plain = picture.pixels.size() * sizeof(Color32) * 4 / 3};
    Worker::Get().Add({texture, lastNumber, std::move(picture)});
}

void TextureCompressor::Forget(unsigned texture) { entries.erase(texture); }

TextureCompressor::Memory TextureCompressor::Count() {
    Memory memory;
    for (const auto& [texture, entry] : entries) {
        memory.waiting += entry.isWaiting;
        memory.compressed += entry.compressed;
        (entry.compressed > 0 ? memory.plain : memory.left) += entry.plain;
    }
    return memory;
}
