/*
 * Draws letters with FreeType when they are first requested and keeps them, by character, size and
 * style, in one growing texture. Request calls Draw for what is missing; Draw picks a face,
 * renders the letter and hands its pixels to the GlyphTexture, and Find afterwards only looks up
 * the result. Corners are fractions of the texture's size, so a change of size goes through
 * HandleRebuilt, which recomputes them, raises the version and tells the listeners. When no more
 * room can be made, isFull stops further drawing until StartAgain has emptied everything in the
 * drawing stage.
 */
#include "platform/text/Font.h"

#include "platform/assets/FilePack.h"
#include "platform/assets/ValueReader.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/render/Material.h"
#include "platform/scene/FrameLoop.h"
#include "platform/text/GlyphTexture.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_SYNTHESIS_H

namespace {

FT_Library Library() {
    // Opened once, at the first use. If that throws, the static stays unset and the next call
    // tries again.
    static const FT_Library library = [] {
        FT_Library result = nullptr;
        if (FT_Init_FreeType(&result) != 0)
            throw IOException("Letters can't be drawn");
        return result;
    }();
    return library;
}

// Tests bits: BoldItalic is 3 and so has both Bold (1) and Italic (2), while Normal is 0 and has
// neither.
bool Has(FontStyle style, FontStyle part) { return int(style) & int(part); }

std::optional<Font::Face> FindSystemFont(const std::string& family) {
    const std::unique_ptr<FcPattern, void (*)(FcPattern*)> pattern(FcPatternCreate(), &FcPatternDestroy);
    FcPatternAddString(pattern.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(family.c_str()));
    FcPatternAddBool(pattern.get(), FC_SCALABLE, FcTrue);
    const std::unique_ptr<FcObjectSet, void (*)(FcObjectSet*)> wanted(FcObjectSetBuild(FC_FILE, FC_INDEX, nullptr),
                                                                      &FcObjectSetDestroy);
    // FcFontList gives only fonts that match the family, where a best-match search would offer a
    // substitute. An unknown name therefore ends as nullopt.
    const std::unique_ptr<FcFontSet, void (*)(FcFontSet*)> found(FcFontList(nullptr, pattern.get(), wanted.get()),
                                                                 &FcFontSetDestroy);
    FcChar8* file = nullptr;
    int index = 0;
    if (!found || found->nfont == 0 || FcPatternGetString(found->fonts[0], FC_FILE, 0, &file) != FcResultMatch)
        return std::nullopt;
    FcPatternGetInteger(found->fonts[0], FC_INDEX, 0, &index);
    // Copied, because the characters belong to the font set, which is freed on return.
    const std::string path = reinterpret_cast<const char*>(file);
    return Font::Face{.file = {.path = path, .file = path}, .index = index};
}

// Marks, joiners and the second half of a pair leave no trace when nobody has them; private characters are the game's own.
bool NeedsBox(char16_t character) {
    constexpr std::pair<char16_t, char16_t> Silent[] = {{0, 0x20},         {0x7F, 0x9F},     {0x300, 0x36F},   {0x200B, 0x200F},
                                                        {0x2028, 0x202F}, {0x2060, 0x206F}, {0xDC00, 0xF8FF}, {0xFE00, 0xFE2F},
                                                        {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFF}};
    // The ranges include both ends. For an emoji stored as D83D DE00 the first half lies in none
    // of them and gets a box, the second falls into DC00 to F8FF and gets nothing, so the pair
    // shows one box.
    return std::ranges::none_of(Silent, [=](const auto& range) { return character >= range.first && character <= range.second; });
}

} // namespace

struct Font::OpenFace {
    explicit OpenFace(const Face& source) : style(source.style) {
        const auto& [path, file, pack] = source.file;
        FT_Error error = 0;
        if (pack) {
            // FreeType reads from these bytes as long as the face is open and makes no copy, so
            // the pack has to keep them until FT_Done_Face.
            const std::span<const std::uint8_t> bytes = pack->Read(file.generic_string());
            error = FT_New_Memory_Face(Library(), bytes.data(), FT_Long(bytes.size()), source.index, &face);
        } else {
            error = FT_New_Face(Library(), file.c_str(), source.index, &face);
        }
        if (error != 0)
            throw IOException("Can't read the font " + file.string());
    }
    ~OpenFace() { FT_Done_Face(face); }
    // A copy would release the same FT_Face twice.
    OpenFace(const OpenFace&) = delete;

