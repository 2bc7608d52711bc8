#include "ui/popups/PopupAnimationStrategy.h"

#include "core/easing/EasingFunctions.h"
#include "ui/components/AbstractStateAddon.h"
#include "ui/components/NGroup.h"
#include "ui/popups/Popup.h"

#include <map>

using Kavrin::Util::Easing::EasingFunctions;
using Kavrin::Util::EngineLib::BehaviourProxy;
using Kavrin::Util::EngineLib::NAnimation;

namespace {

constexpr float SmallScale = 0.8f;
constexpr float OpeningTime = 0.26f;
constexpr float ClosingTime = 0.16f;

std::map<int, Ref<NComponent>>& Origins() {
    static auto& origins = *new std::map<int, Ref<NComponent>>;
    return origins;
}

// Popups on their way out. One that opens doesn't wait for them.
std::vector<Ptr<NAnimation>>& Closings() {
    static auto& closings = *new std::vector<Ptr<NAnimation>>;
    return closings;
}

void EndClosings() {
    for (const Ptr<NAnimation>& closing : std::exchange(Closings(), {}))
        closing->Stop(false);
}

// Of popups that still grow, by their ids.
std::map<int, Ptr<NAnimation>>& Openings() {
    static auto& openings = *new std::map<int, Ptr<NAnimation>>;
    return openings;
}

// Scales a component about its middle, also when a layout places it anew meanwhile.
class Growth {
public:
    explicit Growth(Ref<NComponent> target)
        : target(std::move(target)), placed(this->target->Position()),
          home(placed - Vector2(this->target->Width(), this->target->Height()) *
                            ((1 - this->target->GetTransform().LocalScale().x) / 2)) {}

    void operator()(float scale) {
        if (Distance(target->Position(), placed) > 0.01f)
            home = target->Position();
        target->GetTransform().SetLocalScale({scale, scale, 1});
        placed = home + Vector2(target->Width(), target->Height()) * ((1 - scale) / 2);
        target->MoveTo(placed);
    }

private:
    const Ref<NComponent> target;
    Vector2 placed;
    Vector2 home;
};

void Call(const Callback<void()>& callback) {
    if (callback)
        callback();
}

} // namespace

void DefaultPopupAnimationStrategy::AnimatePopupOpening(Action callback) {
    if (Target)
        Target->SetAlpha(1);
    Call(callback);
}

void DefaultPopupAnimationStrategy::AnimatePopupClosing(Action callback) {
    if (Target)
        Target->SetAlpha(0);
    Call(callback);
}

PopupAnimationStrategyZu::PopupAnimationStrategyZu(Ref<NComponent> target)
    : PopupAnimationStrategy(std::move(target)), popup(Target->GetComponent<Popup>()) {}

void PopupAnimationStrategyZu::AddButtonOrigin(const Ref<NComponent>& popup, const Ref<NComponent>& button) {
    Origins()[popup->InstanceId()] = button;
}

void PopupAnimationStrategyZu::AnimatePopupOpening(Action callback) {
    EndClosings();
    const auto origin = Origins().find(Target->InstanceId());
    popup->AnimatePopupOpening(origin == Origins().end() ? nullptr : origin->second, std::move(callback));
    const auto growth = std::make_shared<Growth>(Target);
    (*growth)(SmallScale);
    std::erase_if(Openings(), [](const auto& opening) { return !opening.second->IsPlaying(); });
    Openings()[Target->InstanceId()] =
        Target->AddAnimation(Callback<void(float)>(Bind(&*Target, [growth](float scale) { (*growth)(scale); })),
                             EasingFunctions::EaseOutBack, SmallScale, 1, OpeningTime);
}

void PopupAnimationStrategyZu::StopAnimation() {
    if (const auto opening = Openings().extract(Target->InstanceId()))
        opening.mapped()->Stop(true);
}

void PopupAnimationStrategyZu::AnimatePopupClosing(Action callback) {
    // What can't be pressed any more keeps its looks for the moment that is left.
    for (const Ref<StateAddon>& looks : Target->GetComponentsInChildren<StateAddon>())
        looks->UnsubscribeAll();
    Target->SetEnabled(false);
    StopAnimation();
    // The screen behind comes back at once; only the end waits for the motion.
    popup->AnimatePopupClosing(Bind(&*popup, [target = Target, callback] {
        // From where it is: it may hardly have appeared.
        const auto shrink = [target, growth = std::make_shared<Growth>(target), scale = target->GetTransform().LocalScale().x,
                             alpha = target->Alpha()](float progress) {
            (*growth)(scale * (1 - (1 - SmallScale) * progress));
            target->SetAlpha(alpha * (1 - progress));
        };
        Closings().push_back(target->AddAnimation01(Bind(&*target, shrink), EasingFunctions::Quadratic.EaseIn, ClosingTime, 0, 0,
                                                    BehaviourProxy::AnimationType::Once, callback));
    }));
}
