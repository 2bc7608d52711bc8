#pragma once

#include "platform/render/Image.h"

#include <gtest/gtest.h>

#include <filesystem>

// Against FOLDER/pictures/NAME.png; so large a share of the pixels may differ. A new or different one is left in the
// folder for temporary files.
inline void ExpectPicture(const Image& actual, const std::string& folder, const std::string& name, float tolerance) {
    const std::string path = folder + "/pictures/" + name + ".png";
    const float difference = std::filesystem::exists(path) ? Difference(actual, Image::Load(path), 24) : 1;
    if (difference <= tolerance)
        return;
    const std::string drawn = (std::filesystem::temp_directory_path() / (name + ".png")).string();
    actual.SavePng(drawn);
    ADD_FAILURE() << difference * 100 << " % of the pixels differ from " << path << "; see " << drawn;
}
