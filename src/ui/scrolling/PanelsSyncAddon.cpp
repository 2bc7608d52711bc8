/*
 * Couples two content holders by subscribing the same six handlers to both and carrying what one
 * reports over to the other. Moves go across as steps limited to the chosen axis, four other
 * events are dispatched again on the other holder, and an animation that starts on one stops the
 * other. While a move or an event is carried over, the handler concerned is unsubscribed from the
 * receiving holder, or the two would answer each other without end.
 */
#include "ui/scrolling/PanelsSyncAddon.h"

DESCRIBE(PanelsSyncAddon) {
    type.Base<Addon>()
        PRIVATE_FIELDS(PanelsSyncAddon, otherPanel, syncAxis);
}

namespace {

// A handler that doesn't hear of what it does itself, whatever happens meanwhile.
class Silenced {
public:
    using EventType = NDraggableContentHolder::EventType;
    using Handler = Callback<void(NDraggableContentHolder::EventArgs&)>;

    Silenced(NDraggableContentHolder& holder, EventType type, const Handler& handler)
        : holder(&holder), type(type), handler(handler) {
        // Only this handler for this type is taken off; other listeners of the holder still hear
        // the event.
        holder.Unsubscribe(type, handler);
    }
    ~Silenced() {
        // The holder was there at the start, but what ran meanwhile may have destroyed it.
        if (holder)
            holder->Subscribe(type, handler);
    }
    // A copy would subscribe the handler a second time when it is destroyed.
    Silenced(const Silenced&) = delete;

private:
    const Ref<NDraggableContentHolder> holder;
    const EventType type;
    const Handler handler;
};

} // namespace

// HandleStart and HandleDestroy both walk this list, so an entry added here is subscribed and
// removed alike. The handlers are bound anew on each call, so removal relies on two bindings of
// the same method and object being equal.
std::vector<std::pair<PanelsSyncAddon::EventType, PanelsSyncAddon::Handler>> PanelsSyncAddon::Handlers() {
    return {{NDraggableContentHolder::OnDraggableContentMoved, Bind<&PanelsSyncAddon::OnMoved>(this)},
            {NDraggableContentHolder::OnDragFinished, Bind<&PanelsSyncAddon::OnDragFinished>(this)},
            {NDraggableContentHolder::DraggableContentHolderDragged, Bind<&PanelsSyncAddon::OnDrag>(this)},
            {NDraggableContentHolder::DraggableContentHolderPressed, Bind<&PanelsSyncAddon::OnPress>(this)},
            {NDraggableContentHolder::DraggableContentHolderScrolled, Bind<&PanelsSyncAddon::OnScroll>(this)},
            {NDraggableContentHolder::AnimationStartedEvent, Bind<&PanelsSyncAddon::OnAnimationStarted>(this)}};
}

void PanelsSyncAddon::HandleStart() {
    Addon::HandleStart();
    // Without a partner nothing is subscribed, so the handlers can use otherPanel without a test.
    if (!otherPanel)
        return;
    for (const Ref<NDraggableContentHolder>& holder : {MyComponent(), otherPanel})
        for (const auto& [type, handler] : Handlers())
            holder->Subscribe(type, handler);
}

void PanelsSyncAddon::HandleDestroy() {
    // The own holder may be gone before this addon, and the partner may be gone or never set, so
    // each is tested. Without a partner this still unsubscribes handlers that were never
    // subscribed.
    for (const Ref<NDraggableContentHolder>& holder : {MyComponentExists() ? MyComponent() : nullptr, otherPanel})
        if (holder)
            for (const auto& [type, handler] : Handlers())
                holder->Unsubscribe(type, handler);
    Addon::HandleDestroy();
}

Ref<NDraggableContentHolder> PanelsSyncAddon::GetPanelToSync(const EventArgs& args) const {
    // Any target other than the own holder is taken to be the partner.
    return args.CurrentTarget() == Ref<IEventDispatcher>(MyComponent()) ? otherPanel : MyComponent();
}

Vector2 PanelsSyncAddon::GetSyncOffset(const Vector2& movement) const {
    // A step of (3, -12) becomes (0, -12) with VerticalOnly and (3, 0) with HorizontalOnly; any
    // other setting lets both parts through.
    return {syncAxis == SyncAxis::VerticalOnly ? 0 : movement.x, syncAxis == SyncAxis::HorizontalOnly ? 0 : movement.y};
}

void PanelsSyncAddon::SyncEvent(EventType type, EventArgs& args, const Handler& handler) {
    const Ref<NDraggableContentHolder> other = GetPanelToSync(args);
    // Has to stand before the dispatch and live until it returns, since the handler is subscribed
    // again at the end of this scope.
    const Silenced silenced(*other, type, handler);
    other->Dispatch(type, args);
}

void PanelsSyncAddon::OnMoved(EventArgs& args) {
    // The cast to a reference throws std::bad_cast for other arguments, so this event must always
    // be sent with DraggableContentMovedArgs.
    const Vector2 offset = dynamic_cast<NDraggableContentHolder::DraggableContentMovedArgs&>(args).Offset;
    // Looks at the whole step, before the axis is chosen: (5, 0) with VerticalOnly passes and
    // reaches the partner as a step of zero.
    if (SquaredLength(offset) <= 0)
        return;
    const Ref<NDraggableContentHolder> other = GetPanelToSync(args);
    const Silenced silenced(*other, NDraggableContentHolder::OnDraggableContentMoved, Bind<&PanelsSyncAddon::OnMoved>(this));
    const Vector2 way = GetSyncOffset(offset);
    other->MoveContent({way.x, way.y, 0}, NDraggableContentHolder::ContentMovementReason::NotUserInput);
}

void PanelsSyncAddon::OnDragFinished(EventArgs& args) {
    SyncEvent(NDraggableContentHolder::OnDragFinished, args, Bind<&PanelsSyncAddon::OnDragFinished>(this));
}
void PanelsSyncAddon::OnDrag(EventArgs& args) {
    SyncEvent(NDraggableContentHolder::DraggableContentHolderDragged, args, Bind<&PanelsSyncAddon::OnDrag>(this));
}
void PanelsSyncAddon::OnPress(EventArgs& args) {
    SyncEvent(NDraggableContentHolder::DraggableContentHolderPressed, args, Bind<&PanelsSyncAddon::OnPress>(this));
}
void PanelsSyncAddon::OnScroll(EventArgs& args) {
    SyncEvent(NDraggableContentHolder::DraggableContentHolderScrolled, args, Bind<&PanelsSyncAddon::OnScroll>(this));
}
// The partner is moved along by OnMoved while this animation runs; a glide of its own would add to
// those steps and pull the two apart.
void PanelsSyncAddon::OnAnimationStarted(EventArgs& args) { GetPanelToSync(args)->StopMoving(); }
