#pragma once

#include "ui/components/AddonEventDispatcher.h"

#include <optional>
#include <string>

class NComponent;
class UILabel;

namespace Kavrin::Gui::Addons {

// Labels with the same key print at one font size: the largest at which all of them fit.
class FontSizeSyncAddon final : public AddonEventDispatcher<NComponent> {
public:
    class FontSizeSyncGroup {
    public:
        void Add(const Ref<UILabel>& label);
        void Remove(const Ref<UILabel>& label);
        bool IsEmpty() const { return labelList.empty(); }
        void UpdateLabelsInGroup();
        const Lifetime& GetLifetime() const { return lifetime; }

    private:
        Lifetime lifetime;
        std::vector<Ref<UILabel>> labelList;
        bool updateInProgress = false;
    };

    // None when the component draws something else.
    const Ref<UILabel>& Label();
    // None is in no group.
    const std::optional<std::string>& SyncKey() const { return syncKey; }
    void SetSyncKey(const std::optional<std::string>& value);

    static bool CanUseAddon(const UILabel& label);
    // Also when the label is as large as its text.
    static bool IsSafeToUseAddon(const UILabel& label);

protected:
    void HandleStart() override;
    void HandleDestroy() override;

private:
    void JoinGroup();
    void LeaveGroup();

    Ref<UILabel> label;
    std::optional<std::string> syncKey = "defaultGroup";

    REFLECTED(FontSizeSyncAddon);
};

} // namespace Kavrin::Gui::Addons
