#include "ui/screen/Gallery.h"

#include "platform/assets/AssetStore.h"
#include "platform/scene/Time.h"
#include "ui/components/GuiUtil.h"
#include "ui/components/NComponent6D.h"
#include "ui/components/NRoot.h"
#include "ui/input/MouseEvents.h"
#include "ui/layout/NFillAllLayout.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/PointingOverlay.h"
#include "ui/screen/TopLayersManager.h"

DESCRIBE(Gallery) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(Gallery, pages, previousButton, nextButton);
}

void Gallery::HandleStart() {
    SafeSubscribe(previousButton, MouseEvents::OnClick, Bind<&Gallery::ShowPrevious>(this));
    SafeSubscribe(nextButton, MouseEvents::OnClick, Bind<&Gallery::ShowNext>(this));
    Show(0);
}

void Gallery::Show(int index) {
    current = (index + PageCount()) % PageCount();
    if (page)
        Destroy(&page->GetSceneObject());
    page = GuiUtil::InstantiateNComponent(nullptr, "ui/gallery/" + pages[std::size_t(current)]).As<NRoot>();
}

DESCRIBE(GalleryExtras) {
    type.Base<BehaviourProxy>()
        PRIVATE_FIELDS(GalleryExtras, hintTarget, hintText, topLayerTemplate, turningHolder, turningTemplate);
}

void GalleryExtras::HandleStart() {
    if (hintTarget)
        HintOverlay::Instance().ShowHintAtNComponent(hintTarget, hintText, false);
    if (topLayerTemplate) {
        const Ref<NGroup> layer = TopLayersManager::GetLayerHolder(PanelDepths::Instance().ToastLayer);
        layer->SetLayout<NFillAllLayout>();
        onTopLayer = GuiUtil::InstantiateNComponent(layer, topLayerTemplate);
        layer->ForceResize();
    }
    if (turningHolder)
        turningHolder->InstantiateTemplate(turningTemplate);
}

void GalleryExtras::HandleUpdate() {
    constexpr float DegreesPerSecond = 40;
    if (turningHolder && turningHolder->Object3dRoot())
        turningHolder->Object3dRoot()->GetTransform().Rotate({0, 1, 0}, DegreesPerSecond * Time::Delta());
}

void GalleryExtras::HandleDestroy() {
    if (hintTarget)
        HintOverlay::Instance().HideHint(false);
    if (onTopLayer)
        Destroy(&onTopLayer->GetSceneObject());
    BehaviourProxy::HandleDestroy();
}
