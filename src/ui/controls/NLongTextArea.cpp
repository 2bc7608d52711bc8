#include "ui/controls/NLongTextArea.h"

#include "engine/resources/NResources.h"
#include "platform/base/Text.h"
#include "settings/fonts/FontSettings.h"
#include "settings/gui/SkinSettings.h"
#include "ui/controls/NLabel.h"
#include "ui/scrolling/NDraggableContentHolder.h"

using Kavrin::Util::EngineLib::NResources;
static constexpr float LineHeightFactor = 1.2f; // letters reach beyond the font's size

DESCRIBE(NTextLineRenderer) { type.Base<NRenderer>(); }
DESCRIBE(NLongTextArea) {
    type.Base<NScrollableList>()
        PRIVATE_FIELDS(NLongTextArea, color, fontName, fontStyle, originalFontSize, pivot, text);
}

Ref<UILabel> NTextLineRenderer::Words() const {
    const Ref<UILabel> words = MainLabel() ? MainLabel()->Label() : nullptr;
    if (!words)
        throw InvalidOperationException(Name() + " has no main label for its text");
    return words;
}

void NTextLineRenderer::DataChanged() {
    if (!Data().IsNone() && &Data().GetType() == &TypeOf<std::string>())
        Words()->SetText(Data().As<std::string>());
}

void NLongTextArea::CreateContent() {
    NScrollableList::CreateContent();
    SetListOrientation(Orientation::Vertical);
    SetGap({0, 2});
    SetRenderersPerSecondaryAxis(1);
    SetSecondaryAxisResizeStrategy(SecondaryAxisResizeStrategyType::ResizeRenderers);
    SetReturnRenderersToPool(true);
}

void NLongTextArea::OnStart() {
    if (fontName.empty())
        fontName = FontSettings::Instance().DefaultFontName;
    if (originalFontSize == 0)
        originalFontSize = FontSettings::Instance().DefaultFontSize;
    NScrollableList::OnStart();
    ResizeLines();
    if (!text.empty())
        NBaseList::SetDataProvider(GetDataProviderFromText());
}

void NLongTextArea::ResizeLines() {
    SetDesiredRendererSize({DesiredRendererSize().x, float(FontSizeInActualPixels()) * LineHeightFactor});
}

// Its lines are as long as it is wide.
void NLongTextArea::SizeChanged() {
    NScrollableList::SizeChanged();
    if (DataProvider() && !text.empty() && LineWidth() != wrappedWidth)
        NBaseList::SetDataProvider(GetDataProviderFromText());
}

int NLongTextArea::LineWidth() const { return int(MainPanel()->ContentWidth()); }

int NLongTextArea::FontSizeInActualPixels() const {
    return FontSettings::Instance().SizeInActualPixelsForRelativeFontSize(originalFontSize);
}

void NLongTextArea::SetText(const std::string& value) {
    if (std::exchange(text, value) != value)
        NBaseList::SetDataProvider(GetDataProviderFromText());
}

void NLongTextArea::SetOriginalFontSize(int value) {
    if (std::exchange(originalFontSize, value) != value)
        ResizeLines();
}

Ptr<ListItems> NLongTextArea::GetDataProviderFromText() const {
    wrappedWidth = LineWidth();
    const Ref<UIFont> font = FontSettings::Instance().GetFont(fontName);
    std::u16string wrapped;
    if (font)
        font->WrapText(ToUtf16(text), FontSizeInActualPixels(), fontStyle, wrapped, LineWidth(),
                       std::numeric_limits<int>::max(), 0, true, false, nullptr, true);
    auto lines = MakePtr<ListItems>();
    for (std::size_t start = 0; start <= wrapped.size();) {
        const std::size_t end = std::min(wrapped.find(u'\n', start), wrapped.size());
        lines->push_back(Value::Of(ToUtf8(std::u16string_view(wrapped).substr(start, end - start))));
        start = end + 1;
    }
    return lines;
}

Ref<NRenderer> NLongTextArea::CreateRenderer() {
    const Ref<NTextLineRenderer> original = NResources::Load<NTextLineRenderer>(SkinSettings::Instance().TextLineRenderePath);
    const Ref<NRenderer> renderer = InstantiateRenderer(MainPanel()->ContentGroup(), original);
    UpdateRenderer(renderer.As<NTextLineRenderer>());
    return renderer;
}

void NLongTextArea::UpdateRenderer(const Ref<NTextLineRenderer>& renderer) const {
    renderer->SetFontName(fontName);
    renderer->SetFontStyle(fontStyle);
    renderer->SetColor(color);
    renderer->SetPivot(pivot);
    renderer->SetOriginalFontSize(originalFontSize);
}
