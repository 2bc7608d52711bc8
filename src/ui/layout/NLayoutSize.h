#pragma once

#include "ui/components/Dimension.h"

// A length that a layout works out: absolute, or a share of the room there is. Screen files write 20 or 50%.
struct NLayoutSize {
    enum class SizeType { NotInitialized = 0, Absolute = 1, Relative = 2 };

    SizeType Type = SizeType::NotInitialized;
    float RelativeSizeValue = 0;
    Dimension AbsoluteSizeValue;

    bool IsInitialized() const { return Type != SizeType::NotInitialized; }
    bool IsAbsolute() const { return Type == SizeType::Absolute; }
    bool IsRelative() const { return Type == SizeType::Relative; }

    // Pixels or a fraction.
    float Value() const { return IsAbsolute() ? AbsoluteSizeValue.ActualValue() : RelativeSizeValue; }
    // In pixels; 0 when it isn't set.
    static float CalculateValue(const NLayoutSize& size, float referentSize) {
        return size.IsRelative() ? size.Value() * referentSize : size.IsAbsolute() ? size.Value() : 0;
    }

    // Nobody lays anything out after these: call ForceResize of the parent.
    void Set(SizeType newType, float value);
    void SetAbsolute(float pixels) { Set(SizeType::Absolute, pixels); }
    void SetRelative(float fraction) { Set(SizeType::Relative, fraction); }
    void SetAbsoluteDimension(const Dimension& value) {
        Type = SizeType::Absolute;
        AbsoluteSizeValue = value;
    }
    void SetInactive();

    // Lengths that come to the same number of pixels are equal.
    friend bool operator==(const NLayoutSize& left, const NLayoutSize& right) {
        return left.Type == right.Type && (!left.IsInitialized() || left.Value() == right.Value());
    }
    std::size_t GetHashCode() const;

    REFLECT_NESTED_ENUM(SizeType, NotInitialized, Absolute, Relative);
    template <class Builder>
    static void DescribeOwnType(Builder& type) {
        type.Field("Type", &NLayoutSize::Type)
            .Field("RelativeSizeValue", &NLayoutSize::RelativeSizeValue)
            .Field("AbsoluteSizeValue", &NLayoutSize::AbsoluteSizeValue)
            .ShortForm(&ParseShortForm);
    }
    static bool ParseShortForm(std::string_view word, void* size);
};
