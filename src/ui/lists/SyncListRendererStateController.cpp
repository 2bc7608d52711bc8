/*
 * Keeps the rows of several lists in step. It listens for UIStateChanged on the lists in allLists,
 * works out from the event which renderer changed and in which list, and hands that renderer to
 * the other lists so that they can copy its state. The subscriptions are taken away for the time
 * of the copying and come back afterwards.
 */
#include "ui/lists/SyncListRendererStateController.h"

#include "ui/lists/NBaseList.h"

DESCRIBE(SyncListRendererStateController) {
    type.Base<BehaviourProxy>().PrivateField("allLists", &SyncListRendererStateController::allLists);
}

void SyncListRendererStateController::SubscribeToAllLists() {
    for (const Ref<NBaseList>& list : allLists)
        SafeSubscribe(list, NComponent::UIStateChanged,
                      Bind<&SyncListRendererStateController::OnListRendererStateChanged>(this));
}

void SyncListRendererStateController::UnsubscribeFromAllLists() { UnsubscribeAll(); }

void SyncListRendererStateController::OnListRendererStateChanged(
    Kavrin::Util::EventManagement::EventManager::EventArgs& args) {
    // With fewer than two lists there is nobody to pass the state on to.
    if (!dynamic_cast<NComponent::UIStateChangedEventArgs*>(&args) || allLists.size() < 2)
        return;
    const Ref<NRenderer> renderer = args.GetFirstInPropagationChain<NRenderer>();
    // The condition passes over lists in the chain that aren't in allLists, for example one nested
    // inside a row.
    const Ref<NBaseList> source = args.GetFirstInPropagationChain<NBaseList>(
        [this](NBaseList& list) { return std::find(allLists.begin(), allLists.end(), Ref<NBaseList>(&list)) != allLists.end(); });
    if (!renderer || !source)
        return;
    // What the others do now doesn't come back here, also when one of them throws.
    struct Pause {
        explicit Pause(SyncListRendererStateController& controller) : controller(controller) {
            controller.UnsubscribeFromAllLists();
        }
        ~Pause() { controller.SubscribeToAllLists(); }
        SyncListRendererStateController& controller;
    } pause(*this);
    for (const Ref<NBaseList>& list : allLists)
        if (list && list != source)
            list->SyncStateWithRendererFromOtherList(renderer);
}