    FT_Face face = nullptr;
    FontStyle style;
};

// A line for each face: its style, then its file beside this one.
DESCRIBE(Font) {
    type.Mark<AssetKind>("font", [](const AssetFile& file) -> std::unique_ptr<Object> {
        std::vector<Face> faces;
        for (const SyntaxField& field : ParseSyntax(file.ReadText()).fields) {
            FontStyle style = FontStyle::Normal;
            // The field's name is the style and its value the file, so a field named Bold gives a
            // face with FontStyle::Bold.
            ValueReader().Read(TypeOf<FontStyle>(), &style, {.text = field.name});
            faces.push_back({file.Beside(field.value.text), style});
        }
        // Draw takes the first face without asking whether there is one, so a font needs at least
        // one.
        if (faces.empty())
            throw FormatException("it names no face");
        return std::make_unique<Font>(file.file.stem(), std::move(faces));
    });
}

// The count is taken from this->faces, since the parameter of the same name has been moved from by
// then. It marks where the font's own faces end and those of the device begin.
Font::Font(std::string name, std::vector<Face> faces)
    : faces(std::move(faces)), ownFaceCount(this->faces.size()), texture(std::make_unique<GlyphTexture>()) {
    SetName(std::move(name));
    texture->SetName(Name());
}

// Defined here, where OpenFace and GlyphTexture are complete; the header only declares them, which
// isn't enough to delete them.
Font::~Font() = default;

// Opens the faces at the first need, in the order of the list, so the front one is always the font
// itself.
const std::vector<std::unique_ptr<Font::OpenFace>>& Font::OpenFaces() const {
    if (openFaces.empty())
        for (const Face& face : faces)
            openFaces.push_back(std::make_unique<OpenFace>(face));
    return openFaces;
}

std::vector<std::string> Font::FontNames() const {
    std::vector<std::string> names;
    for (const auto& open : OpenFaces())
        if (open->face->family_name)
            names.emplace_back(open->face->family_name);
    return names;
}

void Font::SetSystemFontNames(std::vector<std::string> value) {
    // What nobody had is drawn anew.
    std::erase_if(entries, [this](const auto& entry) { return !FindFace(char16_t(entry.first), FontStyle(entry.first >> 32)); });
    systemFontNames = std::move(value);
    faces.resize(ownFaceCount);
    for (const std::string& name : systemFontNames)
        if (const std::optional<Face> face = FindSystemFont(name))
            faces.push_back(*face);
    // The open faces mirror the list, so they are dropped and opened again from the new one.
    openFaces.clear();
    HandleRebuilt(); // whoever lacked a letter asks again
}

CallbackList<Font&>& Font::TextureRebuilt() {
    // Never destroyed, so that it can still be used while other static objects are torn down at
    // exit.
    static auto& list = *new CallbackList<Font&>;
    return list;
}

Ref<Texture> Font::GetTexture() const { return Ref<Texture>(texture.get()); }

Ref<Material> Font::GetMaterial() const {
    if (!material) {
        material = std::make_unique<Material>(Shader::Find("Unlit/Dynamic Font"));
        material->SetName(Name());
        material->SetMainTexture(GetTexture());
    }
    return Ref<Material>(material.get());
}

// Character in bits 0 to 15, size in 16 to 31, style from 32 on: 'A' (0x41) at size 16 in Bold
// gives 0x100100041. Only the low 16 bits of the size count, so sizes have to stay below 65536.
Font::Key Font::KeyOf(char16_t character, int size, FontStyle style) {
    return Key(character) | Key(std::uint16_t(size)) << 16 | Key(style) << 32;
}

const Glyph* Font::Find(char16_t character, int size, FontStyle style) const {
    const auto found = entries.find(KeyOf(character, size, style));
    return found != entries.end() && found->second.exists ? &found->second.glyph : nullptr;
}

void Font::Request(std::u16string_view text, int size, FontStyle style) {
    if (size <= 0 || isFull)
        return;
    // Remembered to notice growth, which makes the corners of all earlier letters wrong.
    const int width = texture->Width();
    const int height = texture->Height();
    for (const char16_t character : text) {
        const Key key = KeyOf(character, size, style);
        if (entries.contains(key))
            continue;
        const Entry entry = Draw(character, size, style);
        // The letter that found no place isn't stored, so it counts as missing and is asked for
        // again after the restart. The check of the size below still matters here, as the texture
        // may have grown before it gave up.
        if (isFull) {
            // Whatever is being laid out at this moment relies on the letters that are there.
            EngineLog::Warning("The texture of the font " + Name() + " is full and starts again", this);
            FrameLoop::Add(FrameStage::Drawing, Bind<&Font::StartAgain>(this));
            break;
        }
        // Stored even if nothing could be drawn, which spares another search through the faces.
        entries.emplace(key, entry);
    }
    if (texture->Width() != width || texture->Height() != height)
        HandleRebuilt();
}

