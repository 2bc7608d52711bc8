#pragma once

#include "engine/components/BehaviourProxy.h"

// Opens the result of a match of two with a sample, or fills the list beside it with a row for each state.
class GalleryDuels final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    void ShowFriends();
    void ShowTable();

    std::string what; // won, pack, full, lost, level, friend, sent, answered; friends, table

    REFLECTED(GalleryDuels);
};
