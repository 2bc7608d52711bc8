#pragma once

#include "platform/math/Vector2.h"
#include "platform/base/Reflect.h"

#include <string>

// A length on the screen. It is written in scaled pixels, those of the screen that the game was designed on, and may have
// a least size in millimetres, so that fingers can hit it on small screens. As a float it is the length in pixels.
struct Dimension {
    static constexpr float InchToMillimeter = 25.4f;
    static constexpr float StandardMonitorDpi = 133;

    float NominalInSp = 0;
    float MinimumInMm = 0; // 0 is none

    Dimension() = default;
    constexpr Dimension(float nominalInSp, float minimumInMm) : NominalInSp(nominalInSp), MinimumInMm(minimumInMm) {}
    Dimension(float pixels) { SetActualValue(pixels); }
    operator float() const { return ActualValue(); }

    float ActualValue() const;
    // Without a least size from then on.
    void SetActualValue(float pixels);
    // Unless it has this length already.
    static void Assign(Dimension& dimension, float pixels);

    // Pixels of this screen for each scaled pixel and each millimetre.
    inline static float ScaledPixelScale = 1;
    inline static float MillimeterPixelScale = StandardMonitorDpi / InchToMillimeter;
    // After the screen has changed.
    static void RecalculateScalingData();

    static float ScreenDpi() { return screenDpi; }
    static float ScreenHeightInMillimeters();
    static float ScreenWidthInMillimeters();
    static float ScreenDiagonalInMillimeters();

    // Despite their names these two count pixels of the screen.
    static float ScaledPixelsToMillimeters(float pixels) { return pixels / screenDpi * InchToMillimeter; }
    static float MillimetersToScaledPixels(float millimeters) { return screenDpi * millimeters / InchToMillimeter; }
    static float ScaledPixelsToReal(float scaledPixels) { return ScaledPixelScale * scaledPixels; }
    static float RealPixelsToScaled(float pixels) { return pixels / ScaledPixelScale; }

    static std::string GetScreenProperties();
    std::string ToString() const;

    // Screen files write a length as its scaled pixels alone: height=112.
    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.Field("NominalInSp", &Dimension::NominalInSp).Field("MinimumInMm", &Dimension::MinimumInMm).ShortForm(&ParseShortForm);
    }
    static bool ParseShortForm(std::string_view word, void* dimension);

private:
    inline static float screenDpi = StandardMonitorDpi;
    // 0 until they are asked for.
    inline static float screenHeightInMillimeters = 0;
    inline static float screenWidthInMillimeters = 0;
    inline static float screenDiagonalInMillimeters = 0;
};
