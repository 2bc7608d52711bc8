#include "ui/layout/Stack.h"

#include "ui/components/NGroup.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/NLayoutSettings.h"

// None when the component has settings of another kind.
static const NRelativeSettings* RelativeSettingsOf(const NComponent& component) {
    return dynamic_cast<const NRelativeSettings*>(component.LayoutSettings().Get());
}

// Lists that finished arrangements leave to the next ones; an arrangement may start others.
class TakenPlaces {
public:
    TakenPlaces() {
        if (!spare.empty()) {
            places = std::move(spare.back());
            spare.pop_back();
        }
    }
    TakenPlaces(const TakenPlaces&) = delete;
    ~TakenPlaces() {
        places.clear();
        spare.push_back(std::move(places));
    }

    std::vector<Vector2> places;

private:
    inline static std::vector<std::vector<Vector2>> spare;
};

template <class Visitor>
void Stack::ForEachChild(const NLayout& layout, const Visitor& visit) const {
    const NTransform& children = layout.GetNTransform();
    for (int i = 0; i < children.Count(); ++i)
        if (NComponent* child = children[isReversed ? children.Count() - 1 - i : i]; NLayout::ShouldLayoutComponent(child))
            visit(*child);
}

void Stack::Arrange(const NLayout& layout, const Rect& content) const {
    const float contentAlong = isVertical ? content.height : content.width;
    const float contentAcross = isVertical ? content.width : content.height;
    const float extent = Extent(layout, contentAcross);
    const float share = Share(layout, contentAlong, extent);

    TakenPlaces taken;
    float along = isVertical ? content.y : content.x;
    const float end = along + contentAlong;
    ForEachChild(layout, [&](NComponent& child) {
        const Lengths slot = LengthsOf(child, share, extent);
        const Vector2 size = isVertical ? Vector2{slot.across, slot.along} : Vector2{slot.along, slot.across};
        const Rect bounds = NLayout::ApplyOffsets(size.x, size.y, child, &NLayout::FillAvailableSpace);
        const float across = (extent - slot.across) * 0.5f * float(alignAcross);
        taken.places.push_back(isVertical ? Vector2{across + bounds.x + content.x, along + bounds.y}
                                          : Vector2{along + bounds.x, across + bounds.y + content.y});
        child.Resize(bounds.width, bounds.height);
        along += slot.along + gap;
    });

    const float offset = (end - (along - gap)) * 0.5f * float(alignAlong);
    std::size_t index = 0;
    ForEachChild(layout, [&](NComponent& child) {
        if (index >= taken.places.size())
            return; // one that came in the meantime
        const Vector2 place = taken.places[index++];
        isVertical ? child.MoveTo(place.x, place.y + offset) : child.MoveTo(place.x + offset, place.y);
    });
}

float Stack::Extent(const NLayout& layout, float contentAcross) const {
    float extent = extentSource == ExtentSource::Children ? 0 : std::max(0.0f, contentAcross);
    if (extentSource != ExtentSource::Parent)
        ForEachChild(layout, [&](const NComponent& child) {
            const NRelativeSettings* settings = RelativeSettingsOf(child);
            if (!settings || !Across(*settings).IsInitialized())
                extent = std::max(extent, OwnLengths(child).across);
            else if (Across(*settings).IsAbsolute())
                extent = std::max(extent, Across(*settings).Value());
        });
    return Approximately(extent, 0) ? contentAcross : extent;
}

float Stack::Share(const NLayout& layout, float contentAlong, float extent) const {
    float fixed = 0;
    float shares = 0;
    int count = 0;
    ForEachChild(layout, [&](const NComponent& child) {
        ++count;
        const NRelativeSettings* settings = RelativeSettingsOf(child);
        if (settings && Along(*settings).IsInitialized())
            (Along(*settings).IsAbsolute() ? fixed : shares) += Along(*settings).Value();
        else if (settings && Across(*settings).IsInitialized() && AutofitUtil::LayoutShouldUseAspectRatio(&child))
            fixed += AlongFromAcross(AcrossFromLayout(Across(*settings), extent), settings->AspectRatio);
        else
            fixed += OwnLengths(child).along;
    });
    if (Approximately(shares, 0))
        return 0;
    return std::max(0.0f, (contentAlong - fixed - gap * float(count - 1)) / shares);
}

Stack::Lengths Stack::LengthsOf(const NComponent& child, float share, float extent) const {
    Lengths lengths = OwnLengths(child);
    const NRelativeSettings* settings = RelativeSettingsOf(child);
    if (!settings)
        return lengths;
    const bool setsAlong = Along(*settings).IsInitialized();
    const bool setsAcross = Across(*settings).IsInitialized();
    if (setsAlong)
        lengths.along = NLayoutSize::CalculateValue(Along(*settings), share);
    if (setsAcross)
        lengths.across = AcrossFromLayout(Across(*settings), extent);
    if (setsAlong != setsAcross && AutofitUtil::LayoutShouldUseAspectRatio(&child)) {
        if (setsAcross)
            lengths.along = AlongFromAcross(lengths.across, settings->AspectRatio);
        else
            lengths.across = AcrossFromAlong(lengths.along, settings->AspectRatio);
    }
    return lengths;
}

Stack::Lengths Stack::OwnLengths(const NComponent& child) const {
    return isVertical ? Lengths{child.Height(), child.Width()} : Lengths{child.Width(), child.Height()};
}

const NLayoutSize& Stack::Along(const NRelativeSettings& settings) const {
    return isVertical ? settings.Height : settings.Width;
}

const NLayoutSize& Stack::Across(const NRelativeSettings& settings) const {
    return isVertical ? settings.Width : settings.Height;
}

float Stack::AcrossFromLayout(const NLayoutSize& size, float extent) {
    return size.IsRelative() && !Approximately(extent, 0) ? size.Value() * extent : size.Value();
}

float Stack::AlongFromAcross(float across, float aspectRatio) const {
    return isVertical ? across / aspectRatio : across * aspectRatio;
}

float Stack::AcrossFromAlong(float along, float aspectRatio) const {
    return isVertical ? along * aspectRatio : along / aspectRatio;
}
