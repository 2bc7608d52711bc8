/*
 * Cuts an address into host, path and query, so that different spellings of one address give the
 * same parts. Parse drops the fragment, then cuts off the query, and only then turns backslashes
 * round, so that the query keeps its own. Host and path are escaped last.
 */
#include "content/cache/WebAddress.h"

#include "platform/base/Encoding.h"
#include "platform/base/Text.h"

namespace {

std::string Escape(std::string_view segment) {
    constexpr std::string_view NotAllowed = "\"<>^`{|} ";
    std::string escaped;
    for (const char character : segment) {
        // "%" is left as it is, so what came escaped isn't escaped twice. Bytes beyond ASCII fail
        // one of the two comparisons, whether char is signed or not.
        const bool isAllowed = character > ' ' && character < '\x7F' && NotAllowed.find(character) == NotAllowed.npos;
        escaped += isAllowed ? std::string(1, character) : EncodeUrl({&character, 1});
    }
    return escaped;
}

// Whatever it says, it stays below its root.
std::string NormalizePath(std::string_view path) {
    std::vector<std::string> folders;
    // Must be asked before the loop uses up the path: "/a/b/.." leaves only "a" and has to become
    // "/a/". A ".." with nothing above it is dropped, so "/../a" is "/a".
    const bool isFolder = path.ends_with('/') || path.ends_with("/.") || path.ends_with("/..");
    while (!path.empty()) {
        const std::string_view segment = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(segment.size() + 1, path.size()));
        if (segment == ".." && !folders.empty())
            folders.pop_back();
        else if (!segment.empty() && segment != "." && segment != "..")
            folders.push_back(Escape(segment));
    }
    std::string result;
    for (const std::string& folder : folders)
        result += "/" + folder;
    return isFolder || result.empty() ? result + "/" : result;
}

} // namespace

std::optional<WebAddress> WebAddress::Parse(std::string_view url) {
    const std::string whole(Trim(url));
    std::string_view rest = whole;
    const std::size_t fragment = rest.find('#');
    rest = rest.substr(0, fragment);
    WebAddress address;
    if (const std::size_t question = rest.find('?'); question != rest.npos) {
        address.query = rest.substr(question + 1);
        rest = rest.substr(0, question);
    }
    const std::string place = ReplaceAll(rest, "\\", "/");
    rest = place;
    const std::size_t scheme = rest.find("://");
    if (scheme == rest.npos ||
        (!EqualsIgnoreCase(rest.substr(0, scheme), "http") && !EqualsIgnoreCase(rest.substr(0, scheme), "https")))
        return std::nullopt;
    rest.remove_prefix(scheme + 3);

    std::string_view host = rest.substr(0, rest.find('/'));
    // Taken before the host is trimmed, because the host's full length tells where the path
    // begins.
    address.path = NormalizePath(rest.substr(host.size()));
    host.remove_prefix(host.rfind('@') + 1); // npos is the one before 0
    const std::size_t port = host.rfind(':');
    // A colon inside brackets belongs to the host: "[::1]" stays whole, "[::1]:80" loses ":80".
    if (port != host.npos && host.find(']', port) == host.npos)
        host = host.substr(0, port);
    // Refuses an empty host and one of dots alone, which as a folder name would lead upwards.
    if (host.find_first_not_of('.') == host.npos)
        return std::nullopt;
    for (const char character : Escape(host))
        address.host += char(std::tolower(static_cast<unsigned char>(character)));
    return address;
}
