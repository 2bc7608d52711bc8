#include "ui/lists/NList.h"

#include "platform/base/Format.h"

DESCRIBE(NList) {
    type.Base<NBaseList>().PrivateField("allRenderers", &NList::allRenderers);
}
DESCRIBE(NFixedList) {
    type.Base<NBaseList>().PrivateField("allRenderers", &NFixedList::allRenderers);
}

Ref<NRenderer> NList::GetRendererForIndex(int index) const {
    if (index < 0 || index >= int(activeRenderers.size()))
        return nullptr;
    const Ref<NRenderer>& renderer = activeRenderers[std::size_t(index)];
    if (renderer && renderer->Index() != index)
        throw InvalidOperationException(
            FormatInvariant("Renderer on position {0} should have index with same value.", index));
    return renderer;
}

void NList::OnStart() {
    NBaseList::OnStart();
    SetupRenderersCount();
    UpdateRenderers();
}

void NList::OnDataProviderChanged() {
    SetupRenderersCount();
    Resize();
    UpdateRenderers();
}

void NList::SetupRenderersCount() {
    std::erase_if(allRenderers, [](const Ref<NRenderer>& renderer) { return !renderer; });
    for (std::size_t i = std::size_t(Count()); i < allRenderers.size(); ++i)
        DeactivateRenderer(allRenderers[i]);
    activeRenderers.clear();
    for (int i = 0; i < Count(); ++i) {
        if (std::size_t(i) < allRenderers.size()) {
            ActivateRenderer(allRenderers[std::size_t(i)]);
        } else {
            const Ref<NRenderer> renderer = CreateRenderer();
            if (!renderer)
                throw InvalidOperationException("The list " + Name() + " has no template for its renderers.");
            renderer->SetName(RendererName(i));
            allRenderers.push_back(renderer);
        }
        allRenderers[std::size_t(i)]->SetIndex(i);
        activeRenderers.push_back(allRenderers[std::size_t(i)]);
    }
}

Ref<NRenderer> NFixedList::GetRendererForIndex(int index) const {
    return index < 0 || index >= int(activeRenderers.size()) ? nullptr : activeRenderers[std::size_t(index)];
}

void NFixedList::OnStart() {
    NBaseList::OnStart();
    activeRenderers = allRenderers;
    for (std::size_t i = 0; i < activeRenderers.size(); ++i) {
        activeRenderers[i]->SetVisibleAndEnabled(true);
        activeRenderers[i]->SetList(this);
        activeRenderers[i]->SetIndex(int(i));
    }
    UpdateRenderers();
}
