#pragma once

#include "menu/HomeSubScreen.h"

class ListDots;
class NScrollableList;
struct ArenaInfo;

// The home screen's part where the player picks an arena and looks for a rival in it.
class ChooseArenaGroup final : public HomeSubScreen {
public:
    void Initialize(const Ptr<EventInfo>& event = nullptr) override;

private:
    void UpdateUI();
    void OnEnterArena(EventArgs& args);
    static void OnSearchAnswered(const Ptr<ArenaInfo>& arena, bool hasBegun);

    Ref<NScrollableList> LstChoseArena;
    Ref<ListDots> dots;
    Ref<NGroup> slotsFull; // who wins now finds no place for his pack

    REFLECTED(ChooseArenaGroup);
};
