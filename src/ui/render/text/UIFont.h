#pragma once

#include "core/containers/BetterList.h"
#include "platform/assets/DataAsset.h"
#include "platform/math/Color.h"
#include "platform/math/Vector2.h"
#include "platform/math/Vector3.h"
#include "platform/text/Font.h"
#include "ui/render/text/UIFontPlaceholderProperties.h"
#include "ui/render/text/UIFontStrategy.h"

#include <optional>
#include <string_view>
#include <vector>

class Material;
class Texture;

// A font of the interface: measures, breaks and prints texts with the letters of an engine font, or leaves all of it to
// the font that stands in for it in the player's language. Lengths are whole pixels at the font size given, texts UTF-16.
class UIFont final : public DataAsset {
public:
    enum class Alignment { Left = 0, Center = 1, Right = 2 };
    using Placeholders = std::vector<UIFontPlaceholderProperties>;
    template <class T>
    using BetterList = Kavrin::Util::BaseLib::BetterList<T>;

    static constexpr char16_t ZeroWidthSpace = u'\u200B';

    const std::vector<UIFontStrategy>& FontStrategies() const { return fontStrategies; }
    void AddFontStrategy(const UIFontStrategy& strategy); // in place of the one with its language
    bool HasFontStrategy(std::string_view languageCode) const;
    const Ref<UIFont>& DefaultFont() const { return defaultFont; }
    void SetDefaultFont(const Ref<UIFont>& value);
    // What stands in for this font now, or none.
    Ref<UIFont> ReplacementFont() const;

    // These are answered by the font at the end of the chain of replacements.
    Ref<Font> DynamicFont() const;
    void SetDynamicFont(const Ref<Font>& value);
    bool IsValid() const { return bool(DynamicFont()); }
    Ref<Material> GetMaterial() const;
    void SetMaterial(const Ref<Material>& value);
    bool PremultipliedAlpha() const;
    Ref<Texture> GetTexture() const;
    Ref<Texture> DynamicTexture() const;

    // Follows the player's language from now on.
    void InitFont();
    void OnLanguageChanged() { MarkAsDirty(); }
    // Every active label that uses the font or a relative of it is linked anew.
    void MarkAsDirty();
    // By their engine fonts, or because one stands in for the other.
    static bool CheckIfRelated(const Ref<UIFont>& a, const Ref<UIFont>& b);
    bool References(const Ref<UIFont>& font) const;

    void Request(std::u16string_view text, int fontSize, FontStyle fontStyle);
    int GetThreeDotsWidth(int fontSize, FontStyle fontStyle) const;

    // The game's texts are read as its language is, whatever names stand in them; what players write, as its letters are.
    static bool IsReadFromRightToLeft(std::u16string_view text, bool isOfTheGame);

    // The spacings are pixels added after every letter and every line. Placeholders may be nullptr.
    Vector2 CalculatePrintedSize(std::u16string_view text, int fontSize, FontStyle fontStyle, bool encoding,
                                 const Placeholders* placeholders = nullptr, int spacingX = 0, int spacingY = 0);
    // False when not all of it fits.
    bool WrapText(std::u16string_view text, int fontSize, FontStyle fontStyle, std::u16string& finalText, int width,
                  int height, int maxLines, bool encoding, bool isFontShrinking = false,
                  const Placeholders* placeholders = nullptr, bool allowVerticalTextOverflow = false, int spacingX = 0,
                  int spacingY = 0);
    // The text with its last line cut to the width.
    std::u16string ClipLastLineToWidth(std::u16string_view text, int fontSize, FontStyle fontStyle, int width,
                                       bool encoding, const Placeholders* placeholders = nullptr, int spacingX = 0);

    // The number of a token such as "{12}" that starts at the index; -1 when none does.
    static int CheckIfItIsPlaceholder(std::u16string_view text, int index, int& numberOfCharacters);
    // The length of a token that has an entry in the list, else 0. The record becomes an empty letter as wide as its box.
    static int FindPlaceholder(std::u16string_view text, int fontSize, int indexInText, const Placeholders* placeholders,
                               Glyph& characterInfo, int& placeholderIndex);
    static int FindPlaceholder(std::u16string_view text, int fontSize, int indexInText, const Placeholders* placeholders,
                               Glyph& characterInfo);
    static void EndLine(std::u16string& builder);

    // Appends four vertices for each letter of a wrapped text, whose first line begins at the origin, y upwards. The
    // placeholders get their places.
    void Print(std::u16string_view text, int fontSize, FontStyle fontStyle, Color32 color, Color32 colorOver,
               BetterList<Vector3>& verts, BetterList<Vector2>& uvs, BetterList<Color32>& cols,
               BetterList<Vector2>& colorsOver, bool encoding, Alignment alignment, int lineWidth, bool premultiply,
               Placeholders* placeholders = nullptr, int spacingX = 0, int spacingY = 0);
    // Moves the vertices from the offset on, and says how far.
    static float Align(BetterList<Vector3>& verts, int indexOffset, Alignment alignment, int textWidth, int lineWidth);

    // The font of the strategies that lacks the fewest letters of a text.
    Ref<UIFont> GetFontByText(std::u16string_view text, int fontSize, FontStyle fontStyle);
    static bool AllGlyphsExistInFont(const Ref<UIFont>& font, std::u16string_view text, int fontSize,
                                     FontStyle fontStyle, int& numOfMissingChars);

private:
    UIFont& Last(); // of the chain of replacements
    const UIFont& Last() const { return const_cast<UIFont*>(this)->Last(); }

    Ref<Material> mMat;
    std::vector<UIFontStrategy> fontStrategies;
    Ref<UIFont> defaultFont;
    Ref<Font> mDynamicFont;
    float mDynamicFontOffset = 0; // from the top of a line to where its letters stand
    mutable std::optional<bool> mPMA;
    std::vector<Color> mColors; // of the tags that are open while printing

    REFLECTED(UIFont);
};
