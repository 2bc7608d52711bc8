#include "match/debugging/DebugPlayerRenderer.h"

#include "squad/cards/PlayerRenderer.h"
#include "ui/controls/NTextField.h"
#include "ui/input/TextInputEvents.h"

#include <charconv>

DESCRIBE(DebugPlayerRenderer) {
    type.Base<NRenderer>()
        PRIVATE_FIELDS(DebugPlayerRenderer, textLevel, playerPlaceholder);
}

using PlayerData = Ptr<DebugPlayerRenderer::DebugPlayerData>;

void DebugPlayerRenderer::DataChanged() {
    NRenderer::DataChanged();
    if (Data().IsNone())
        return;
    const PlayerData& item = Data().As<PlayerData>();
    if (!playerRenderer) {
        playerRenderer = playerPlaceholder->InstantiateChild<PlayerRenderer>("UITemplates/Torvane/Squad/PlayerRenderer");
        SafeSubscribe(textLevel, TextInputEvents::OnTextSubmitted, Bind<&DebugPlayerRenderer::OnTextSubmitted>(this));
    }
    playerRenderer->SetData(MakePtr<PlayerRenderer::RendererData>(PlayerRenderer::State::Match, item->Player));
    playerRenderer->GetTransform().SetSiblingIndex(0);
    playerRenderer->Resize(playerPlaceholder->Width(), playerPlaceholder->Height());
    textLevel->SetText(std::to_string(item->NewLevel));
    ForceResize();
}

// What is no whole number changes nothing.
void DebugPlayerRenderer::OnTextSubmitted() {
    const std::string& text = textLevel->Text();
    int level = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), level);
    if (error == std::errc() && end == text.data() + text.size())
        Data().As<PlayerData>()->NewLevel = level;
}
