/*
 * Pairs a scene's name with its number and supplies equality and a hash, so that scenes can serve
 * as keys in unordered containers.
 */
#pragma once

#include <functional>
#include <string>

namespace Kavrin::Util::EngineLib {

// A scene of the game. Its number alone tells it from others.
class SceneInfo {
public:
    SceneInfo(std::string sceneName, int sceneID) : sceneName(std::move(sceneName)), sceneID(sceneID) {}

    const std::string& SceneName() const { return sceneName; }
    int SceneID() const { return sceneID; }

    friend bool operator==(const SceneInfo& left, const SceneInfo& right) { return left.sceneID == right.sceneID; }

private:
    std::string sceneName;
    int sceneID;
};

} // namespace Kavrin::Util::EngineLib

template <>
struct std::hash<Kavrin::Util::EngineLib::SceneInfo> {
    std::size_t operator()(const Kavrin::Util::EngineLib::SceneInfo& scene) const {
        // Must use the same field as the comparison: ("A", 3) and ("B", 3) are equal and so need
        // equal hashes.
        return std::hash<int>()(scene.SceneID());
    }
};
