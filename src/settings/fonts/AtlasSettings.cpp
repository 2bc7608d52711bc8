/*
 * Loads sprite atlases by name, builds the paths of their source files and picks which of an
 * atlas's sizes suits the device. Loaded atlases are shared by the whole process in one map, which
 * is emptied whenever a scene is unloaded. The path methods of AtlasInfo take their formats from
 * the live AtlasSettings instance, so their results change when other settings are published.
 */
#include "settings/fonts/AtlasSettings.h"

#include "engine/resources/NResources.h"
#include "platform/base/Format.h"
#include "platform/scene/SceneManager.h"
#include "ui/render/atlas/UIAtlas.h"

#include <algorithm>

// The two folder overrides aren't described, so an entry read from a text has them empty and uses
// the folders of the live settings.
DESCRIBE(AtlasSettings::AtlasInfo) {
    type.Field("Name", &AtlasInfo::Name)
        FIELDS(AtlasInfo, Sizes, FallbackAtlasName);
}

DESCRIBE(AtlasSettings) {
    type.Field("ResourcesPath", &AtlasSettings::ResourcesPath)
        FIELDS(AtlasSettings, ReferenceAtlasNameTemplate, NormalAtlasSuffix, MaterialSuffix, AtlasImagesLocation,
               AtlasesLocation, MaterialLocation, AtlasesList, AtlasSizes);
}

namespace {

// Those loaded since a scene was last unloaded.
std::map<std::string, Ref<UIAtlas>>& LoadedAtlases() {
    // Allocated and never deleted, so that no atlas reference is released while the program's
    // statics are being destroyed at exit.
    static auto& atlases = *new std::map<std::string, Ref<UIAtlas>>();
    // The initializer of a static runs once, which makes the first call subscribe and later calls
    // skip it.
    static const bool isSubscribed = [] {
        SceneManager::SceneUnloaded().Add([](const Scene&) { LoadedAtlases().clear(); });
        return true;
    }();
    static_cast<void>(isSubscribed);
    return atlases;
}

} // namespace

Ref<UIAtlas> AtlasSettings::GetAtlas(const std::string& atlasName) {
    if (atlasName.empty())
        return nullptr;
    // The empty entry made here stays in the map if loading throws. The check below treats it like
    // a missing one, so the next call tries again.
    Ref<UIAtlas>& atlas = LoadedAtlases()[atlasName];
    if (!atlas) {
        const std::string path = FormatInvariant(ResourcesPath, atlasName);
        atlas = Kavrin::Util::EngineLib::NResources::Load<UIAtlas>(path);
        if (!atlas)
            throw Exception("Could not load atlas template " + atlasName + " " + path);
    }
    return atlas;
}

// Name is declared before the folders and so is already set when they are formatted; the parameter
// has been moved from by then. Empty formats leave the overrides empty, which selects the usual
// folders.
AtlasSettings::AtlasInfo::AtlasInfo(std::string name, std::vector<Existence> sizes, std::string fallbackAtlasName,
                                    const std::string& folderFormat, const std::string& materialFormat)
    : Name(std::move(name)), Sizes(std::move(sizes)), FallbackAtlasName(std::move(fallbackAtlasName)),
      folderOverride(FormatInvariant(folderFormat, Name)), materialFolderOverride(FormatInvariant(materialFormat, Name)) {}

std::string AtlasSettings::AtlasInfo::Folder() const {
    return folderOverride.empty() ? FormatInvariant(AtlasSettings::Instance().AtlasesLocation, Name) : folderOverride;
}

std::string AtlasSettings::AtlasInfo::MaterialFolder() const {
    return materialFolderOverride.empty() ? FormatInvariant(AtlasSettings::Instance().MaterialLocation, Name)
                                          : materialFolderOverride;
}

// With the suffix "Atlas{0}px", the name "NewUI" and size 512 give "NewUIAtlas512px". The suffix
// of AtlasSettingsTX has no placeholder, so there it is "NewUIAtlas" for any size.
std::string AtlasSettings::AtlasInfo::FileName(int size) const {
    return Name + FormatInvariant(AtlasSettings::Instance().NormalAtlasSuffix, size);
}

std::string AtlasSettings::AtlasInfo::MaterialName(int size) const {
    return Name + FormatInvariant(AtlasSettings::Instance().MaterialSuffix, size);
}

// No separator is added after the folder, so the location formats must end with a slash.
std::string AtlasSettings::AtlasInfo::TextureLocation(int size) const {
    return Folder() + MaterialName(size) + ".png";
}

std::string AtlasSettings::AtlasInfo::TextureLocationForBuild(int size) const {
    return Folder() + "Resources/" + FileName(size) + ".bytes";
}

std::string AtlasSettings::AtlasInfo::SpriteDataLocation(int size) const {
    return Folder() + FileName(size) + AtlasDataSufix;
}

std::string AtlasSettings::AtlasInfo::SpriteDataLocationForBuild(int size) const {
    return Folder() + "Resources/" + FileName(size) + AtlasDataSufix;
}

// Relies on AtlasSizes being in ascending order. With sizes 512, 1024 and 2048, a device size of
// 1024 and an atlas that lacks only 1024, the first loop finds 512 and 2048 isn't tried.
std::optional<int> AtlasSettings::AtlasInfo::GetAtlasSizeForDevice(bool getJustEmbedded) const {
    AtlasSettings& settings = AtlasSettings::Instance();
    // The shorter list sets the limit, so that an index is valid in both.
    const int count = int(std::min(Sizes.size(), settings.AtlasSizes.size()));
    const auto isThere = [this, getJustEmbedded](int index) {
        const Existence existence = Sizes[std::size_t(index)];
        return getJustEmbedded ? existence == Existence::Embedded : existence != Existence::DoesntExist;
    };
    // This is -1 when the device's size isn't listed; the first loop is then skipped and the
    // second searches from index 0.
    const int start = settings.GetSizeIndex(settings.UsedSizeForDevice());
    for (int index = std::min(start, count - 1); index >= 0; --index)
        if (isThere(index))
            return settings.AtlasSizes[std::size_t(index)];
    for (int index = start + 1; index < count; ++index)
        if (isThere(index))
            return settings.AtlasSizes[std::size_t(index)];
    return std::nullopt;
}

// Determined once for each settings object, so changing AtlasSizes afterwards doesn't change the
// answer.
int AtlasSettings::UsedSizeForDevice() {
    if (!usedSizeForDevice)
        usedSizeForDevice = DetermineUsedSizeForDevice();
    return *usedSizeForDevice;
}

int AtlasSettings::GetSizeIndex(int size) const {
    const auto found = std::find(AtlasSizes.begin(), AtlasSizes.end(), size);
    return found == AtlasSizes.end() ? -1 : int(found - AtlasSizes.begin());
}

// An even count gives the upper of the two middle ones: index 2 of four.
int AtlasSettings::DetermineUsedSizeForDevice() const {
    return AtlasSizes.empty() ? -1 : AtlasSizes[AtlasSizes.size() / 2];
}

DESCRIBE(AtlasSettingsTX) { type.Base<AtlasSettings>(); }

AtlasSettingsTX::AtlasSettingsTX() {
    ResourcesPath = "Atlases/{0}";
    NormalAtlasSuffix = "Atlas";
    MaterialSuffix = "Atlas";
    AtlasImagesLocation = "GraphicsZU/{0}/{1}px";
    AtlasesLocation = "Source/Atlases/";
    MaterialLocation = "Source/Atlases/";
    AtlasesList = {AtlasInfo("NewUI", {AtlasInfo::Existence::Embedded})};
    AtlasSizes = {1422};
}
