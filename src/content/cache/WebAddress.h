#pragma once

#include <optional>
#include <string>
#include <string_view>

// The parts of a web address that tell where a file of it is kept.
struct WebAddress {
    std::string host;  // in lower case, without the port
    std::string path;  // begins with "/", without ".." and backslashes; what can't stand in an address is escaped
    std::string query; // as it came, without the question mark

    // None for what is no whole http or https address.
    static std::optional<WebAddress> Parse(std::string_view url);
};
