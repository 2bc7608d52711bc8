#include "ui/input/MouseEvents.h"

#include "engine/routines/RoutineFlag.h"

Routine WaitForTap(Ref<Kavrin::Util::EventManagement::IEventDispatcher> source) {
    const auto flag = MakePtr<RoutineFlag>();
    const Callback<void()> signal = Bind<&RoutineFlag::Signal>(flag);
    source->Subscribe(MouseEvents::OnClick, signal);
    co_yield flag;
    if (source)
        source->Unsubscribe(MouseEvents::OnClick, signal);
}
