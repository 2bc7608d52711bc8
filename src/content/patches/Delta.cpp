#include "content/patches/Delta.h"

#include "platform/base/Exception.h"

#include <algorithm>
#include <functional>

namespace Fossil {

namespace {

constexpr std::string_view Digits = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz~";
constexpr std::size_t CopyBufferSize = 65536;

int DigitValue(std::uint8_t byte) {
    const std::size_t found = Digits.find(char(byte & 0x7f));
    return found == Digits.npos ? -1 : int(found);
}

std::uint32_t ReadOutputSize(Reader& reader) {
    const std::uint32_t size = reader.GetInt();
    if (reader.GetChar() != '\n')
        throw FormatException("size integer not terminated by '\\n'");
    return size;
}

// The checksum at the end is returned. Copies are checked against the length of the old file.
std::uint32_t Run(BytesView delta, std::uint64_t originLength, IFossilWriter& zOut,
                  const std::function<void(std::uint32_t offset, std::uint32_t count)>& copy) {
    Reader reader(delta);
    const std::uint32_t limit = ReadOutputSize(reader);
    std::uint64_t total = 0;
    while (reader.HaveBytes()) {
        const std::uint32_t count = reader.GetInt();
        switch (reader.GetChar()) {
        case '@': {
            const std::uint32_t offset = reader.GetInt();
            if (reader.HaveBytes() && reader.GetChar() != ',')
                throw FormatException("copy command not terminated by ','");
            total += count;
            if (total > limit)
                throw FormatException("copy exceeds output file size");
            if (std::uint64_t(offset) + count > originLength)
                throw FormatException("copy extends past end of input");
            copy(offset, count);
            break;
        }
        case ':':
            total += count;
            if (total > limit)
                throw FormatException("insert command gives an output larger than predicted");
            zOut.PutArray(reader.Take(count, "insert count exceeds size of delta"));
            break;
        case ';':
            if (total != limit)
                throw FormatException("generated size does not match predicted size");
            return count;
        default: throw FormatException("unknown delta operator");
        }
    }
    throw FormatException("unterminated delta");
}

void PutLiteral(IFossilWriter& zOut, BytesView bytes) {
    zOut.PutInt(std::uint32_t(bytes.size()));
    zOut.PutChar(':');
    zOut.PutArray(bytes);
}

} // namespace

void IFossilWriter::PutChar(char letter) {
    const auto byte = std::uint8_t(letter);
    PutArray({&byte, 1});
}

void IFossilWriter::PutInt(std::uint32_t value) {
    std::string digits;
    do
        digits.insert(digits.begin(), Digits[value & 63]);
    while (value >>= 6);
    for (const char digit : digits)
        PutChar(digit);
}

FossilFileWriter::FossilFileWriter(std::filesystem::path givenPath)
    : path(std::move(givenPath)), fileStream(path, std::ios::binary | std::ios::trunc) {
    if (!fileStream)
        throw IOException("Can't write " + path.string());
}

void FossilFileWriter::PutArray(BytesView bytes) {
    if (!fileStream.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size())))
        throw IOException("Can't write " + path.string());
}

void FossilFileWriter::FinalizeWrite() {
    if (!fileStream.is_open())
        return;
    fileStream.close();
    if (!fileStream)
        throw IOException("Can't write " + path.string());
}

