#pragma once

#include "menu/header/Header.h"
#include "menu/navigation/Navigation.h"

// The root of the main menu.
class ApplicationTX final : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher {
public:
    // None outside the main menu.
    static Ref<::Header> Header() { return ::Header::Instance(); }
    static Ref<Kavrin::Torvane::Navigation> Navigation() { return Live() ? Live()->navigation : nullptr; }
    static void Clear();

protected:
    void HandleStart() override;

private:
    static Ref<ApplicationTX>& Live();

    Ref<Kavrin::Torvane::Navigation> navigation;

    REFLECTED(ApplicationTX);
};
