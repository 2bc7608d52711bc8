/*
 * Holds callbacks queued by screen index until that screen opens. Opening takes the screen's whole
 * queue out of the shared map, runs the entries without a delay at once and moves the others to
 * one waiting list, which HandleUpdate counts down. Both containers are static, so an action can
 * be queued before its screen exists.
 */
#include "ui/navigation/BaseScreen.h"

DESCRIBE(BaseScreen) {
    type.Base<NGroup>();
}

std::map<int, std::vector<BaseScreen::StartAction>>& BaseScreen::Actions() {
    // Allocated once and not freed, so the map stays usable while other statics are being
    // destroyed.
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
    // The entry leaves the map before anything runs: an action that queues another for the same
    // index starts a new entry, for the next opening.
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
    std::vector<StartAction>& waiting = DelayedActions();
    for (StartAction& action : waiting)
        --action.Delay;
    // A delay of 1 drops to 0 here and is due at the first update; stable, so due actions keep the
    // order in which they were queued.
    const auto due = std::ranges::stable_partition(waiting, [](const StartAction& action) { return action.Delay > 0; });
    const std::vector<StartAction> now(std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
    waiting.erase(due.begin(), due.end());
    for (const StartAction& action : now) // may add others
        Run(action.Action);
}
