#pragma once

#include "core/delegates/NDelegate.h"
#include "engine/singletons/GenericSingleton.h"
#include "platform/math/Rect.h"

// What the interface knows of the screen, and the event that tells when its size has changed.
class DisplayChangeMonitor : public Kavrin::Util::Singleton::GenericSingleton<DisplayChangeMonitor> {
public:
    DisplayChangeMonitor();

    // Also in the first frame. Handlers may come and go on any thread.
    Kavrin::Util::BaseLib::NDelegate<> OnScreenSizeChange;

    // In pixels.
    static int ScreenWidth();
    static int ScreenHeight();
    static float AspectRatio() { return aspectRatio; }

    // How far the device covers the edges: left and right are the rectangle's x edges, top and bottom its y edges.
    static const Rect& ScreenSafeArea() { return screenSafeArea; }
    static void SetScreenSafeArea(const Rect& value) { screenSafeArea = value; }
    static float SafeAreaLeft() { return screenSafeArea.XMin(); }
    static float SafeAreaRight() { return screenSafeArea.XMax(); }
    static float SafeAreaTop() { return screenSafeArea.YMin(); }
    static float SafeAreaBottom() { return screenSafeArea.YMax(); }
    static float SafeAreaWidth() { return float(ScreenWidth()) - SafeAreaLeft() - SafeAreaRight(); }
    static float SafeAreaHeight() { return float(ScreenHeight()) - SafeAreaTop() - SafeAreaBottom(); }
    static bool DeviceHasSafeArea();

    // The next frame counts as a change.
    void MarkPrefsDirty() { prefsChanged = true; }

private:
    void UpdateScreenSize();

    int lastScreenWidth;
    int lastScreenHeight;
    float lastScreenDpi = 0;
    bool prefsChanged = false;

    inline static float aspectRatio = 0;
    inline static Rect screenSafeArea;
};
