#include "match/controllers/MatchControllerManager.h"

#include <map>

namespace {

std::map<MatchMode, MatchControllerManager::Initializer>& Initializers() {
    static auto& initializers = *new std::map<MatchMode, MatchControllerManager::Initializer>();
    return initializers;
}

} // namespace

DESCRIBE(MatchControllerManager) {
    type.Base<Component>()
        PRIVATE_FIELDS(MatchControllerManager, levelController, inputController, ballController, cameraController,
                       targetController, goalkeeperController, fansController, specialTargetSpawnController, arenas,
                       matchUi);
}

void MatchControllerManager::SetInitializer(::MatchMode mode, Initializer initializer) {
    Initializers()[mode] = initializer;
}

void MatchControllerManager::HandleStart() {
    const auto found = Initializers().find(MatchMode);
    if (found != Initializers().end())
        matchController = found->second(*this);
}

void MatchControllerManager::HandleUpdate() {
    if (matchController)
        matchController->TickUpdate();
}

void MatchControllerManager::HandleDestroy() {
    if (matchController)
        matchController->Obliterate();
}
