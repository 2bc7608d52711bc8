#include "events/tutorial/NGroupExtensions.h"

#include "core/logger/NLog.h"
#include "events/tutorial/HighlightRenderer.h"
#include "settings/game/VisualSettings.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/render/images/UISprite.h"

using Highlights = std::vector<std::pair<Ref<NGroup>, Ref<HighlightRenderer>>>;

// Without those whose groups have gone.
static Highlights& AllHighlights() {
    static auto& all = *new Highlights;
    std::erase_if(all, [](const auto& entry) { return !entry.first || !entry.second; });
    return all;
}

static Highlights::iterator Find(const Ref<NGroup>& group) {
    Highlights& all = AllHighlights();
    return std::find_if(all.begin(), all.end(), [&group](const auto& entry) { return entry.first == group; });
}

Ref<HighlightRenderer> NGroupExtensions::AddHighlight(const Ref<NGroup>& group, const Ref<UISprite>& background) {
    if (!group->HasPanelAddon()) {
        NLog::Logger().Error("The group on which you want to add highlight has to have panel addon");
        return nullptr;
    }
    if (const auto found = Find(group); found != AllHighlights().end())
        return found->second;
    const Ref<HighlightRenderer> original = VisualSettings::I()->HighlightTemplate->GetComponent<HighlightRenderer>();
    const Ref<HighlightRenderer> highlight = GuiUtil::InstantiateNComponent(group, original);
    const Ref<NComponent> ground = background->GetComponent<NComponent>();
    highlight->Resize(ground->Width(), ground->Height());
    highlight->GetPanelAddon()->SetDepth(group->GetPanelAddon()->Depth() - 1);
    group->ForceResize();
    highlight->Initialize(background);
    AllHighlights().emplace_back(group, highlight);
    return highlight;
}

void NGroupExtensions::RemoveHighlightIfExists(const Ref<NGroup>& group) {
    const auto found = Find(group);
    if (found == AllHighlights().end())
        return;
    found->second->StopAllRoutines();
    Destroy(&found->second->GetSceneObject());
    AllHighlights().erase(found);
}
