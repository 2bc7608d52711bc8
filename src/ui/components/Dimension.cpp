#include "ui/components/Dimension.h"

#include "core/math/MathUtil.h"
#include "engine/debug/Commands.h"
#include "platform/base/Format.h"
#include "platform/device/DeviceFacts.h"
#include "platform/render/Screen.h"
#include "settings/gui/GuiSettings.h"

#include <charconv>

// As developers call it. Its own description stands in the header, which all of the interface reads.
namespace DeveloperCommands {

struct Dimension {
    static std::string GetScreenProperties() { return ::Dimension::GetScreenProperties(); }

    REFLECTED(Dimension);
};
DESCRIBE(Dimension) {
    type COMMANDS(Dimension, GetScreenProperties);
}

} // namespace DeveloperCommands

namespace MathUtil = Kavrin::Util::BaseLib::MathUtil;

float Dimension::ActualValue() const {
    const float value = NominalInSp * ScaledPixelScale;
    if (MinimumInMm == 0)
        return value;
    // A negative least size pushes a negative length further out.
    const float minimum = MinimumInMm * MillimeterPixelScale;
    return value >= 0 ? std::max(value, minimum) : std::min(value, minimum);
}

void Dimension::SetActualValue(float pixels) {
    NominalInSp = pixels / ScaledPixelScale;
    MinimumInMm = 0;
}

void Dimension::Assign(Dimension& dimension, float pixels) {
    if (!MathUtil::Approximately(dimension.ActualValue(), pixels))
        dimension.SetActualValue(pixels);
}

void Dimension::RecalculateScalingData() {
    ScaledPixelScale = float(Screen::Height()) / float(GuiSettings::Instance().MadeForHeight);
    screenDpi = DeviceFacts::Get().screenDpi;
    if (MathUtil::Approximately(screenDpi, 0))
        screenDpi = StandardMonitorDpi;
    MillimeterPixelScale = screenDpi / InchToMillimeter;
    screenHeightInMillimeters = screenWidthInMillimeters = screenDiagonalInMillimeters = 0;
}

float Dimension::ScreenHeightInMillimeters() {
    if (screenHeightInMillimeters <= 0)
        screenHeightInMillimeters = ScaledPixelsToMillimeters(float(Screen::Height()));
    return screenHeightInMillimeters;
}

float Dimension::ScreenWidthInMillimeters() {
    if (screenWidthInMillimeters <= 0)
        screenWidthInMillimeters = ScaledPixelsToMillimeters(float(Screen::Width()));
    return screenWidthInMillimeters;
}

float Dimension::ScreenDiagonalInMillimeters() {
    if (screenDiagonalInMillimeters <= 0)
        screenDiagonalInMillimeters = Length(Vector2{ScreenWidthInMillimeters(), ScreenHeightInMillimeters()});
    return screenDiagonalInMillimeters;
}

bool Dimension::ParseShortForm(std::string_view word, void* dimension) {
    float scaledPixels = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), scaledPixels);
    if (error != std::errc() || end != word.data() + word.size())
        return false;
    *static_cast<Dimension*>(dimension) = Dimension(scaledPixels, 0);
    return true;
}

std::string Dimension::GetScreenProperties() {
    return Format("Width: {0}, Height: {1},  DPI: {2}", Screen::Width(), Screen::Height(), screenDpi);
}

std::string Dimension::ToString() const {
    return Format("[Dimension: Actual={0}px, Nominal={1}sp, Minumum={2}mm]", ActualValue(), NominalInSp, MinimumInMm);
}
