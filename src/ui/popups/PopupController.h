#pragma once

#include "engine/components/BehaviourProxy.h"
#include "platform/scene/Routine.h"

#include <functional>
#include <vector>

// Popups that open by themselves, one after the other, and only in the menu while nothing else is open: news, offers, rewards.
class PopupController final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    class PopupData {
    public:
        virtual ~PopupData() = default;

        virtual void Show() = 0;
        // Still worth it.
        virtual bool IsValid() const = 0;
    };

    // What it asks about things above the interface; start-up fills it.
    struct Hooks {
        std::function<bool()> isOnMainScene;
        std::function<bool()> isTutorialFinished;
    };
    static Hooks& GetHooks();

    // None before there is one. It survives scene changes.
    static const Ref<PopupController>& Instance() { return Live(); }

    void ShowPopup(Ptr<PopupData> data, bool setToBeFirst = false);
    static bool AllConditionsFulfilled();

protected:
    void HandleStart() override;

private:
    static Ref<PopupController>& Live();
    Routine DisplayPopups();

    std::vector<Ptr<PopupData>> popupDatas;
    RoutineHandle display;

    REFLECTED(PopupController);
};
