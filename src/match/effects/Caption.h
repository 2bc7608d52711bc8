#pragma once

#include "platform/render/Renderer.h"

// A word over the world: it springs up, is as wide in the main camera's picture wherever that stands, and leaves its
// place only as far as it must to stay inside.
class Caption final : public Component {
    REFLECTED(Caption);

protected:
    void HandleWake() override;
    void HandleEnable() override;
    void HandleLateUpdate() override;

private:
    // Shares of the picture.
    float width = 0.62f;
    float margin = 0.04f;
    float top = 0.74f; // its middle stays below: the points that rise have their place above

    Vector3 home;
    float shownFor = 0;
};