const Font::OpenFace* Font::FindFace(char16_t character, FontStyle style) const {
    const OpenFace* found = nullptr;
    for (const auto& open : OpenFaces()) {
        // Asked for BoldItalic with a Normal and a Bold face, this passes over the Bold one and
        // settles for the Normal one, from which Draw derives the style if it is the font's first.
        // An exact match wins even if it comes later.
        if (open->style != FontStyle::Normal && open->style != style)
            continue;
        if (FT_Get_Char_Index(open->face, character) == 0)
            continue;
        if (open->style == style)
            return open.get();
        if (!found)
            found = open.get();
    }
    return found;
}

Font::Entry Font::Draw(char16_t character, int size, FontStyle style) {
    Entry entry;
    const OpenFace* open = FindFace(character, style);
    if (!open && NeedsBox(character))
        open = OpenFaces().front().get();
    // Number 0 of each face is the box.
    if (!open || FT_Set_Pixel_Sizes(open->face, 0, FT_UInt(size)) != 0 ||
        FT_Load_Glyph(open->face, FT_Get_Char_Index(open->face, character), FT_LOAD_TARGET_LIGHT) != 0)
        return entry;
    // The slot belongs to the face and is overwritten by its next letter, so the pixels must be in
    // the texture before this returns.
    const FT_GlyphSlot slot = open->face->glyph;
    // Only the font itself has styles to derive: heavy or slanted Arabic or Chinese letters can't be read.
    if (open == OpenFaces().front().get() && open->style != style) {
        if (Has(style, FontStyle::Bold))
            FT_GlyphSlot_Embolden(slot);
        if (Has(style, FontStyle::Italic))
            FT_GlyphSlot_Oblique(slot);
    }
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0)
        return entry;

    const FT_Bitmap& bitmap = slot->bitmap;
    const int width = int(bitmap.width);
    const int height = int(bitmap.rows);
    entry.exists = true;
    // The advance comes in 64ths of a pixel and is rounded: 620 becomes 652 >> 6 = 10. The bottom
    // follows from top and height, so a 'g' with top 7 and height 10 reaches down to -3.
    entry.glyph = {int((slot->advance.x + 32) >> 6), slot->bitmap_left, slot->bitmap_top - height, slot->bitmap_top,
                   width, height};
    // A space has an advance but no pixels; it exists without taking room in the texture.
    if (width > 0 && height > 0) {
        const std::optional<GlyphTexture::Place> place = texture->Add(bitmap.buffer, bitmap.pitch, width, height);
        isFull = !place;
        if (place) {
            entry.x = place->x;
            entry.y = place->y;
            SetCorners(entry);
        }
    }
    return entry;
}

// A letter at x 128 with width 16 spans 0.25 to 0.28125 in a texture 512 wide, and 0.125 to
// 0.140625 once that is 1024 wide. Its place in pixels stays.
void Font::SetCorners(Entry& entry) const {
    const float left = float(entry.x) / float(texture->Width());
    const float right = float(entry.x + entry.glyph.width) / float(texture->Width());
    const float bottom = float(entry.y) / float(texture->Height());
    const float top = float(entry.y + entry.glyph.height) / float(texture->Height());
    entry.glyph.uvTopLeft = {left, top};
    entry.glyph.uvTopRight = {right, top};
    entry.glyph.uvBottomLeft = {left, bottom};
    entry.glyph.uvBottomRight = {right, bottom};
}

void Font::HandleRebuilt() {
    // The corners come first, so that listeners who call Find when told already get the new ones.
    for (auto& [key, entry] : entries)
        SetCorners(entry);
    ++textureVersion;
    TextureRebuilt().Tell(*this);
}

void Font::StartAgain() {
    // Taken out of the stage again, so that it runs once for each time the texture fills up.
    FrameLoop::Remove(FrameStage::Drawing, Bind<&Font::StartAgain>(this));
    entries.clear();
    texture->Clear();
    // Has to come before the listeners are told, or their requests would return at once.
    isFull = false;
    HandleRebuilt();
}
