#pragma once

#include "engine/components/BehaviourProxy.h"
#include "engine/scenes/SceneInfo.h"
#include "gameworld/login/LoginManager.h"

// Logs in when its scene starts. A game derives its own; it also is where the progress is told.
class AbstractLoginController : public Kavrin::Util::EngineLib::BehaviourProxyEventDispatcher, public ILoginController {
public:
    void CustomServerRequestsFinished() override { loginManager->FinishLogin(); }
    void InitializeOptionalModules() override {}
    Kavrin::Util::EventManagement::IEventDispatcher& ProgressDispatcher() final { return *this; }

protected:
    virtual void OnStartFinished() {}
    virtual Ptr<LoginManager> BuildLoginManager() { return MakePtr<LoginManager>(*this, false); }
    virtual void OnBeforeStart() {}
    virtual Kavrin::Util::EngineLib::SceneInfo LoginSceneInfo() const = 0;

    void HandleStart() override;
    void HandleDestroy() override;

    Ptr<LoginManager> loginManager;

private:
    inline static bool initialLoginTrackSent = false; // once for each start of the game

    REFLECTED(AbstractLoginController);
};
