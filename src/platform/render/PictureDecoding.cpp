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

struct PictureDecoding::Job {
    std::vector<std::uint8_t> file;
    std::atomic_flag isTaken;
    std::promise<Image> picture;

    void DecodeUnlessTaken() {
        if (isTaken.test_and_set())
            return;
        try {
            picture.set_value(Image::Decode(std::exchange(file, {})));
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
