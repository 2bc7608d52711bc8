/*
 * Finds the settings class that belongs to a layout class in a fixed table, and gives a component
 * new settings that suit its parent's layout. Apart from that, it can lay a component along the
 * line between two points by turning, moving and, if wanted, stretching it.
 */
#include "ui/layout/LayoutSettingsUtil.h"

#include "ui/components/NGroup.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/layout/NAspectRatioLayout.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/layout/NGridLayout.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/layout/NIsometricGridLayout.h"
#include "ui/layout/NVerticalLayout.h"

// Compares addresses of type objects, so only the exact class is found; a class derived from a
// listed one gives null.
static const Type* FindSettingsFor(const Type& layoutClass) {
    // Built at the first call and never destroyed, so it stays usable while other statics are torn
    // down.
    static const auto& layoutToLayoutSettings = *new std::unordered_map<const Type*, const Type*>{
        {&TypeOf<NAbsoluteLayout>(), &TypeOf<NLayoutSettings>()},
        {&TypeOf<NHorizontalLayout>(), &TypeOf<NRelativeSettings>()},
        {&TypeOf<NVerticalLayout>(), &TypeOf<NRelativeSettings>()},
        {&TypeOf<NFillAllLayout>(), &TypeOf<NFillAllLayoutSettings>()},
        {&TypeOf<NGridLayout>(), &TypeOf<NLayoutSettings>()},
        {&TypeOf<NIsometricGridLayout>(), &TypeOf<NLayoutSettings>()},
        {&TypeOf<NAspectRatioLayout>(), &TypeOf<NAspectRatioLayoutSettings>()},
    };
    const auto found = layoutToLayoutSettings.find(&layoutClass);
    return found == layoutToLayoutSettings.end() ? nullptr : found->second;
}

const Type& LayoutSettingsUtil::GetAppropriateLayoutSettings(const Type& layoutClass) {
    if (const Type* settings = FindSettingsFor(layoutClass))
        return *settings;
    throw ArgumentException(layoutClass.SimpleName() + " has no layout settings", "layoutClass");
}

Ref<NLayoutSettings> LayoutSettingsUtil::AddAppropriateLayoutSettings(NComponent& component) {
    const Ref<NGroup> parent = component.Parent();
    const Type* settings = parent ? FindSettingsFor(RuntimeTypeOf(*parent->Layout())) : nullptr;
    // Checked before anything is removed, so a component without a matching layout above it keeps
    // its old settings.
    if (!settings)
        return nullptr;
    component.RemoveAllSettings();
    return component.AddSettings(*settings).As<NLayoutSettings>();
}

void FreeLayoutUtil::AlignComponent(NComponent& component, const Vector2& startPoint, const Vector2& endPoint,
                                    bool toBottom, bool resize) {
    const Vector2 line = endPoint - startPoint;
    // The factor turns radians into degrees: a line of (100, 100) gives about 0.785, thus 45.
    component.GetTransform().SetLocalRotation(Quaternion::Euler({0, 0, std::atan2(line.y, line.x) * 57.29578f}));
    // The vector (-y, x) stands at a right angle to the line. For a line of (100, 0) from the
    // origin and a height of 20 the start becomes (0, 20), and MoveTo gets (0, -20), since it
    // takes y with the opposite sign.
    const Vector2 start = toBottom ? startPoint + Normalized(Vector2{-line.y, line.x}) * component.Height() : startPoint;
    component.MoveTo(start.x, -start.y);
    if (resize)
        component.Resize(Length(line), component.Height());
}
