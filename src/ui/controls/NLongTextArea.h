#pragma once

#include "ui/lists/NScrollableList.h"
#include "ui/render/text/UILabel.h"

// One line of a long text.
class NTextLineRenderer final : public NRenderer {
public:
    void SetFontName(const std::string& value) { Words()->SetFontName(value); }
    void SetFontStyle(::FontStyle value) { Words()->SetFontStyle(value); }
    void SetColor(const ::Color& value) { Words()->SetColor(value); }
    void SetPivot(::Pivot value) { Words()->SetPivot(value); }
    void SetOriginalFontSize(int value) { Words()->SetOriginalFontSize(value); }

protected:
    void DataChanged() override;

private:
    Ref<UILabel> Words() const;

    REFLECTED(NTextLineRenderer);
};

// A text of any length that scrolls: terms of use, for instance. Its look counts for lines that are made from then on.
class NLongTextArea : public NScrollableList {
public:
    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    int OriginalFontSize() const { return originalFontSize; }
    void SetOriginalFontSize(int value);
    int FontSizeInActualPixels() const;
    const std::string& FontName() const { return fontName; }
    void SetFontName(const std::string& value) { fontName = value; }
    ::FontStyle GetFontStyle() const { return fontStyle; }
    void SetFontStyle(::FontStyle value) { fontStyle = value; }
    const ::Color& GetColor() const { return color; }
    void SetColor(const ::Color& value) { color = value; }
    ::Pivot GetPivot() const { return pivot; }
    void SetPivot(::Pivot value) { pivot = value; }
    void UpdateRenderer(const Ref<NTextLineRenderer>& renderer) const;

protected:
    virtual int LineWidth() const;
    virtual Ptr<ListItems> GetDataProviderFromText() const;

    void CreateContent() override;
    void OnStart() override;
    void SizeChanged() override;
    Ref<NRenderer> CreateRenderer() override;

private:
    void ResizeLines();

    ::Color color = ::Color::White;
    std::string fontName;
    ::FontStyle fontStyle = ::FontStyle::Normal;
    int originalFontSize = 0;
    ::Pivot pivot = ::Pivot::Left;
    std::string text;
    mutable int wrappedWidth = 0; // of the lines that it shows

    REFLECTED(NLongTextArea);
};
