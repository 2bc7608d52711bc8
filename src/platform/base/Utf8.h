#pragma once

#include <string>

// Makes a text from outside valid UTF-8: what doesn't decode becomes the replacement character, once for each broken
// sequence. Valid texts stay as they are.
void ReplaceInvalidUtf8(std::string& text);
