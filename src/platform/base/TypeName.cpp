/*
 * Turns the compiler's spelling of a type into the dotted names that texts show. Both ReadableName
 * overloads end in the same clean-up, the type_info one after demangling. SimpleNameOf works on
 * their result, since it looks for dots and not for colons.
 */
#include "platform/base/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace {

void Remove(std::string& text, std::string_view part) {
    for (std::size_t at = text.find(part); at != std::string::npos; at = text.find(part, at))
        text.erase(at, part.size());
}

} // namespace

std::string ReadableName(std::string_view spelling) {
    std::string name(spelling);
    // These go first, while the colons they are spelled with are still there: "(anonymous
    // namespace)::Answer" becomes "Answer".
    for (const std::string_view part : {"{anonymous}::", "(anonymous namespace)::", "<unnamed>::", "std::__cxx11::"})
        Remove(name, part);
    std::string result;
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (name[i] == ':' && i + 1 < name.size() && name[i + 1] == ':') {
            result += '.';
            ++i;
        } else {
            result += name[i];
        }
    }
    return result;
}

std::string ReadableName(const std::type_info& type) {
    int status = 0;
    // __cxa_demangle allocates with malloc, so std::free has to release it. When it fails, the
    // mangled name is used.
    const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                      std::free);
    return ReadableName(std::string_view(status == 0 && text ? text.get() : type.name()));
}

std::string SimpleNameOf(std::string_view fullName) {
    const std::size_t bracket = fullName.find('<');
    // Only dots before the first bracket count: "A.List<B.C>" gives "List<B.C>".
    const std::size_t dot = fullName.substr(0, bracket).rfind('.');
    return std::string(dot == std::string_view::npos ? fullName : fullName.substr(dot + 1));
}
