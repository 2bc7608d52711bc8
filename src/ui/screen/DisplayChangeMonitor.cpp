#include "ui/screen/DisplayChangeMonitor.h"

#include "core/math/MathUtil.h"
#include "engine/device/SafeArea.h"
#include "engine/frame/NEngineEvents.h"
#include "platform/render/Screen.h"
#include "ui/components/Dimension.h"

using namespace Kavrin::Util;
using EngineLib::SafeArea;

DisplayChangeMonitor::DisplayChangeMonitor() : lastScreenWidth(ScreenWidth()), lastScreenHeight(ScreenHeight()) {
    aspectRatio = float(lastScreenWidth) / float(lastScreenHeight);
    Dimension::RecalculateScalingData();
    EngineLib::NEngineEvents::Update().Subscribe(Bind<&DisplayChangeMonitor::UpdateScreenSize>(this));
    screenSafeArea = SafeArea::Area();
    SafeArea::AreaChanged() += Bind(this, [this] {
        screenSafeArea = SafeArea::Area();
        MarkPrefsDirty();
    });
}

int DisplayChangeMonitor::ScreenWidth() { return Screen::Width(); }
int DisplayChangeMonitor::ScreenHeight() { return Screen::Height(); }

bool DisplayChangeMonitor::DeviceHasSafeArea() {
    return !Approximately(SafeAreaWidth(), float(ScreenWidth())) ||
           !Approximately(SafeAreaHeight(), float(ScreenHeight()));
}

void DisplayChangeMonitor::UpdateScreenSize() {
    const int width = ScreenWidth();
    const int height = ScreenHeight();
    // A turned device is on its way back.
    if ((width > height) != (lastScreenWidth > lastScreenHeight))
        return;
    if (width == lastScreenWidth && height == lastScreenHeight && !prefsChanged &&
        BaseLib::MathUtil::Approximately(lastScreenDpi, Dimension::ScreenDpi()))
        return;
    Dimension::RecalculateScalingData();
    lastScreenWidth = width;
    lastScreenHeight = height;
    lastScreenDpi = Dimension::ScreenDpi();
    prefsChanged = false;
    aspectRatio = float(width) / float(height);
    OnScreenSizeChange.Dispatch();
}
