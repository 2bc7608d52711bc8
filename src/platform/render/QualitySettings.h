#pragma once

enum class ShadowQuality { Disabled, HardOnly };

// What can be changed while the game runs; it shows from the next frame on.
struct QualitySettings {
    int level = 0; // which of the device's levels these values are for
    ShadowQuality shadows = ShadowQuality::HardOnly;
    int antiAliasing = 4;     // samples for each pixel; 0 and 1 are off
    int droppedMipLevels = 0; // of textures that have smaller versions of themselves
    int targetFrameRate = -1; // -1: the device's own
    int vSyncCount = 1;       // screen refreshes for each frame; 0 doesn't wait
    // With what needs the whole picture, such as the glow round bright lights.
    bool finishesPictures = true;

    static QualitySettings& Current() {
        static QualitySettings current;
        return current;
    }
};
