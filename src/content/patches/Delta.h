#pragma once

#include <array>
#include <cstdint>
#include <filesystem>
#include <fstream>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

// Patches that make a new file of an old one: copy commands with ranges of the old file, and bytes to insert.
namespace Fossil {

using Bytes = std::vector<std::uint8_t>;
using BytesView = std::span<const std::uint8_t>;

// Where the new file goes.
class IFossilWriter {
public:
    virtual ~IFossilWriter() = default;

    virtual void PutArray(BytesView bytes) = 0;
    virtual Bytes ToArray() = 0;
    virtual void FinalizeWrite() {}

    void PutChar(char letter);
    // In digits of base 64.
    void PutInt(std::uint32_t value);
};

class Writer final : public IFossilWriter {
public:
    void PutArray(BytesView bytes) override { written.insert(written.end(), bytes.begin(), bytes.end()); }
    Bytes ToArray() override { return written; }

private:
    Bytes written;
};

class FossilFileWriter final : public IFossilWriter {
public:
    // Empties a file that is there.
    explicit FossilFileWriter(std::filesystem::path path);

    void PutArray(BytesView bytes) override;
    Bytes ToArray() override;
    void FinalizeWrite() override;

private:
    const std::filesystem::path path;
    std::ofstream fileStream;
};

class Reader {
public:
    explicit Reader(BytesView bytes) : a(bytes) {}

    bool HaveBytes() const { return pos < a.size(); }
    std::uint8_t GetByte();
    char GetChar() { return char(GetByte()); }
    std::uint32_t GetInt();
    // Throws the message when there are fewer left.
    BytesView Take(std::size_t count, const char* message);

private:
    BytesView a;
    std::size_t pos = 0;
};

// Damaged patches throw FormatException.
class Delta {
public:
    static constexpr std::size_t NHASH = 16;

    // Neither file is held in memory. The checksum at the end isn't looked at: the caller knows one of the whole file.
    static void ApplyToFile(std::istream& origin, BytesView delta, IFossilWriter& zOut);
    static Bytes Apply(BytesView origin, BytesView delta);
    static Bytes Create(BytesView origin, BytesView target);

    // Of the new file.
    static std::uint32_t OutputSize(BytesView delta);
    static std::uint32_t Checksum(BytesView bytes);
    static int DigitCount(std::uint32_t value);
};

// Of the last NHASH bytes.
class RollingHash {
public:
    void Init(BytesView bytes, std::size_t pos);
    void Next(std::uint8_t byte);
    std::uint32_t Value() const { return std::uint32_t(a) | std::uint32_t(b) << 16; }
    static std::uint32_t Once(BytesView bytes);

private:
    std::uint16_t a = 0;
    std::uint16_t b = 0;
    std::uint16_t i = 0;
    std::array<std::uint8_t, Delta::NHASH> z{};
};

} // namespace Fossil
