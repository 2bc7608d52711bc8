/*
 * Holds the range of frame numbers, the countdown and the two sources of pictures that the
 * flip-book can draw on.
 */
#pragma once

#include "ui/components/Addon.h"
#include "ui/components/NComponent.h"

#include <map>

class Texture;

// A flip-book: shows pictures, or the numbered sprites of an atlas, one after the other.
class TextureSlidesAnimationAddon final : public Addon<NComponent> {
public:
    enum class PlayMode { repeat = 0, once = 1 };

    const Action& OnComplete() const { return onComplete; }
    void SetOnComplete(Action value) { onComplete = std::move(value); }

protected:
    void HandleStart() override;
    void HandleUpdate() override;

private:
    void ShowFrame();
    void Complete();
    const std::string& SpriteName(int frame);

    int startFrame = 0;
    int endFrame = 0;
    // Raised to startFrame at the start if it lies below.
    int currentFrame = 0;
    float fps = 24;
    PlayMode playMode = PlayMode::repeat;
    bool hideOnComplete = false;
    float currentFrameTime = 0;
    // Entry 0 belongs to startFrame, not to frame 0.
    std::vector<Ref<Texture>> allTextures;
    std::string spriteNameBase;
    int numberOfNumeratorPlaces = 0;
    // Set at the start; a texture that comes later is not noticed.
    bool isTexture = false;
    bool isSprite = false;
    Action onComplete;
    // Names built so far, by frame number.
    std::map<int, std::string> spriteNames;

    REFLECT_NESTED_ENUM(PlayMode, repeat, once);
    REFLECTED(TextureSlidesAnimationAddon);
};
