/*
 * Makes a component follow another one's width, height or both. Subscribe hooks the component's
 * own SyncWidth and SyncHeight onto the other's resize actions, and InvalidateSize passes on the
 * present size without waiting for a resize. Sizes go over as they are; the limits aren't applied
 * here.
 */
#include "ui/addons/SyncSizeAddon.h"

#include "ui/components/NGroup.h"
#include "ui/layout/NLayout.h"

DESCRIBE(SyncSizeAddon) {
    type.Base<Addon>()
        PRIVATE_FIELDS(SyncSizeAddon, minWidth, maxWidth, minHeight, maxHeight, componentToSyncWith, syncWidth,
                       syncHeight);
}

void SyncSizeAddon::HandleWake() {
    if (MyComponentExists())
        MyComponent()->SetSyncSizeAddon(this);
}

void SyncSizeAddon::HandleStart() {
    Addon::HandleStart();
    Subscribe();
    InvalidateSize();
}

void SyncSizeAddon::HandleDestroy() {
    // The other component's actions were bound to a plain pointer to the follower, so they have to
    // go while it still exists.
    Unsubscribe();
    Addon::HandleDestroy();
}

void SyncSizeAddon::SetComponentToSyncWith(const Ref<NComponent>& value) {
    if (value == componentToSyncWith)
        return;
    // Must come before the assignment, for Unsubscribe finds the old actions through
    // componentToSyncWith.
    Unsubscribe();
    componentToSyncWith = value;
    Subscribe();
    InvalidateSize();
}

void SyncSizeAddon::SetSyncWidth(bool value) {
    syncWidth = value;
    Subscribe();
    InvalidateSize();
}

void SyncSizeAddon::SetSyncHeight(bool value) {
    syncHeight = value;
    Subscribe();
    InvalidateSize();
}

void SyncSizeAddon::Subscribe() {
    // Clearing first prevents double actions and also drops a dimension that was just switched
    // off.
    Unsubscribe();
    if (!componentToSyncWith || !MyComponentExists())
        return;
    NBaseComponent* const follower = MyComponent().Get();
    if (syncHeight)
        componentToSyncWith->AddResizeHeightAction(Bind<&NBaseComponent::SyncHeight>(follower));
    if (syncWidth)
        componentToSyncWith->AddResizeWidthAction(Bind<&NBaseComponent::SyncWidth>(follower));
}

void SyncSizeAddon::Unsubscribe() {
    if (!componentToSyncWith || !MyComponentExists())
        return;
    NBaseComponent* const follower = MyComponent().Get();
    componentToSyncWith->RemoveResizeHeightAction(Bind<&NBaseComponent::SyncHeight>(follower));
    componentToSyncWith->RemoveResizeWidthAction(Bind<&NBaseComponent::SyncWidth>(follower));
}

// True without a parent, outside the layout, or under a layout type that leaves child sizes open.
// The component must exist.
bool SyncSizeAddon::SyncEnabled() const {
    const Ref<NComponent> component = MyComponent();
    const Ref<NGroup> parent = component->Parent();
    return !parent || !component->IncludeInLayout() ||
           !LayoutExtensions::IsChildSizeDefinedByLayout(parent->Layout()->LayoutType());
}

void SyncSizeAddon::InvalidateSize() {
    if (!componentToSyncWith || !MyComponentExists())
        return;
    if (syncHeight)
        MyComponent()->SyncHeight(componentToSyncWith->Height());
    if (syncWidth)
        MyComponent()->SyncWidth(componentToSyncWith->Width());
}
