#include "tools/gallery/GallerySlot.h"

#include "ui/render/images/UISprite.h"

DESCRIBE(GallerySlot) {
    type.Base<DropTargetAddon>().PrivateField("accepts", &GallerySlot::accepts).PrivateField("card", &GallerySlot::card);
}

bool GallerySlot::CanDropDraggableObject(const Ref<NComponent>& component) const {
    const Ref<UISprite> sprite = component ? component->Sprite() : nullptr;
    return sprite && (accepts.empty() || sprite->SpriteName() == accepts);
}

void GallerySlot::HandleStart() {
    DropTargetAddon::HandleStart();
    SafeSubscribe(Ref<IEventDispatcher>(MyComponent()), DroppedOn, Bind<&GallerySlot::Take>(this));
}

void GallerySlot::Take(EventArgs& args) {
    const Ref<NComponent>& source = dynamic_cast<DroppedOnEventArgs&>(args).SourceComponent;
    card->Sprite()->SetSpriteName(source->Sprite()->SpriteName());
    card->SetVisible(true);
}
