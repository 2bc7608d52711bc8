#pragma once

#include "ui/navigation/BackButtonNavigation.h"

#include <functional>

// The game's rule: popups and a match always get the back key, the menu only while there is a step to go back.
class BackButtonNavigationTX final : public BackButtonNavigation {
public:
    // Whether a registered component wants the key at the moment; start-up fills it.
    static std::function<bool(const NComponent&)>& WantsTheKey();

    bool IsHandlingBackButtonClickAllowedByAnyRegisteredComponent() const override { return true; }
    bool ShouldGoToBackgroundOnClose() const override;

protected:
    Ref<NComponent> GetComponentWithHigherPriority(const Ref<NComponent>& component1,
                                                   const Ref<NComponent>& component2) const override;
};
