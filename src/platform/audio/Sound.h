#pragma once

#include "platform/base/Object.h"
#include "platform/base/Reflect.h"

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <thread>
#include <vector>

// The samples of a sound, for both ears. They come from a thread of their own, from the first to the last, so that a
// long piece of music can start at once.
class SoundSamples {
public:
    static constexpr int Channels = 2;

    std::size_t Count() const { return count; }
    int Rate() const { return rate; }
    // Those before it can be read.
    std::size_t Ready() const { return ready.load(std::memory_order_acquire); }
    void WaitFor(std::size_t count) const;
    const std::int16_t* At(std::size_t index) const { return &values[index * Channels]; }

private:
    friend class SoundReader;

    // Only the reader touches their memory, page by page.
    void MakeRoomFor(std::size_t samples) {
        count = samples;
        values = std::make_unique_for_overwrite<std::int16_t[]>(samples * Channels);
    }

    int rate = 0;
    std::size_t count = 0;
    std::unique_ptr<std::int16_t[]> values;
    std::atomic<std::size_t> ready = 0;
    std::jthread reader;
};

// Something to be heard: from an Ogg Vorbis or a WAV file.
class Sound final : public Object {
    REFLECTED(Sound);

public:
    // Throws IOException when it is neither, or broken.
    explicit Sound(std::vector<std::uint8_t> file);

    float Length() const; // in seconds
    // Read from the first time on that somebody wants them.
    const std::shared_ptr<const SoundSamples>& Samples() const;

private:
    std::shared_ptr<const SoundSamples> samples;
    mutable std::function<void()> read; // until then
};
