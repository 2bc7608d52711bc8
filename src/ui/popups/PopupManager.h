#pragma once

#include "engine/singletons/GenericSingleton.h"
#include "platform/scene/Routine.h"
#include "ui/components/NRoot.h"

#include <unordered_map>
#include <vector>

class Popup;
class UIPanel;

// The stack of open popups. Only the top one takes touches; a dark ground lies directly beneath it. All of them go with
// their scene.
class PopupManager : public Kavrin::Util::Singleton::GenericSingleton<PopupManager> {
public:
    static constexpr const char* PopupHolderName = "PopupHolder";

    PopupManager();

    // Puts it on top. Popups do this themselves as they are displayed.
    void OpenPopup(const Ref<NComponent>& newPopup);
    // While it is there nothing else opens: what would leaves again unseen.
    void KeepOnTop(const Ref<NComponent>& popup) { lastPopup = popup; }
    bool MayOpen() const { return !lastPopup; }
    // What the top one's default action is.
    void CloseTopPopup();
    // False when it isn't open.
    bool ClosePopupAndAllAbove(const Ref<NComponent>& popup);
    template <class T>
    bool ClosePopupAndAllAbove() {
        for (std::size_t i = popupList.size(); i-- > 0;)
            if (popupList[i] && popupList[i]->GetComponent<Popup>().template As<T>())
                return ClosePopupAndAllAbove(popupList[i]);
        return false;
    }
    void SignalThatPanelIsAddedToPopup(const Ref<NComponent>& popup);
    // Takes one off that leaves by itself.
    void CleanUp(const Ref<NComponent>& popup);
    void Clear();

    bool PopupsAreActive() const { return !popupList.empty(); }
    bool IsAnyPopupOpened() const;
    bool IsPopupOpened(const Ref<NComponent>& popup) const { return IndexOf(popup).has_value(); }
    Ref<NComponent> TopPopup() const { return popupList.empty() ? nullptr : popupList.back(); }
    Ref<Popup> TopPopupAddon() const;
    // The top one but for notices: the one that takes touches.
    Ref<NComponent> PopupInUse() const;
    // From the bottom up.
    const std::vector<Ref<NComponent>>& OpenedPopups() const { return popupList; }
    // Popups are made below it.
    const Ref<NRoot>& PopupHolder();
    int MaxPanelDepth() const;
    Ref<NComponent> NextPopup(const Ref<NComponent>& popup) const;
    Ref<NComponent> BehindPopup(const Ref<NComponent>& popup) const;
    // As its template has it.
    int GetOriginalDepth(const UIPanel& panel);
    Ref<NComponent> FindParentPopup(const UIPanel& panel) const;
    Routine WaitForNoPopups(float recheckIntervalSeconds = 0);

private:
    std::optional<std::size_t> IndexOf(const Ref<NComponent>& popup) const;
    Ref<NComponent> TopBut(bool (*isPassedOver)(const Ref<NComponent>&)) const;
    void CreateHolder();
    void AddBackground();
    void EnsureHolder();
    void UpdateHolder();
    void ShowGround(bool isShown);
    void AssignDepths(const Ref<NComponent>& popup, std::size_t position);
    void OnPopupClosed(Kavrin::Util::EventManagement::EventManager::EventArgs& args);
    void OnSceneLoaded();

    std::vector<Ref<NComponent>> popupList;
    Ref<NComponent> lastPopup;
    Ref<NRoot> popupHolder;
    int firstFreePanelDepth = 0;
    int groundHidden = -10; // in this frame
    std::unordered_map<int, int> panelOriginalData;
};
