#pragma once

#include "ui/dragging/DropTargetAddon.h"

// Shows the card that was dropped onto it.
class GallerySlot final : public DropTargetAddon {
public:
    bool CanDropDraggableObject(const Ref<NComponent>& component) const override;

protected:
    void HandleStart() override;

private:
    void Take(EventArgs& args);

    std::string accepts; // a sprite's name; none: all
    Ref<NComponent> card;

    REFLECTED(GallerySlot);
};
