/*
 * Plays a flip-book by counting down the time of the picture on show. The start finds out whether
 * the component has a texture or a sprite, each update takes its share off the countdown, and when
 * that runs out the frame number moves on and is shown. In the once mode the run ends after the
 * last frame.
 */
#include "ui/effects/TextureSlidesAnimationAddon.h"

#include "platform/scene/Time.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/images/UITexture.h"

DESCRIBE(TextureSlidesAnimationAddon) {
    type.Base<Addon<NComponent>>()
        PRIVATE_FIELDS(TextureSlidesAnimationAddon, startFrame, endFrame, currentFrame, fps, playMode, hideOnComplete,
                       allTextures, spriteNameBase, numberOfNumeratorPlaces);
}

void TextureSlidesAnimationAddon::HandleStart() {
    Addon<NComponent>::HandleStart();
    isTexture = bool(MyComponent()->GetTexture());
    isSprite = bool(MyComponent()->Sprite());
    currentFrame = std::max(currentFrame, startFrame);
    currentFrameTime = 1 / fps;
    ShowFrame();
}

void TextureSlidesAnimationAddon::HandleUpdate() {
    // The first picture may still be on its way; it is drawn before the next one's turn comes.
    if ((!isTexture && !isSprite) || !MyComponent()->GlobalVisible() || fps <= 0)
        return;
    currentFrameTime -= Time::Delta();
    if (currentFrameTime > 0)
        return;
    // Added, not set, so that lateness carries over: at 10 fps an update that leaves -0.02 makes
    // the next wait 0.08 seconds.
    currentFrameTime += 1 / fps;
    if (playMode == PlayMode::once && currentFrame + 1 > endFrame) {
        Complete();
        return;
    }
    // With frames 2 to 5, frame 5 gives 6 % 6 = 0, which the clamp lifts to 2.
    currentFrame = std::clamp((currentFrame + 1) % (endFrame + 1), startFrame, endFrame);
    ShowFrame();
}

void TextureSlidesAnimationAddon::ShowFrame() {
    const std::size_t index = std::size_t(currentFrame - startFrame);
    if (isTexture && index < allTextures.size())
        MyComponent()->GetTexture()->SetMainTexture(allTextures[index]);
    else if (isSprite)
        MyComponent()->Sprite()->SetSpriteName(SpriteName(currentFrame));
}

const std::string& TextureSlidesAnimationAddon::SpriteName(int frame) {
    std::string& name = spriteNames[frame];
    if (name.empty()) {
        const std::string number = std::to_string(frame);
        const std::size_t places = std::size_t(std::max(numberOfNumeratorPlaces, 0));
        // Three places turn 7 into 007 and leave 1234 as it is.
        name = spriteNameBase + std::string(places > number.size() ? places - number.size() : 0, '0') + number;
    }
    return name;
}

void TextureSlidesAnimationAddon::Complete() {
    // Comes before the callback, so a handler can enable the addon again.
    SetEnabled(false);
    if (hideOnComplete)
        MyComponent()->SetVisibleAndEnabled(false);
    if (onComplete)
        onComplete();
}
