#pragma once

#include "engine/components/BehaviourProxy.h"

class VersionSettings;

// Stands in the root scene and leads from the game's start to the first scene that is played. The game comes back here
// when it has lost its server.
class ApplicationStarterTX final : public Kavrin::Util::EngineLib::BehaviourProxy {
protected:
    void HandleStart() override;

private:
    static void InitializeAnalytics();
    static void FetchDynamicSettings();
    // Gets the settings from before the answer.
    static void HandleDynamicSettings(const VersionSettings& oldVersions, bool success);

    REFLECTED(ApplicationStarterTX);
};
