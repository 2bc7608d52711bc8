#pragma once

#include "engine/components/BehaviourProxy.h"

class UISprite;
class VersionSettings;

// Stands in the root scene and leads from the game's start to the first scene that is played. The game comes back here
// when it has lost its server.
class ApplicationStarterTX final : public Kavrin::Util::EngineLib::BehaviourProxy {
public:
    Ref<SceneObject> soundManagerTemplate;
    Ref<UISprite> spinner;

    // Asks first. For developers.
    static void SkipTutorials();

protected:
    void HandleStart() override;

private:
    static void InitializeAnalytics();
    static void InitializeCrashlytics();
    void InitializeSoundManager();
    static void InitializeNotifications();
    static void InitializeGoogleAgent();
    static void InitializeAppsFlyer();
    static void InitializeLanguage();
    void StartSpinner();
    static void FetchDynamicSettings();
    // Gets the settings from before the answer.
    static void HandleDynamicSettings(const VersionSettings& oldVersions, bool success);
    static void CheckAppVersion();
    static void ShowVersionPopup(bool forced);
    static void Login();
    static void LoadSceneAfterLogin(bool isMatchActive, bool isTutorialFinished);
    static void StartTutorial();
    static void SetQualitySettings();

    REFLECTED(ApplicationStarterTX);
};
