#pragma once

#include "engine/tweens/SynchronizerAnimation.h"

#include <optional>
#include <string>
#include <vector>

class UISprite;

// A flip-book: shows sprites of one atlas one after the other.
class SpriteNameAnimation : public Kavrin::Util::EngineLib::NAnimation {
public:
    using NAnimation = Kavrin::Util::EngineLib::NAnimation;
    using NAnimator = Kavrin::Util::EngineLib::NAnimator;
    using Synchronizer = Ptr<Kavrin::Util::EngineLib::SynchronizerAnimation<int>>;

    SpriteNameAnimation(const Ref<UISprite>& mySprite, std::vector<std::string> spriteNames);

    void StartAnimation(bool stopCurrentAnimationIfRunning = true, Callback<void()> callback = nullptr);

    // Changes of these four start a running animation again.
    float FrameRate() const { return frameRate; } // per second
    void SetFrameRate(float value);
    float FrameDuration() const { return 1 / frameRate; }
    void SetFrameDuration(float value) { SetFrameRate(1 / value); }
    int FramesCountTotal(); // all sprites unless another number was set
    void SetFramesCountTotal(int value);
    // Others show the same frame at the same time.
    const Synchronizer& GetSynchronizerAnimation() const { return synchronizerAnimation; }
    void SetSynchronizerAnimation(const Synchronizer& value);

    // These count from the next start.
    int FirstFrameOffset() const { return firstFrameOffset; }
    void SetFirstFrameOffset(int value) { firstFrameOffset = value; }
    NAnimator::AnimationType AnimationType() const { return animationType; }
    void SetAnimationType(NAnimator::AnimationType value) { animationType = value; }
    float AnimationStartTime() const { return animationStartTime; } // seconds until the first frame
    void SetAnimationStartTime(float value) { animationStartTime = value; }

    const Ref<UISprite>& MySprite() const { return mySprite; }
    const std::vector<std::string>& SpriteNames();
    int SpriteNamesCount() { return int(SpriteNames().size()); }
    void InvalidateSpriteNames() { spriteNames = std::nullopt; }

    void Stop(bool skipCallback = false) override;
    void Finish() override;
    bool IsPlaying() const override { return animation && animation->IsPlaying(); }
    bool IterationFinished() const override { return animation && animation->IterationFinished(); }

    const Lifetime& GetLifetime() const { return lifetime; }

protected:
    explicit SpriteNameAnimation(const Ref<UISprite>& mySprite) : mySprite(mySprite) {}
    virtual std::vector<std::string> InitializeSpriteNames() { return {}; }

private:
    template <class T>
    void Change(T& field, const T& value);
    void ShowFrame(int frame);

    Ref<UISprite> mySprite;
    float frameRate = 30;
    std::optional<std::vector<std::string>> spriteNames; // found when they are first needed
    int framesCountTotal = 0;
    int firstFrameOffset = 0;
    NAnimator::AnimationType animationType = NAnimator::AnimationType::Loop;
    float animationStartTime = 0;
    Synchronizer synchronizerAnimation;
    Ptr<NAnimation> animation;
    Lifetime lifetime;
};

// Finds its sprites by the number at the end of one of their names: "coin_05" brings all from the first one on.
class SpriteNameTemplateAnimation final : public SpriteNameAnimation {
public:
    // Without a name it is the one that the sprite shows.
    SpriteNameTemplateAnimation(const Ref<UISprite>& mySprite, std::string spriteNameTemplate = {},
                                bool createPingPongSprites = false);

    const std::string& SpriteNameTemplate() const { return spriteNameTemplate; }
    void SetSpriteNameTemplate(const std::string& value);

private:
    std::vector<std::string> InitializeSpriteNames() override;

    std::string spriteNameTemplate;
    bool createPingPongSprites; // there and back
};
