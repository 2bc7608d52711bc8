#include "ui/navigation/BaseScreen.h"


DESCRIBE(BaseScreen) {
    type.Base<NGroup>();
}

std::map<int, std::vector<BaseScreen::StartAction>>& BaseScreen::Actions() {
    static auto& actions = *new std::map<int, std::vector<StartAction>>;
    return actions;
}

std::vector<BaseScreen::StartAction>& BaseScreen::DelayedActions() {
    static auto& actions = *new std::vector<StartAction>;
    return actions;
}

static void Run(const std::function<void()>& action) {
    if (action)
        action();
}

void BaseScreen::AddActionForScreenStart(std::function<void()> action, int screenIndex, int absoluteFrameDelay) {
    Actions()[screenIndex].push_back({std::move(action), absoluteFrameDelay});
}

void BaseScreen::ExecuteActionsForScreenStart(int screenIndex) {
    const auto found = Actions().extract(screenIndex);
    if (found.empty())
        return;
    for (const StartAction& action : found.mapped())
        if (action.Delay == 0)
            Run(action.Action);
        else
            DelayedActions().push_back(action);
}

void BaseScreen::HandleUpdate() {
    NGroup::HandleUpdate();
    std::vector<std::function<void()>> due;
    std::erase_if(DelayedActions(), [&](StartAction& action) {
        if (--action.Delay > 0)
            return false;
        due.push_back(std::move(action.Action));
        return true;
    });
    for (const std::function<void()>& action : due)
        Run(action);
}
