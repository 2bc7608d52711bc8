#include "platform/render/PictureDecoding.h"

#include "platform/render/PicturesAtRest.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

static std::function<void()> waitUntilIdle; // none before the first picture

void WaitForPictures() {
    if (waitUntilIdle)
        waitUntilIdle();
}

// Puts half of the picture behind its pixels, half of that behind those, and so on down to one pixel. Otherwise the driver
// makes them while the game waits.
static void AddSmaller(std::vector<Color32>& pixels, int width, int height) {
    for (std::size_t start = 0; width > 1 || height > 1;) {
        const std::size_t next = pixels.size();
        const int right = width > 1;
        const int above = height > 1 ? width : 0;
        const int halfWidth = std::max(width / 2, 1);
        const int halfHeight = std::max(height / 2, 1);
        for (int y = 0; y < halfHeight; ++y) {
            pixels.resize(pixels.size() + std::size_t(halfWidth));
            Color32* const target = &pixels.back() + 1 - halfWidth;
            const Color32* const row = &pixels[start + 2 * std::size_t(y) * std::size_t(width)];
            for (int x = 0; x < halfWidth; ++x) {
                const Color32 &a = row[2 * x], &b = row[2 * x + right], &c = row[2 * x + above], &d = row[2 * x + above + right];
                const auto mean = [&](auto channel) {
                    return std::uint8_t((a.*channel + b.*channel + c.*channel + d.*channel + 2) / 4);
                };
                target[x] = {mean(&Color32::r), mean(&Color32::g), mean(&Color32::b), mean(&Color32::a)};
            }
        }
        start = next;
        width = halfWidth;
        height = halfHeight;
    }
}

struct PictureDecoding::Job {
    std::vector<std::uint8_t> file;
    std::atomic_flag isTaken;
    std::promise<Image> picture;

    void DecodeUnlessTaken() {
        if (isTaken.test_and_set())
            return;
        try {
            Image result = Image::Decode(std::exchange(file, {}));
            AddSmaller(result.pixels, result.width, result.height);
            picture.set_value(std::move(result));
        } catch (...) {
            picture.set_exception(std::current_exception());
        }
    }
};

// They end with the program.
class PictureDecoding::Workers {
public:
    static Workers& Get() {
        static Workers workers;
        return workers;
    }

    void Add(const std::shared_ptr<Job>& job) {
        {
            const std::lock_guard lock(mutex);
            jobs.push_back(job);
        }
        changed.notify_one();
    }

private:
    Workers() {
        waitUntilIdle = [this] { WaitUntilIdle(); };
        // The main thread and the driver have work of their own.
        const int count = std::clamp(int(std::thread::hardware_concurrency()) - 2, 1, 4);
        for (int i = 0; i < count; ++i)
            threads.emplace_back([this](const std::stop_token& stop) { Work(stop); });
    }

    void WaitUntilIdle() {
        std::unique_lock lock(mutex);
        idle.wait(lock, [this] { return jobs.empty() && busy == 0; });
    }

    void Work(const std::stop_token& stop) {
        while (true) {
            std::shared_ptr<Job> job;
            {
                std::unique_lock lock(mutex);
                if (!changed.wait(lock, stop, [this] { return !jobs.empty(); }) || stop.stop_requested())
                    return;
                job = jobs.front().lock();
                jobs.pop_front();
                ++busy;
            }
            if (job) // else nobody wants it any more
                job->DecodeUnlessTaken();
            job = nullptr;
            const std::lock_guard lock(mutex);
            if (--busy == 0 && jobs.empty())
                idle.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable_any changed;
    std::condition_variable idle;
    int busy = 0;
    std::deque<std::weak_ptr<Job>> jobs;
    std::vector<std::jthread> threads;
};

PictureDecoding::PictureDecoding(std::vector<std::uint8_t> file) : size(Image::SizeOf(file)), job(std::make_shared<Job>()) {
    job->file = std::move(file);
    Workers::Get().Add(job);
}

Image PictureDecoding::Take() {
    const std::shared_ptr<Job> taken = std::exchange(job, nullptr);
    taken->DecodeUnlessTaken();
    return taken->picture.get_future().get();
}
