#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/base/Reflect.h"
#include "platform/base/Ref.h"
#include "platform/math/Vector2.h"

#include <functional>
#include <string_view>
#include <vector>

class HintRenderer;
class NComponent;
class NGroup;

// Opens hints, boxes that point at something, and closes them as each one wants it. Behind one that must be answered by a tap
// lies something unseen that catches it.
class HintController final : public Kavrin::Util::Singleton::GenericSingleton<HintController> {
public:
    enum class CloseStrategy { OnDisablerClicked = 0, Custom = 1, AnyClick = 2, AnyClickOrDrag = 3 };

    // The anchor is a point of the hints' layer, from its upper left corner.
    Ref<HintRenderer> Show(Value data, std::string_view templatePath, const Vector2& anchorPoint);
    // The newest one.
    Ref<HintRenderer> TopHint() const;
    void Close(const Ref<HintRenderer>& hint);
    // Without force only those that wait for a tap.
    void CloseAll(bool force);

    static Ref<NGroup> GetHolder();
    void RemoveDeadRenderers();
    void RefreshBackgroundDisabler();

private:
    void CloseAllHints(const std::function<bool(const HintRenderer&)>& matches);
    void ActivateDisabler();
    void OnDisablerClicked() { CloseAll(false); }

    std::vector<Ref<HintRenderer>> activeHints; // the newest one last
    Ref<NComponent> backgroundDisabler;

    REFLECT_NESTED_ENUM(CloseStrategy, OnDisablerClicked, Custom, AnyClick, AnyClickOrDrag);
};
