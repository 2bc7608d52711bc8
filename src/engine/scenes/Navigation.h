#pragma once

#include "engine/scenes/SceneInfo.h"
#include "engine/singletons/GenericSingletonEventDispatcher.h"

#include <optional>
#include <string>
#include <unordered_map>

namespace Kavrin::Util::EngineLib {

// What a screen is to do when it opens.
class SceneNavigationInstruction {
public:
    enum class InstructionType { GoToTab = 0, FocusOnObject = 1, GoToSubscreen = 2, OpenPopup = 3, None = 4 };
    REFLECT_NESTED_ENUM(InstructionType, GoToTab, FocusOnObject, GoToSubscreen, OpenPopup, None);

    using Data = std::unordered_map<std::string, Value>;

    // The key of a subtab's id.
    static constexpr const char* Subtab = "subtab";

    // The id is that of the tab, object, subscreen or popup. Throws when a key stands twice in the data.
    SceneNavigationInstruction(InstructionType type, int id,
                               std::initializer_list<std::pair<std::string, Value>> additionData = {});

    void AddAdditionData(const std::string& key, Value value);

    InstructionType SceneInstructionType() const { return type; }
    int SceneInstructionId() const { return id; }
    const std::optional<Data>& AdditionData() const { return additionData; }

private:
    InstructionType type;
    int id;
    std::optional<Data> additionData;
};

// Where the player is, and where he is to go.
class Navigation final : public Singleton::GenericSingletonEventDispatcher<Navigation> {
public:
    Navigation();

    // A scene opened in place of another one.
    inline static const EventType SceneLoaded = EventManagement::EventManager::CreateEventType("SceneLoaded");
    // A tab is to be shown.
    inline static const EventType ChangeTab = EventManagement::EventManager::CreateEventType("ChangeTab");

    struct SceneLoadEventArgs : EventArgs {
        SceneLoadEventArgs(Ref<IEventDispatcher> target, SceneInfo scene, bool bubbles, bool cancelable)
            : EventArgs(std::move(target), bubbles, cancelable), scene(std::move(scene)) {}

        SceneInfo scene; // by name: only the game knows its number, which is 0 here
    };
    struct ChangeTabArgs : EventArgs {
        using Data = SceneNavigationInstruction::Data;

        ChangeTabArgs(Ref<IEventDispatcher> target, int tabId, Data additionData, bool bubbles, bool cancelable)
            : EventArgs(std::move(target), bubbles, cancelable), tabId(tabId), additionData(std::move(additionData)) {}

        int tabId;
        Data additionData;
    };

    std::optional<SceneInfo> currentScene;
    // For the next screen; stays until it's replaced or cleared.
    std::optional<SceneNavigationInstruction> lastNavigationInstruction;

    bool IsNavigationInstructionSet() const { return lastNavigationInstruction.has_value(); }
};

} // namespace Kavrin::Util::EngineLib
