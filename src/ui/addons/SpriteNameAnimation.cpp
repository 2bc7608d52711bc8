/*
 * Plays a row of sprite names on one UISprite as a flip-book. StartAnimation sets up a run of
 * whole numbers, its own or a shared synchronizer's, and each number reaches ShowFrame, which
 * turns it into an index and sets that name. The names are looked up when first needed and kept
 * until they are invalidated. The template variant builds its list from the numbered names in the
 * sprite's atlas.
 */
#include "ui/addons/SpriteNameAnimation.h"

#include "core/easing/EasingFunctions.h"
#include "core/math/MathUtil.h"
#include "core/text/StringExtensions.h"
#include "ui/render/atlas/UIAtlas.h"
#include "ui/render/images/UISprite.h"

using namespace Kavrin::Util;

SpriteNameAnimation::SpriteNameAnimation(const Ref<UISprite>& mySprite, std::vector<std::string> spriteNames)
    : mySprite(mySprite), spriteNames(std::move(spriteNames)) {}

// Looking late, not in the constructor, lets the virtual call reach the derived override. The
// reference holds until the names are invalidated.
const std::vector<std::string>& SpriteNameAnimation::SpriteNames() {
    if (!spriteNames)
        spriteNames = InitializeSpriteNames();
    return *spriteNames;
}

int SpriteNameAnimation::FramesCountTotal() { return framesCountTotal > 0 ? framesCountTotal : SpriteNamesCount(); }

void SpriteNameAnimation::StartAnimation(bool stopCurrentAnimationIfRunning, Callback<void()> callback) {
    if (stopCurrentAnimationIfRunning)
        NAnimator::StopAndClearAnimation(animation);
    // Returning here drops the new callback without calling it.
    if (!mySprite || IsPlaying() || SpriteNames().empty())
        return;
    const auto setter = Bind<&SpriteNameAnimation::ShowFrame>(this);
    if (synchronizerAnimation)
        animation = synchronizerAnimation->AddAnimation(setter, std::move(callback));
    else
        animation = NAnimator::AddAnimationInt(setter, Easing::EasingFunctions::Linear, 0, FramesCountTotal() - 1,
                                               float(FramesCountTotal()) * FrameDuration(), 0, animationStartTime,
                                               animationType, std::move(callback));
}

void SpriteNameAnimation::ShowFrame(int frame) {
    if (!mySprite || SpriteNames().empty())
        return;
    const int count = FramesCountTotal();
    frame -= firstFrameOffset;
    // A number beyond the last frame holds that frame here instead of starting over.
    if (animationType == NAnimator::AnimationType::Once)
        frame = std::min(frame, count - 1);
    // The remainder keeps the sign: with 10 frames and an offset of 3, frame 1 becomes -2 and then
    // 8. The count is at least 1, as there are names.
    frame %= count;
    if (frame < 0)
        frame += count;
    // With 10 frames for 4 names, frames 4 to 9 show the first sprite, a pause between rounds.
    if (frame >= SpriteNamesCount())
        frame = 0;
    mySprite->SetSpriteName(SpriteNames().at(std::size_t(frame)));
}

template <class T>
void SpriteNameAnimation::Change(T& field, const T& value) {
    if (field == value)
        return;
    field = value;
    if (IsPlaying())
        StartAnimation();
}

void SpriteNameAnimation::SetFrameRate(float value) {
    if (!BaseLib::MathUtil::Approximately(frameRate, value))
        Change(frameRate, value);
}
void SpriteNameAnimation::SetFramesCountTotal(int value) { Change(framesCountTotal, value); }
void SpriteNameAnimation::SetSynchronizerAnimation(const Synchronizer& value) { Change(synchronizerAnimation, value); }

void SpriteNameAnimation::Stop(bool skipCallback) {
    if (animation)
        animation->Stop(skipCallback);
}

void SpriteNameAnimation::Finish() {
    if (animation)
        animation->Finish();
}

SpriteNameTemplateAnimation::SpriteNameTemplateAnimation(const Ref<UISprite>& mySprite, std::string spriteNameTemplate,
                                                         bool createPingPongSprites)
    : SpriteNameAnimation(mySprite),
      spriteNameTemplate(spriteNameTemplate.empty() && mySprite ? mySprite->SpriteName() : std::move(spriteNameTemplate)),
      createPingPongSprites(createPingPongSprites) {}

void SpriteNameTemplateAnimation::SetSpriteNameTemplate(const std::string& value) {
    if (value == spriteNameTemplate)
        return;
    spriteNameTemplate = value;
    InvalidateSpriteNames();
}

std::vector<std::string> SpriteNameTemplateAnimation::InitializeSpriteNames() {
    constexpr std::size_t MostDigits = 9;
    const std::string& name = spriteNameTemplate;
    // Nine digits at most keep stoi within an int. A name of digits alone works too, as npos + 1
    // is 0.
    const std::size_t digits = std::min(MostDigits, name.size() - (name.find_last_not_of("0123456789") + 1));
    if (!MySprite() || !MySprite()->Atlas() || digits == 0)
        return {name};

    // The first unbroken row of numbers, which begins at the template's own one at the latest.
    const std::set<std::string> existing = MySprite()->Atlas()->AllAtlasSpriteNames();
    const std::string prefix = name.substr(0, name.size() - digits);
    const int first = std::stoi(name.substr(prefix.size()));
    std::vector<std::string> names;
    // For "coin_05" it tries coin_00, coin_01 and so on. Gaps are passed over until the row
    // begins; the first gap after it, or a missing 05, ends the search.
    for (int number = 0;; ++number) {
        std::string text = std::to_string(number);
        text.insert(0, digits - std::min(digits, text.size()), '0');
        if (existing.contains(prefix + text))
            names.push_back(prefix + text);
        else if (number >= first || !names.empty())
            break;
    }
    if (names.empty())
        return {name};
    // Names a b c d become a b c d c b. Leaving out both ends keeps a loop from showing either
    // twice in a row.
    if (createPingPongSprites)
        for (std::size_t i = names.size() - 1; i-- > 1;)
            names.push_back(names[i]);
    return names;
}
