#pragma once

#include "ui/components/Addon.h"
#include "ui/components/Dimension.h"

class NComponent;

// Lets its component follow the size of another one, within limits, unless a layout gives it its size. Its parent is laid
// out again then.
class SyncSizeAddon final : public Addon<NComponent> {
public:
    const Ref<NComponent>& ComponentToSyncWith() const { return componentToSyncWith; }
    void SetComponentToSyncWith(const Ref<NComponent>& value);
    bool SyncWidth() const { return syncWidth; }
    void SetSyncWidth(bool value);
    bool SyncHeight() const { return syncHeight; }
    void SetSyncHeight(bool value);

    // In pixels. New limits count from the next change on.
    float MinWidth() const { return minWidth.ActualValue(); }
    void SetMinWidth(float value) { Dimension::Assign(minWidth, value); }
    float MaxWidth() const { return maxWidth.ActualValue(); }
    void SetMaxWidth(float value) { Dimension::Assign(maxWidth, value); }
    float MinHeight() const { return minHeight.ActualValue(); }
    void SetMinHeight(float value) { Dimension::Assign(minHeight, value); }
    float MaxHeight() const { return maxHeight.ActualValue(); }
    void SetMaxHeight(float value) { Dimension::Assign(maxHeight, value); }

    // Whether the parent's layout leaves the component its size.
    bool SyncEnabled() const;
    void InvalidateSize();

protected:
    void HandleWake() override;
    void HandleStart() override;
    void HandleDestroy() override;

private:
    // Off the other one's lists, and on them again where it follows.
    void Subscribe();
    void Unsubscribe();

    Dimension minWidth{100, 0};
    Dimension maxWidth{300, 0};
    Dimension minHeight{50, 0};
    Dimension maxHeight{100, 0};
    Ref<NComponent> componentToSyncWith;
    bool syncWidth = true;
    bool syncHeight = true;

    REFLECTED(SyncSizeAddon);
};
