#pragma once

#include "platform/base/Ref.h"
#include "platform/math/Vector2.h"

class NComponent;
class NDraggableContentHolder;
class NGridLayout;
class NGroup;
class NHorizontalLayout;
class NVerticalLayout;

// Makes a container as large as its content, and tells whether a layout leaves a component its size.
namespace AutofitUtil {

// Without a layout the first one of the kind on the container or below it is meant. Without any, nothing happens.
void FitToHorizontalLayout(const Ref<NGroup>& container, Ref<NHorizontalLayout> layout = nullptr);
void FitToVerticalLayout(const Ref<NGroup>& container, Ref<NVerticalLayout> layout = nullptr);
float HeightNeededForVerticalLayout(const Ref<NGroup>& container, Ref<NVerticalLayout> layout = nullptr);
// The height for all rows.
void FitToGridLayout(const Ref<NGroup>& container, Ref<NGridLayout> layout = nullptr);
// The width for one full row.
void FitToGridLayoutHorizontally(const Ref<NGroup>& container, Ref<NGridLayout> layout = nullptr);
void FitToWidestChild(const Ref<NGroup>& container);
// Gives a list the height of its items, and the window around it as much more or less. One that isn't laid out takes no room.
void FitWindowToList(const Ref<NGroup>& window, const Ref<NGroup>& list);
void FitChildrenToWidestChild(const Ref<NGroup>& container);

// Scrolls until something in the holder is to be seen.
void MakeSureContentIsVisible(NDraggableContentHolder& holder, const NComponent& content);
void MakeSureContentIsVisibleHorizontal(NDraggableContentHolder& holder, const NComponent& content);
void MakeSureContentIsVisibleVertical(NDraggableContentHolder& holder, const NComponent& content);

// How far it reaches to the right and downwards with all that is below it.
Vector2 ContentSizeWorldSpace(const NComponent& component, bool onlyVisible);
void SetSizeWorldSpace(NComponent& component, const Vector2& size);

struct FreeSizes {
    bool width;
    bool height;
};
bool IncludedInParentLayout(const NComponent* component);
// Which of its sizes no layout and no other component decides.
FreeSizes LayoutAllowsChangingAspectRatio(const NComponent* component);
// The same without one that follows from the aspect ratio.
FreeSizes LayoutAllowsSizeChanges(const NComponent* component);
bool LayoutCanUseAspectRatio(const NComponent* component);
bool LayoutShouldUseAspectRatio(const NComponent* component);

} // namespace AutofitUtil
