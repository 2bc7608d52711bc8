#pragma once

#include "engine/components/BehaviourProxy.h"

#include <string>
#include <vector>

class NComponent;
class NComponent6D;
class NGroup;
class NRoot;

// Shows the pages below assets/ui/gallery/ one after the other: what the interface is built from, for those who build
// screens. Its two buttons turn the pages.
class Gallery final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    int PageCount() const { return int(pages.size()); }
    // Goes round.
    void Show(int index);
    const Ref<NRoot>& Page() const { return page; }

protected:
    void HandleStart() override;

private:
    void ShowNext() { Show(current + 1); }
    void ShowPrevious() { Show(current - 1); }

    std::vector<std::string> pages;
    Ref<NComponent> previousButton;
    Ref<NComponent> nextButton;
    int current = 0;
    Ref<NRoot> page;

    REFLECTED(Gallery);
};

// What no file can show: a hint that points at a component, something on a layer above every screen, a thing that turns.
class GalleryExtras final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;
    void HandleUpdate() override;
    void HandleDestroy() override;

private:
    Ref<NComponent> hintTarget;
    std::string hintText;
    Ref<NComponent> topLayerTemplate;
    Ref<NComponent> onTopLayer;
    Ref<NComponent6D> turningHolder;
    std::string turningTemplate;

    REFLECTED(GalleryExtras);
};
