/*
 * Holds a queue of messages that other threads may fill under a mutex, next to the box, animation
 * and timer of the one being shown, which are handled without that lock.
 */
#pragma once

#include "engine/singletons/GenericBehaviourSingleton.h"
#include "engine/timers/NTimer.h"
#include "engine/tweens/NAnimation.h"
#include "platform/math/Vector2.h"
#include "ui/components/Dimension.h"

#include <deque>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

class NGroup;

// Short messages that go by themselves, one after the other:
//
//     Toaster::ToastLocalized("Single_Match_Start_Failed_Toast");
class Toaster final : public Kavrin::Util::Singleton::GenericBehaviourSingleton<Toaster> {
public:
    static constexpr Vector2 AnimatonPositionOffset{0, 10};
    inline static const Dimension LabelPreferedMaxWidth{0, 50};
    static constexpr float ToastViewComponentZValue = -250;

    // On any thread once it exists. One that is waiting or shown already isn't shown again.
    static void Toast(const std::string& text);
    static void ToastLocalized(const std::string& key, const std::vector<std::string>& parameters = {});
    // In seconds.
    static float CalculateDurationForMessage(const std::string& message);

protected:
    void HandleUpdate() override;

private:
    void ToastImpl(const std::string& text);
    Ref<NGroup> ToastViewComponent();
    void Show(const std::string& text);
    void Place(const Vector2& final, float progress);
    void Close();
    void FadeOut();
    void Forget();
    void ListenToClicks(bool listens);

    // Guards messages, uniqueMessages and currentMessage.
    std::mutex mutex;
    std::deque<std::string> messages;
    // The same texts as in messages, for a quick check for duplicates; the two must change
    // together.
    std::set<std::string> uniqueMessages;
    // Set from the moment a text leaves the queue until Forget; while it is set, no other is
    // taken.
    std::optional<std::string> currentMessage;
    // Made for the first message, then kept, and made again when it is gone.
    Ref<NGroup> toastViewComponent;
    Vector2 finalPosition;
    Ptr<Kavrin::Util::EngineLib::NAnimation> fadeInAnimation;
    // True from Show until the first Close.
    bool canFadeOut = false;
    Ptr<Kavrin::Util::EngineLib::NTimer::ITimerInfo> closingToastTimer;

    REFLECTED(Toaster);
};
