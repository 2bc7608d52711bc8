#pragma once

#include "platform/assets/Model.h"

#include <filesystem>
#include <memory>

// Writes a model file with the joints "root" and "arm", 1 m above it, and three clips of 1 s: "still"; "walk", in which the root
// goes 2 m forward; and "raise", in which the arm turns by 90 degrees about the way forward, from up to the left.
void WriteSmallModel(const std::filesystem::path& path);
std::unique_ptr<Model> MakeSmallModel();
