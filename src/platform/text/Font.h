#pragma once

#include "platform/assets/AssetKind.h"
#include "platform/base/CallbackList.h"
#include "platform/base/Object.h"
#include "platform/base/Reflect.h"
#include "platform/base/Ref.h"
#include "platform/math/Vector2.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

class GlyphTexture;
class Material;
class Texture;

enum class FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldItalic = 3 };
REFLECT_ENUM(FontStyle, Normal, Bold, Italic, BoldItalic);

// One character at one size and style, in whole pixels. Its box is measured from the pen on the baseline, y upwards.
struct Glyph {
    int advance = 0; // from its pen to the next one's
    int minX = 0;
    int minY = 0;
    int maxY = 0;
    int width = 0;
    int height = 0;
    // Its corners in the font's texture.
    Vector2 uvTopLeft;
    Vector2 uvTopRight;
    Vector2 uvBottomLeft;
    Vector2 uvBottomRight;
};

// Letters, drawn when they are first needed into one texture, which stays the same object while it grows.
class Font final : public Object {
    REFLECTED(Font);

public:
    // Files of letter shapes. The first is the font itself; the others are asked, in their order, for what it lacks.
    struct Face {
        AssetFile file;
        FontStyle style = FontStyle::Normal; // that it was made for; missing styles are derived from the normal one
        int index = 0;                       // in a file with several
    };
    Font(std::string name, std::vector<Face> faces);
    ~Font() override;

    // Their family names, the font's own first.
    std::vector<std::string> FontNames() const;
    // Fonts of the device, asked for what all faces lack. Those that it hasn't got are passed over.
    const std::vector<std::string>& SystemFontNames() const { return systemFontNames; }
    void SetSystemFontNames(std::vector<std::string> value);

    // Draws what the texture lacks of a text.
    void Request(std::u16string_view text, int size, FontStyle style = FontStyle::Normal);
    // A box for a letter that nobody has; nullptr for such a mark, and for what wasn't requested. Good until the next request.
    const Glyph* Find(char16_t character, int size, FontStyle style = FontStyle::Normal) const;

    Ref<Texture> GetTexture() const;
    // White text with that texture.
    Ref<Material> GetMaterial() const;

    // A font's texture was rebuilt: all corners that were read from its glyphs are wrong now. Told inside the request.
    static CallbackList<Font&>& TextureRebuilt();
    // Counts the same, for those who only look now and then.
    unsigned TextureVersion() const { return textureVersion; }

private:
    struct OpenFace;
    struct Entry {
        Glyph glyph;
        // In the texture.
        int x = 0;
        int y = 0;
        bool exists = false;
    };
    using Key = std::uint64_t;

    static Key KeyOf(char16_t character, int size, FontStyle style);
    const std::vector<std::unique_ptr<OpenFace>>& OpenFaces() const;
    // The face that has the character, its own style first.
    const OpenFace* FindFace(char16_t character, FontStyle style) const;
    Entry Draw(char16_t character, int size, FontStyle style);
    void SetCorners(Entry& entry) const;
    void HandleRebuilt();
    // Forgets all letters; those that are still shown are requested again.
    void StartAgain();

    std::vector<Face> faces; // the font's own, then those of the device
    std::size_t ownFaceCount;
    std::vector<std::string> systemFontNames;
    mutable std::vector<std::unique_ptr<OpenFace>> openFaces;
    std::unordered_map<Key, Entry> entries;
    std::unique_ptr<GlyphTexture> texture;
    mutable std::unique_ptr<Material> material;
    unsigned textureVersion = 0;
    bool isFull = false;
};
