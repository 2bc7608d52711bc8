/*
 * Splits the one rebuild signal that fonts share into a list of actions for each font. Subscribing
 * connects a common handler to the signal and adds the action to its font's list; on a rebuild the
 * handler looks the font up and runs that list alone.
 */
#include "engine/extensions/EngineFontExtensions.h"

#include "core/delegates/NDelegate.h"
#include "platform/base/Exception.h"

namespace Kavrin::Util::EngineLib {

namespace {

using FontToActions = std::unordered_map<Ref<Font>, BaseLib::NDelegate<>>;

FontToActions& FontToActionsMapping() {
    static auto& mapping = *new FontToActions;
    return mapping;
}

void OnTextureRebuilt(Font& font) {
    if (const auto found = FontToActionsMapping().find(&font); found != FontToActionsMapping().end())
        found->second.Dispatch();
}

// Runs before anything is changed, so a refused call leaves the lists as they were.
void CheckArguments(const Ref<Font>& font, const Callback<void()>& action) {
    if (!font)
        throw ArgumentNullException("font");
    if (!action)
        throw ArgumentNullException("action");
}

} // namespace

void EngineFontExtensions::SubscribeOnTextureRebuild(const Ref<Font>& font, const Callback<void()>& action) {
    CheckArguments(font, action);
    Font::TextureRebuilt().Add(Bind<&OnTextureRebuilt>());
    FontToActionsMapping()[font] += action;
}

void EngineFontExtensions::UnsubscribeFromTextureRebuild(const Ref<Font>& font, const Callback<void()>& action) {
    CheckArguments(font, action);
    // Looked up with find, as the index operator would create an empty list for an unknown font.
    if (const auto found = FontToActionsMapping().find(font); found != FontToActionsMapping().end())
        found->second -= action;
}

} // namespace Kavrin::Util::EngineLib
