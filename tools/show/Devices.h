#pragma once

#include "platform/base/Ref.h"
#include "platform/render/Image.h"

#include <span>
#include <string>

class NRoot;
class SceneObject;

// The screens that everything is looked at on. None is 1422 high: there a scaled pixel is a pixel, and mixed-up units don't
// show.
struct Device {
    const char* name;
    int width;
    int height;
    float dpi;
    // Pixels that the device covers.
    int above;
    int below;

    static std::span<const Device> All();
    // None when there is none of that name.
    static const Device* Find(std::string_view name);

    // From then on the game is on it. Before its screen opens.
    void Use() const;
    // Darkens what the device covers.
    void Shade(Image& picture) const;
};

// Shows the texts of tools/texts/, or of tests/ui/texts/. Throws when there is no such language.
void UseLanguage(const std::string& code);

// Puts a template of the interface into the scene. What has no root gets a page around it. None when it is none of the
// interface.
Ref<NRoot> PlaceOnPage(const SceneObject& original);
