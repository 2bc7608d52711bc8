#pragma once

#include "squad/cards/PlayerRenderer.h"
#include "ui/lists/NBaseList.h"

// Footballers' cards in every state: assets/squad/gallery/cards.template. And one or two of them in their popup.
class GalleryCards final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    std::string popup; // calm, rising, last, locked, keeper, comparison
    Ref<NBaseList> onPitch;
    Ref<NBaseList> inList;
    Ref<NBaseList> inPopup;
    Ref<NBaseList> inMatch;

    REFLECTED(GalleryCards);
};