Bytes FossilFileWriter::ToArray() {
    FinalizeWrite();
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::uint8_t Reader::GetByte() {
    if (!HaveBytes())
        throw FormatException("out of bounds");
    return a[pos++];
}

// Ends before the byte that is no digit. Where there is none, the last digit is read again.
std::uint32_t Reader::GetInt() {
    std::uint32_t value = 0;
    while (HaveBytes()) {
        const int digit = DigitValue(GetByte());
        if (digit < 0)
            break;
        value = (value << 6) + std::uint32_t(digit);
    }
    --pos; // from 0 to behind the end
    return value;
}

BytesView Reader::Take(std::size_t count, const char* message) {
    if (count > a.size() - std::min(pos, a.size()))
        throw FormatException(message);
    const BytesView taken = a.subspan(pos, count);
    pos += count;
    return taken;
}

void Delta::ApplyToFile(std::istream& origin, BytesView delta, IFossilWriter& zOut) {
    origin.seekg(0, std::ios::end);
    const auto length = std::uint64_t(std::max<std::streamoff>(origin.tellg(), 0));
    Bytes buffer(CopyBufferSize);
    Run(delta, length, zOut, [&](std::uint32_t offset, std::uint32_t count) {
        origin.seekg(offset);
        while (count > 0) {
            const std::size_t piece = std::min<std::size_t>(count, buffer.size());
            if (!origin.read(reinterpret_cast<char*>(buffer.data()), std::streamsize(piece)))
                throw IOException("The old file has become shorter");
            zOut.PutArray({buffer.data(), piece});
            count -= std::uint32_t(piece);
        }
    });
}

Bytes Delta::Apply(BytesView origin, BytesView delta) {
    Writer writer;
    const std::uint32_t checksum = Run(delta, origin.size(), writer, [&](std::uint32_t offset, std::uint32_t count) {
        writer.PutArray(origin.subspan(offset, count));
    });
    Bytes target = writer.ToArray();
    if (Checksum(target) != checksum)
        throw FormatException("bad checksum");
    return target;
}

std::uint32_t Delta::OutputSize(BytesView delta) {
    Reader reader(delta);
    return ReadOutputSize(reader);
}

// The sum of its words of four bytes, the last one filled up with zeros.
std::uint32_t Delta::Checksum(BytesView bytes) {
    std::uint32_t sum = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        sum += std::uint32_t(bytes[i]) << (24 - 8 * (i % 4));
    return sum;
}

int Delta::DigitCount(std::uint32_t value) {
    int count = 1;
    while (value >>= 6)
        ++count;
    return count;
}

Bytes Delta::Create(BytesView origin, BytesView target) {
    Writer writer;
    writer.PutInt(std::uint32_t(target.size()));
    writer.PutChar('\n');
    const auto finish = [&](std::size_t base) {
        if (base < target.size())
            PutLiteral(writer, target.subspan(base));
        writer.PutInt(Checksum(target));
        writer.PutChar(';');
        return writer.ToArray();
    };
    if (origin.size() <= NHASH)
        return finish(0);

    // The blocks of the old file by their hashes; those with the same one are chained.
    const std::size_t buckets = origin.size() / NHASH;
    std::vector<int> collide(buckets + 1, -1);
    std::vector<int> landmark(buckets, -1);
    RollingHash hash;
    for (std::size_t i = 0; i + NHASH < origin.size(); i += NHASH) {
        hash.Init(origin, i);
        int& head = landmark[hash.Value() % buckets];
        collide[i / NHASH] = std::exchange(head, int(i / NHASH));
    }

    constexpr int MostCandidates = 250;
    std::size_t base = 0; // up to here the new file is written
    while (base + NHASH < target.size()) {
        struct {
            std::size_t count = 0;
            std::size_t offset = 0;
            std::size_t literals = 0;
        } best;
        hash.Init(target, base);
        for (std::size_t i = 0; best.count == 0; ++i) {
            int block = landmark[hash.Value() % buckets];
            for (int tried = 0; block >= 0 && tried < MostCandidates; ++tried, block = collide[std::size_t(block)]) {
                const std::size_t start = std::size_t(block) * NHASH;
                std::size_t forward = 0;
                while (start + forward < origin.size() && base + i + forward < target.size() &&
                       origin[start + forward] == target[base + i + forward])
                    ++forward;
                std::size_t backward = 0;
                while (backward < start && backward < i &&
                       origin[start - backward - 1] == target[base + i - backward - 1])
                    ++backward;
                const std::size_t count = forward + backward;
                const std::size_t offset = start - backward;
                const std::size_t literals = i - backward;
                const int cost = DigitCount(std::uint32_t(literals)) + DigitCount(std::uint32_t(count)) +
                                 DigitCount(std::uint32_t(offset)) + 3;
                if (count >= std::size_t(cost) && count > best.count)
                    best = {count, offset, literals};
            }
            if (best.count > 0)
                break;
            if (base + i + NHASH >= target.size())
                return finish(base);
            hash.Next(target[base + i + NHASH]);
        }
        if (best.literals > 0)
            PutLiteral(writer, target.subspan(base, best.literals));
        writer.PutInt(std::uint32_t(best.count));
        writer.PutChar('@');
        writer.PutInt(std::uint32_t(best.offset));
        writer.PutChar(',');
        base += best.literals + best.count;
    }
    return finish(base);
}

void RollingHash::Init(BytesView bytes, std::size_t pos) {
    a = b = i = 0;
    for (std::size_t k = 0; k < Delta::NHASH; ++k) {
        z[k] = bytes[pos + k];
        a = std::uint16_t(a + z[k]);
        b = std::uint16_t(b + (Delta::NHASH - k) * z[k]);
    }
}

void RollingHash::Next(std::uint8_t byte) {
    const std::uint8_t old = std::exchange(z[i], byte);
    a = std::uint16_t(a - old + byte);
    b = std::uint16_t(b - Delta::NHASH * old + a);
    i = std::uint16_t((i + 1) % Delta::NHASH);
}

std::uint32_t RollingHash::Once(BytesView bytes) {
    RollingHash hash;
    hash.Init(bytes, 0);
    return hash.Value();
}

} // namespace Fossil
