/*
 * Packs pictures of different sizes into one texture, with padding around each. AddTextures first
 * tries the free places of the current packer; when that fails, Repack drops the unused sprites
 * and lays out the rest with the new pictures in a new texture. Both try the layout on a separate
 * packer and take it over only after each request has found a cell, so a failure leaves the
 * sprites and the texture as they were.
 */
#include "ui/render/atlas/AbsoluteAtlas.h"

using Heuristic = TexturePacker::FreeRectChoiceHeuristic;

static Rect RequestFor(int width, int height) {
    return {0, 0, float(width) + 2 * DynamicAtlas::Padding, float(height) + 2 * DynamicAtlas::Padding};
}

static bool IsUsed(const UISpriteData& sprite) {
    // The cast relies on the sprites here being DynamicSpriteData, which is what DrawNewTextures
    // makes.
    return static_cast<const DynamicSpriteData&>(sprite).IsUsed();
}

AbsoluteAtlas::AbsoluteAtlas(std::string atlasName, const Vector2& maxSize, const Vector2& initialSize)
    : DynamicAtlas(std::move(atlasName), maxSize), initialSize(initialSize), packer(initialSize) {
    if (maxSize.x < initialSize.x || maxSize.y < initialSize.y)
        logger.FatalError("Absolute atlas initial size can not be greater than maximum size of it. " + AtlasName());
}

float AbsoluteAtlas::MinimalAtlasTextureArea(const Textures& textures, Counting counting) const {
    float area = 0;
    const auto add = [&area](int width, int height) {
        const Rect request = RequestFor(width, height);
        area += request.width * request.height;
    };
    if (GetUIAtlas())
        for (const Ptr<UISpriteData>& sprite : GetUIAtlas()->SpriteList())
            if (counting == Counting::All || IsUsed(*sprite))
                add(sprite->width, sprite->height);
    for (const Ref<Texture>& texture : textures)
        add(texture->Width(), texture->Height());
    return area;
}

bool AbsoluteAtlas::TryResizingSmallerEdge(Vector2& size) const {
    const bool canWiden = MaxSize().x >= 2 * size.x;
    const bool canHeighten = MaxSize().y >= 2 * size.y;
    if (!canWiden && !canHeighten)
        return false;
    // Widening comes first when the edges are equal: 64x64 becomes 128x64, then 128x128. An edge
    // that can't double any more leaves the growth to the other.
    if (canWiden && (!canHeighten || size.x <= size.y))
        size.x *= 2;
    else
        size.y *= 2;
    return true;
}

bool AbsoluteAtlas::TryFindingMinimalAtlasTextureSize(const Textures& textures, Vector2& size) const {
    return FindSize(textures, Counting::Used, size);
}

bool AbsoluteAtlas::FindSize(const Textures& textures, Counting counting, Vector2& size) const {
    const float area = MinimalAtlasTextureArea(textures, counting);
    if (area > MaxSize().x * MaxSize().y)
        return false;
    size = initialSize;
    // An area of 5000 doesn't fit into 64 * 64 = 4096, so the size becomes 128 * 64 = 8192. Enough
    // area doesn't mean that the shapes fit; the packer decides that.
    while (area > size.x * size.y)
        if (!TryResizingSmallerEdge(size))
            return false;
    return true;
}

bool AbsoluteAtlas::AddTextures(const Textures& textures) {
    if (IsEmpty())
        packer.Init(initialSize);
    return AddToFreePlaces(textures) || Repack(textures);
}

bool AbsoluteAtlas::AddToFreePlaces(const Textures& textures) {
    Vector2 size;
    // Unused sprites count too, as they still take up their cells. A size other than the packer's
    // means that the texture would have to change, which is left to Repack.
    if (!FindSize(textures, Counting::All, size) || int(size.x) != packer.Width() || int(size.y) != packer.Height())
        return false;
    std::vector<Rect> requests;
    for (const Ref<Texture>& texture : textures)
        requests.push_back(RequestFor(texture->Width(), texture->Height()));
    TexturePacker packed = packer;
    const auto cells = packed.Insert(requests, Heuristic::RectBestShortSideFit);
    if (!cells)
        return false;
    packer = std::move(packed);
    const bool isFirst = IsEmpty();
    if (isFirst)
        SetAtlasTexture(CreateRenderTexture(initialSize));
    DrawNewTextures(textures, Listed(*cells), 0, false);
    if (isFirst)
        DispatchTextureChanged();
    return true;
}

// Changes nothing unless everything has found its place.
bool AbsoluteAtlas::Repack(const Textures& textures) {
    Vector2 size;
    if (!FindSize(textures, Counting::Used, size))
        return false;
    std::vector<Rect> all;
    for (const Ptr<UISpriteData>& sprite : NeededUIAtlas().SpriteList())
        if (IsUsed(*sprite))
            all.push_back(RequestFor(sprite->width, sprite->height));
    // The cells before this index belong to the sprites that stay, in the order of the list; those
    // of the new pictures follow.
    const int kept = int(all.size());
    for (const Ref<Texture>& texture : textures)
        all.push_back(RequestFor(texture->Width(), texture->Height()));

    TexturePacker packed(size);
    std::optional<std::vector<Rect>> cells;
    while (true) {
        // Each round asks for all the rectangles again, since the packer starts anew at the bigger
        // size.
        std::vector<Rect> requests = all;
        cells = packed.Insert(requests, Heuristic::RectBestShortSideFit);
        if (cells)
            break;
        if (!TryResizingSmallerEdge(size))
            return false;
        packed.Init(size);
    }
    packer = std::move(packed);
    // Must come before DrawOldAtlas, which gives the i-th sprite the i-th cell: the cells were
    // asked for without the unused ones.
    NeededUIAtlas().RemoveAllSpriteData([](const UISpriteData& sprite) { return !IsUsed(sprite); });
    numberOfUnused = 0;
    const Positions positions = Listed(*cells);
    DrawOldAtlas(CreateRenderTexture(size), positions);
    DrawNewTextures(textures, positions, kept, false);
    DispatchTextureChanged();
    return true;
}
