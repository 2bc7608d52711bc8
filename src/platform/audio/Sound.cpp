#include "platform/audio/Sound.h"

#include "platform/assets/AssetKind.h"
#include "platform/base/Exception.h"

#include <SDL2/SDL.h>
#include <vorbis/vorbisfile.h>

#include <cstring>

#include <sys/resource.h>

// Fills the samples from a file in memory.
class SoundReader {
public:
    // Returns what there is left to do before the samples come.
    static std::function<void()> Read(SoundSamples& samples, std::vector<std::uint8_t> file) {
        if (file.size() <= 4 || std::memcmp(file.data(), "RIFF", 4) != 0)
            return ReadVorbis(samples, std::move(file));
        ReadWav(samples, file);
        return nullptr;
    }

private:
    static void ReadWav(SoundSamples& samples, const std::vector<std::uint8_t>& file) {
        SDL_AudioSpec spec;
        std::uint8_t* data = nullptr;
        std::uint32_t size = 0;
        if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &spec, &data, &size))
            throw IOException(std::string("No sound: ") + SDL_GetError());
        const std::unique_ptr<std::uint8_t, decltype(&SDL_FreeWAV)> freed(data, &SDL_FreeWAV);

        SDL_AudioCVT conversion;
        if (SDL_BuildAudioCVT(&conversion, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, SoundSamples::Channels,
                              spec.freq) < 0)
            throw IOException(std::string("No sound: ") + SDL_GetError());
        std::vector<std::uint8_t> buffer(std::size_t(size) * std::size_t(conversion.len_mult));
        std::memcpy(buffer.data(), data, size);
        conversion.buf = buffer.data();
        conversion.len = conversion.len_cvt = int(size);
        if (conversion.needed)
            SDL_ConvertAudio(&conversion);
        samples.rate = spec.freq;
        samples.MakeRoomFor(std::size_t(conversion.len_cvt) / 4);
        std::memcpy(samples.values.get(), buffer.data(), samples.Count() * 4);
        samples.ready = samples.Count();
    }

    // The file while it is being read.
    struct Stream {
        std::vector<std::uint8_t> bytes;
        std::size_t position = 0;
        OggVorbis_File vorbis{};
        bool isOpen = false;

        ~Stream() {
            if (isOpen)
                ov_clear(&vorbis);
        }
    };

    static std::size_t ReadBytes(void* target, std::size_t size, std::size_t count, void* source) {
        Stream& stream = *static_cast<Stream*>(source);
        const std::size_t length = std::min(size * count, stream.bytes.size() - stream.position);
        std::copy_n(stream.bytes.data() + stream.position, length, static_cast<std::uint8_t*>(target));
        stream.position += length;
        return size ? length / size : 0;
    }

    static int Seek(void* source, ogg_int64_t offset, int from) {
        Stream& stream = *static_cast<Stream*>(source);
        const auto start = from == SEEK_SET ? 0 : from == SEEK_CUR ? stream.position : stream.bytes.size();
        const ogg_int64_t position = ogg_int64_t(start) + offset;
        if (position < 0 || position > ogg_int64_t(stream.bytes.size()))
            return -1;
        stream.position = std::size_t(position);
        return 0;
    }

    static long Tell(void* source) { return long(static_cast<Stream*>(source)->position); }

    static std::function<void()> ReadVorbis(SoundSamples& samples, std::vector<std::uint8_t> file) {
        // Ten minutes.
        constexpr ogg_int64_t MostSamples = 48000 * 600;

        auto stream = std::make_shared<Stream>();
        stream->bytes = std::move(file);
        if (ov_open_callbacks(stream.get(), &stream->vorbis, nullptr, 0, {&ReadBytes, &Seek, nullptr, &Tell}) != 0)
            throw IOException("Neither Ogg Vorbis nor WAV");
        stream->isOpen = true;
        const vorbis_info* const info = ov_info(&stream->vorbis, -1);
        const ogg_int64_t count = ov_pcm_total(&stream->vorbis, -1);
        if (info->channels > 2 || info->rate <= 0 || count <= 0 || count > MostSamples)
            throw IOException("A sound with " + std::to_string(info->channels) + " channels and " +
                              std::to_string(count) + " samples");
        samples.rate = int(info->rate);
        samples.count = std::size_t(count);
        return [&samples, channels = info->channels, stream = std::move(stream)] {
            samples.MakeRoomFor(samples.Count());
            samples.reader = std::jthread(
                [&samples, channels, stream](const std::stop_token& stop) { Decode(samples, *stream, channels, stop); });
        };
    }

    static void Decode(SoundSamples& samples, Stream& stream, int channels, const std::stop_token& stop) {
        // Music is there long before it is heard: what its page still needs goes first. Linux counts threads as processes here.
        constexpr std::size_t MusicSeconds = 10;
        if (samples.Count() > MusicSeconds * std::size_t(samples.Rate()))
            setpriority(PRIO_PROCESS, 0, 10);
        std::size_t ready = 0;
        std::int16_t buffer[4096];
        while (ready < samples.Count() && !stop.stop_requested()) {
            int section = 0;
            const long bytes =
                ov_read(&stream.vorbis, reinterpret_cast<char*>(buffer), sizeof(buffer), 0, 2, 1, &section);
            if (bytes == OV_HOLE)
                continue;
            if (bytes <= 0)
                break;
            const std::size_t count = std::min(std::size_t(bytes / 2 / channels), samples.Count() - ready);
            for (std::size_t i = 0; i < count; ++i)
                for (std::size_t ear = 0; ear < 2; ++ear)
                    samples.values[(ready + i) * 2 + ear] = channels == 2 ? buffer[i * 2 + ear] : buffer[i];
            ready += count;
            samples.ready.store(ready, std::memory_order_release);
            samples.ready.notify_all();
        }
        // What a broken end leaves out is silent.
        std::fill_n(&samples.values[ready * 2], (samples.Count() - ready) * 2, std::int16_t(0));
        samples.ready.store(samples.Count(), std::memory_order_release);
        samples.ready.notify_all();
    }
};

DESCRIBE(Sound) {
    type.Mark<AssetKind>("ogg wav", [](const AssetFile& file) -> std::unique_ptr<Object> {
        return std::make_unique<Sound>(file.ReadBytes());
    });
}

void SoundSamples::WaitFor(std::size_t count) const {
    for (std::size_t known = Ready(); known < std::min(count, Count()); known = Ready())
        ready.wait(known);
}

Sound::Sound(std::vector<std::uint8_t> file) {
    const auto made = std::make_shared<SoundSamples>();
    read = SoundReader::Read(*made, std::move(file));
    samples = made;
}

const std::shared_ptr<const SoundSamples>& Sound::Samples() const {
    if (const auto begin = std::exchange(read, nullptr))
        begin();
    return samples;
}

float Sound::Length() const { return float(samples->Count()) / float(samples->Rate()); }
