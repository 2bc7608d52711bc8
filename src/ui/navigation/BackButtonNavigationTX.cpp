/*
 * Narrows the base class's choice to components that want the key at the moment, and lets the
 * settings decide between quitting and going to the background.
 */
#include "ui/navigation/BackButtonNavigationTX.h"

#include "settings/modules/OptionalModulesSettingsZU.h"

std::function<bool(const NComponent&)>& BackButtonNavigationTX::WantsTheKey() {
    // Created on first use and never destroyed, so it stays usable during static destruction.
    static auto& wants = *new std::function<bool(const NComponent&)>;
    return wants;
}

bool BackButtonNavigationTX::ShouldGoToBackgroundOnClose() const {
    const auto* const settings = dynamic_cast<OptionalModulesSettingsZU*>(&OptionalModulesSettings::Instance());
    return settings && settings->ShouldGoToBackgroundOnClose;
}

Ref<NComponent> BackButtonNavigationTX::GetComponentWithHigherPriority(const Ref<NComponent>& component1,
                                                                       const Ref<NComponent>& component2) const {
    // An unwilling component becomes null, which the base comparison passes over. While
    // WantsTheKey holds no function, nobody is filtered out.
    const auto wanting = [](const Ref<NComponent>& component) {
        return component && (!WantsTheKey() || WantsTheKey()(*component)) ? component : nullptr;
    };
    return BackButtonNavigation::GetComponentWithHigherPriority(wanting(component1), wanting(component2));
}
