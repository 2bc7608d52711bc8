#pragma once

#include "platform/text/Font.h"

// Tells those who show a font's letters when its texture was rebuilt: they have to lay them out again.
namespace Kavrin::Util::EngineLib::EngineFontExtensions {

// An action is called once, however often it was added. One that fails is reported, and the others still run.
void SubscribeOnTextureRebuild(const Ref<Font>& font, const Callback<void()>& action);
void UnsubscribeFromTextureRebuild(const Ref<Font>& font, const Callback<void()>& action);

} // namespace Kavrin::Util::EngineLib::EngineFontExtensions
