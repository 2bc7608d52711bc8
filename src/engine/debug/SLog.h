#pragma once

#include <string>

class NLogger;

// Takes entries and writes none.
namespace SLog {

inline void Fine(const NLogger&, const std::string&) {}
inline void Info(const NLogger&, const std::string&) {}
inline void Error(const NLogger&, const std::string&) {}
inline void Error(const std::string&) {}

} // namespace SLog
