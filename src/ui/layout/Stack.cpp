/*
 * Arranges the children of rows and columns with the same code, in lengths along and across that
 * isVertical maps to height and width. Arrange collects the children, works out the extent across,
 * then the pixels for each share along, and only then the slot of each child; the order matters,
 * as each result goes into the next. Children are resized in a first pass and moved in a second,
 * once the length of the whole stack is known.
 */
#include "ui/layout/Stack.h"

#include "ui/components/NGroup.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/NLayout.h"
#include "ui/layout/NLayoutSettings.h"

// What an arrangement needs of a child, looked up once.
struct Stack::Child {
    NComponent* component;
    const NLayoutSettings* settings;
    const NRelativeSettings* relative; // the same, when it is of that kind
    // Still without the shift for alignAlong, which is known only after the last slot.
    Vector2 place;
};

// Lists that finished arrangements leave to the next ones; an arrangement may start others.
class Stack::Children {
public:
    Children(const NLayout& layout, bool isReversed) {
        // Takes the list out of spare, so that an arrangement started by a child's Resize gets
        // another one.
        if (!spare.empty()) {
            list = std::move(spare.back());
            spare.pop_back();
        }
        for (NComponent* component : layout.GetNTransform()) {
            if (!component || !component->IncludeInLayout())
                continue;
            const NLayoutSettings* settings = component->LayoutSettings().Get();
            // Settings are optional: a child without them takes part with its own size.
            if (!settings || !settings->ShouldLayoutLikeBackground())
                list.push_back({component, settings, dynamic_cast<const NRelativeSettings*>(settings), {}});
        }
        if (isReversed)
            std::reverse(list.begin(), list.end());
    }
    Children(const Children&) = delete;
    ~Children() {
        // Drops the pointers to the components but keeps the capacity for the next user.
        list.clear();
        spare.push_back(std::move(list));
    }

    auto begin() { return list.begin(); }
    auto end() { return list.end(); }
    auto begin() const { return list.begin(); }
    auto end() const { return list.end(); }
    int Count() const { return int(list.size()); }

private:
    std::vector<Child> list;
    inline static std::vector<std::vector<Child>> spare;
};

void Stack::Arrange(const NLayout& layout, const Rect& content) const {
    Children children(layout, isReversed);
    const float contentAlong = isVertical ? content.height : content.width;
    const float contentAcross = isVertical ? content.width : content.height;
    const float extent = Extent(children, contentAcross);
    const float share = Share(children, contentAlong, extent);

    float along = isVertical ? content.y : content.x;
    const float end = along + contentAlong;
    for (Child& child : children) {
        const Lengths slot = LengthsOf(child, share, extent);
        const Vector2 size = isVertical ? Vector2{slot.across, slot.along} : Vector2{slot.along, slot.across};
        // Offsets act inside the slot only: the next child starts after the whole slot, whatever
        // they make of this one.
        const Rect bounds = NLayout::ApplyOffsets(size.x, size.y, {0, 0, size.x, size.y}, child.settings);
        // Half of the free room for each step of the alignment: a slot of 40 in an extent of 100
        // starts at 0, 30 or 60.
        const float across = (extent - slot.across) * 0.5f * float(alignAcross);
        child.place = isVertical ? Vector2{across + bounds.x + content.x, along + bounds.y}
                                 : Vector2{along + bounds.x, across + bounds.y + content.y};
        child.component->Resize(bounds.width, bounds.height);
        along += slot.along + gap;
    }

    // The loop adds a gap after the last child too, which is taken off here. Two slots of 50 with
    // a gap of 10 in a room of 200 leave 90, so the middle shifts them by 45. A stack that is too
    // long gives a negative shift, unless it is aligned to the start.
    const float offset = (end - (along - gap)) * 0.5f * float(alignAlong);
    for (const Child& child : children)
        isVertical ? child.component->MoveTo(child.place.x, child.place.y + offset)
                   : child.component->MoveTo(child.place.x + offset, child.place.y);
}

float Stack::Extent(const Children& children, float contentAcross) const {
    float extent = extentSource == ExtentSource::Children ? 0 : std::max(0.0f, contentAcross);
    if (extentSource != ExtentSource::Parent)
        for (const Child& child : children) {
            // Relative lengths across are left out, since they are themselves a part of the
            // extent.
            if (!child.relative || !Across(*child.relative).IsInitialized())
                extent = std::max(extent, OwnLengths(*child.component).across);
            else if (Across(*child.relative).IsAbsolute())
                extent = std::max(extent, Across(*child.relative).Value());
        }
    // If nothing gave the stack an extent, for example because all children are relative, the room
    // of the parent stands in.
    return Approximately(extent, 0) ? contentAcross : extent;
}

float Stack::Share(const Children& children, float contentAlong, float extent) const {
    const auto hasShare = [this](const Child& child) { return child.relative && Along(*child.relative).IsRelative(); };
    if (std::none_of(children.begin(), children.end(), hasShare))
        return 0;
    float fixed = 0;
    float shares = 0;
    // With 300 pixels, gaps of 10, a fixed child of 80 and shares of 1 and 3, a share gets (300 -
    // 80 - 20) / 4 = 50, and the two children 50 and 150. Passing 0 as the share is harmless, as
    // fixed children don't use it.
    for (const Child& child : children)
        (hasShare(child) ? shares : fixed) += hasShare(child) ? Along(*child.relative).Value() : LengthsOf(child, 0, extent).along;
    if (Approximately(shares, 0))
        return 0;
    return std::max(0.0f, (contentAlong - fixed - gap * float(children.Count() - 1)) / shares);
}

Stack::Lengths Stack::LengthsOf(const Child& child, float share, float extent) const {
    Lengths lengths = OwnLengths(*child.component);
    if (!child.relative)
        return lengths;
    const NRelativeSettings& settings = *child.relative;
    const bool setsAlong = Along(settings).IsInitialized();
    const bool setsAcross = Across(settings).IsInitialized();
    if (setsAlong)
        lengths.along = NLayoutSize::CalculateValue(Along(settings), share);
    if (setsAcross)
        lengths.across = AcrossFromLayout(Across(settings), extent);
    // The ratio fills in a length only when the layout sets exactly one; with both set there is
    // nothing left to derive.
    if (setsAlong != setsAcross && AutofitUtil::LayoutShouldUseAspectRatio(child.component)) {
        if (setsAcross)
            lengths.along = AlongFromAcross(lengths.across, settings.AspectRatio);
        else
            lengths.across = AcrossFromAlong(lengths.along, settings.AspectRatio);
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

// The ratio is width by height: at 2, a column 200 wide gives a height of 100, and a row 100 high
// a width of 200.
float Stack::AlongFromAcross(float across, float aspectRatio) const {
    return isVertical ? across / aspectRatio : across * aspectRatio;
}

float Stack::AcrossFromAlong(float along, float aspectRatio) const {
    return isVertical ? along * aspectRatio : along / aspectRatio;
}
