#include "menu/SlidingNotice.h"

#include "engine/frame/MainThreadInvoker.h"
#include "engine/routines/AnimationRoutine.h"
#include "ui/layout/NLayoutSettings.h"

using Kavrin::Util::EngineLib::MainThreadInvoker;
using Kavrin::Util::Routines::AnimationRoutine;

DESCRIBE(SlidingNotice) { type.Base<Popup>().PrivateField("content", &SlidingNotice::content); }

void SlidingNotice::Place(float way) {
    content->LayoutSettings()->RightOffset.SetAbsolute(-content->Width() * (1 - way * way * (3 - 2 * way)));
    content->Parent()->ForceResize();
}

Routine SlidingNotice::SlideIn() { return MakePtr<AnimationRoutine>(Bind<&SlidingNotice::Place>(this), 0.3f); }

Routine SlidingNotice::ComeAndGo(float seconds) {
    co_yield SlideIn();
    co_yield WaitForSeconds(seconds);
    co_yield MakePtr<AnimationRoutine>(Bind(this, [this](float progress) { Place(1 - progress); }), 0.25f);
    MainThreadInvoker::Invoke(Bind(this, [this] { Close(true); }));
}
