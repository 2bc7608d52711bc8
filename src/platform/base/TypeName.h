#pragma once

#include <string>
#include <string_view>
#include <typeinfo>

// Names of types as texts show them: "Kavrin.Util.BaseLib.NDelegate".

std::string ReadableName(const std::type_info& type);
// From a compiler's spelling, "N::Outer::Inner", to "N.Outer.Inner".
std::string ReadableName(std::string_view spelling);
// The last part: "Inner"; what stands between angle brackets is kept.
std::string SimpleNameOf(std::string_view fullName);

namespace TypeNameDetail {

template <class T>
constexpr std::string_view Spelling() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;
    constexpr std::size_t start = text.find("T = ") + 4;
    constexpr std::size_t end = text.find(';', start) == std::string_view::npos ? text.rfind(']') : text.find(';', start);
    return text.substr(start, end - start);
}

} // namespace TypeNameDetail

template <class T>
const std::string& FullNameOf() {
    static const std::string& name = *new std::string(ReadableName(TypeNameDetail::Spelling<T>()));
    return name;
}
