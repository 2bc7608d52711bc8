#include "ui/addons/FontSizeSyncAddon.h"

#include "ui/components/NComponent.h"
#include "ui/render/text/UILabel.h"

namespace Kavrin::Gui::Addons {

namespace {

// By key. The addresses stay, since labels subscribe to them.
auto& SyncGroupInfo() {
    static auto& groups = *new std::map<std::string, Ptr<FontSizeSyncAddon::FontSizeSyncGroup>>;
    return groups;
}

} // namespace

DESCRIBE(FontSizeSyncAddon) {
    type.Base<AddonEventDispatcher<NComponent>>().PrivateField("syncKey", &FontSizeSyncAddon::syncKey);
}

const Ref<UILabel>& FontSizeSyncAddon::Label() {
    if (!label && MyComponentExists())
        label = MyComponent()->Label();
    return label;
}

void FontSizeSyncAddon::HandleStart() { JoinGroup(); }

void FontSizeSyncAddon::HandleDestroy() {
    SetSyncKey({});
    AddonEventDispatcher::HandleDestroy();
}

void FontSizeSyncAddon::SetSyncKey(const std::optional<std::string>& value) {
    if (syncKey && syncKey == value)
        return;
    LeaveGroup();
    syncKey = value;
    JoinGroup();
    if (MyComponentExists() && Label())
        label->MarkAsChanged(true);
}

void FontSizeSyncAddon::JoinGroup() {
    if (!syncKey || !Label())
        return;
    Ptr<FontSizeSyncGroup>& group = SyncGroupInfo()[*syncKey];
    if (!group)
        group = MakePtr<FontSizeSyncGroup>();
    group->Add(label);
}

void FontSizeSyncAddon::LeaveGroup() {
    const auto group = syncKey ? SyncGroupInfo().find(*syncKey) : SyncGroupInfo().end();
    if (group == SyncGroupInfo().end())
        return;
    group->second->Remove(label);
    if (group->second->IsEmpty())
        SyncGroupInfo().erase(group);
}

bool FontSizeSyncAddon::CanUseAddon(const UILabel& label) { return label.FontSizeShrinkingAllowed(); }

bool FontSizeSyncAddon::IsSafeToUseAddon(const UILabel& label) {
    return CanUseAddon(label) && !label.FitToTextHorizontally() && !label.FitToTextVertically();
}

void FontSizeSyncAddon::FontSizeSyncGroup::Add(const Ref<UILabel>& label) {
    if (std::ranges::find(labelList, label) != labelList.end())
        return;
    labelList.push_back(label);
    label->MyComponent()->Subscribe(UILabel::TextProcessingFinished,
                                    Bind<&FontSizeSyncGroup::UpdateLabelsInGroup>(this));
}

void FontSizeSyncAddon::FontSizeSyncGroup::Remove(const Ref<UILabel>& label) {
    // Also those that are gone.
    std::erase_if(labelList, [&](const Ref<UILabel>& known) { return !known || known == label; });
    if (label) {
        label->SetForcedFontSize({});
        if (label->MyComponentExists())
            label->MyComponent()->Unsubscribe(UILabel::TextProcessingFinished,
                                              Bind<&FontSizeSyncGroup::UpdateLabelsInGroup>(this));
    }
    UpdateLabelsInGroup();
}

void FontSizeSyncAddon::FontSizeSyncGroup::UpdateLabelsInGroup() {
    std::erase_if(labelList, [](const Ref<UILabel>& label) { return !label; });
    if (updateInProgress || labelList.empty())
        return;
    updateInProgress = true;
    const std::unique_ptr<bool, void (*)(bool*)> end(&updateInProgress, [](bool* flag) { *flag = false; });
    const std::vector<Ref<UILabel>> labels = labelList;
    int size = labels.front()->FontSize();
    for (const Ref<UILabel>& label : labels) {
        label->ProcessTextImmediately();
        size = std::min(size, label->MaxPossiblePrintFontSize());
    }
    for (const Ref<UILabel>& label : labels) {
        if (label->PrintFontSize() == size)
            continue;
        label->SetForcedFontSize(size);
        label->MarkAsChanged(true);
        label->ProcessTextImmediately();
    }
}

} // namespace Kavrin::Gui::Addons
