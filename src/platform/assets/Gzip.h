#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>

// Unpacks gzip data bit by bit, however long it is.
class GzipReader {
public:
    // Fills a piece of memory and tells how much of it; 0 at the end.
    using Source = std::function<std::size_t(std::span<std::uint8_t> target)>;

    explicit GzipReader(Source source);
    ~GzipReader();
    GzipReader(const GzipReader&) = delete;

    // How many bytes came; 0 at the end. Throws IOException when the data is damaged or ends too early.
    std::size_t Read(std::span<std::uint8_t> target);
    // How many packed bytes that took.
    std::int64_t Consumed() const;

private:
    struct State;
    std::unique_ptr<State> state;
};

// The checksum of ZIP and gzip. Content lists write it as a signed number.
class Crc32 {
public:
    void Add(std::span<const std::uint8_t> bytes);
    std::int32_t Value() const { return std::int32_t(value); }

private:
    std::uint32_t value = 0;
};
