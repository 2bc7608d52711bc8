#include "platform/assets/FilePack.h"

#include "platform/base/Exception.h"
#include "platform/base/Parse.h"

FilePack::FilePack(std::vector<std::uint8_t> given) : bytes(std::move(given)) {
    std::string_view rest(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    const auto readLine = [&rest] {
        const std::size_t end = rest.find('\n');
        if (end == rest.npos)
            throw FormatException("it isn't whole");
        const std::string_view line = rest.substr(0, end);
        rest.remove_prefix(end + 1);
        return line;
    };

    if (!rest.starts_with("bundle 1\n"))
        throw FormatException("it is no bundle");
    readLine();
    std::vector<std::pair<std::string, std::size_t>> list;
    for (std::string_view line = readLine(); !line.empty(); line = readLine()) {
        const std::size_t blank = std::min(line.find(' '), line.size());
        list.emplace_back(line.substr(std::min(blank + 1, line.size())), Parse<std::size_t>(line.substr(0, blank)));
    }
    std::span<const std::uint8_t> content = std::span(bytes).last(rest.size());
    for (const auto& [path, size] : list) {
        if (size > content.size())
            throw FormatException("it isn't whole");
        files.emplace(path, content.first(size));
        content = content.subspan(size);
    }
    if (!content.empty())
        throw FormatException("it has more than its files");
}

std::span<const std::uint8_t> FilePack::Read(const std::string& path) const {
    const auto found = files.find(path);
    if (found == files.end())
        throw IOException("There is no " + path + " in the bundle");
    return found->second;
}
