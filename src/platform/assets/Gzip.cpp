#include "platform/assets/Gzip.h"

#include "platform/base/Exception.h"

#include <zlib.h>

struct GzipReader::State {
    Source source;
    z_stream stream{};
    std::array<std::uint8_t, 65536> packed;
    bool hasEnded = false;
};

GzipReader::GzipReader(Source source) : state(std::make_unique<State>()) {
    state->source = std::move(source);
    constexpr int Gzip = 16;
    if (inflateInit2(&state->stream, MAX_WBITS + Gzip) != Z_OK)
        throw IOException("Packed data can't be read");
}

GzipReader::~GzipReader() { inflateEnd(&state->stream); }

std::int64_t GzipReader::Consumed() const { return std::int64_t(state->stream.total_in); }

std::size_t GzipReader::Read(std::span<std::uint8_t> target) {
    z_stream& stream = state->stream;
    stream.next_out = target.data();
    stream.avail_out = uInt(target.size());
    while (stream.avail_out == target.size() && !state->hasEnded && !target.empty()) {
        if (stream.avail_in == 0) {
            stream.next_in = state->packed.data();
            stream.avail_in = uInt(state->source(state->packed));
            if (stream.avail_in == 0)
                throw IOException("The packed data ends too early");
        }
        const int result = inflate(&stream, Z_NO_FLUSH);
        if (result != Z_OK && result != Z_STREAM_END)
            throw IOException("The packed data is damaged");
        state->hasEnded = result == Z_STREAM_END;
    }
    return target.size() - stream.avail_out;
}

void Crc32::Add(std::span<const std::uint8_t> bytes) {
    value = std::uint32_t(crc32_z(value, bytes.data(), bytes.size()));
}
