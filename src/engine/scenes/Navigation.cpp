/*
 * Collects the extra data of an instruction and turns the scene manager's load signal into
 * Navigation's own event, sent only when the new scene stands alone.
 */
#include "engine/scenes/Navigation.h"

#include "platform/scene/SceneManager.h"

namespace Kavrin::Util::EngineLib {

SceneNavigationInstruction::SceneNavigationInstruction(
    InstructionType type, int id, std::initializer_list<std::pair<std::string, Value>> additionData)
    : type(type), id(id) {
    for (const auto& [key, value] : additionData)
        AddAdditionData(key, value);
}

void SceneNavigationInstruction::AddAdditionData(const std::string& key, Value value) {
    // Made with the first entry, so an instruction without data has no map rather than an empty
    // one.
    if (!additionData)
        additionData.emplace();
    // A key that is there already keeps its first value.
    if (!additionData->emplace(key, std::move(value)).second)
        throw ArgumentException("An item with the same key has already been added. Key: " + key);
}

Navigation::Navigation() {
    SceneManager::SceneLoaded().Add(Bind([this](const Scene& scene) {
        if (SceneManager::Count() > 1)
            return; // added to others
        SceneLoadEventArgs args(this, SceneInfo(scene.Name(), 0), false, false);
        Dispatch(SceneLoaded, args);
    }));
}

} // namespace Kavrin::Util::EngineLib
