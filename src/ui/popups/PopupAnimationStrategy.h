#pragma once

#include "platform/base/Callback.h"
#include "ui/components/NComponent.h"

class Popup;

// How popups open and close. One is made for each opening and each closing; start-up says which.
class PopupAnimationStrategy {
public:
    using Action = Callback<void()>;

    explicit PopupAnimationStrategy(Ref<NComponent> target) : Target(std::move(target)) {}
    virtual ~PopupAnimationStrategy() = default;

    virtual void AnimatePopupOpening(Action callback) = 0;
    virtual void AnimatePopupClosing(Action callback) = 0;
    // Leaves an opening where it is.
    virtual void StopAnimation() = 0;

    const Ref<NComponent> Target; // the popup's root
};

// At once.
class DefaultPopupAnimationStrategy final : public PopupAnimationStrategy {
public:
    using PopupAnimationStrategy::PopupAnimationStrategy;

    void AnimatePopupOpening(Action callback) override;
    void AnimatePopupClosing(Action callback) override;
    void StopAnimation() override {}
};

// The game's popups grow a little as they open, and shrink and fade as they close. What else belongs to it is up to each
// popup's own AnimatePopupOpening and AnimatePopupClosing.
class PopupAnimationStrategyZu final : public PopupAnimationStrategy {
public:
    explicit PopupAnimationStrategyZu(Ref<NComponent> target);

    // What a popup opens from, such as the button that was pressed.
    static void AddButtonOrigin(const Ref<NComponent>& popup, const Ref<NComponent>& button);

    void AnimatePopupOpening(Action callback) override;
    void AnimatePopupClosing(Action callback) override;
    void StopAnimation() override;

private:
    const Ref<Popup> popup;
};
