#pragma once

#include "engine/singletons/NSettings.h"
#include "platform/base/Ref.h"

#include <map>
#include <optional>

class UIAtlas;

// Where the atlases of sprites are, and their files in each size. Those only matter to tools that build them.
class AtlasSettings : public Kavrin::Util::Settings::NSettings<AtlasSettings> {
public:
    static constexpr const char* AtlasDataSufixWithoutExtension = "AtlasData";
    static constexpr const char* AtlasDataSufix = "AtlasData.txt";

    class AtlasInfo {
    public:
        enum class Existence { DoesntExist = 0, Embedded = 1, Downloadable = 2 };

        AtlasInfo() = default;
        // The formats are for folders that aren't the usual ones; "{0}" stands for the name.
        AtlasInfo(std::string name, std::vector<Existence> sizes, std::string fallbackAtlasName = {},
                  const std::string& folderFormat = {}, const std::string& materialFormat = {});

        std::string Name;
        std::vector<Existence> Sizes; // one for each of AtlasSizes
        std::string FallbackAtlasName;

        std::string Folder() const;
        std::string MaterialFolder() const;
        std::string FileName(int size) const;
        std::string MaterialName(int size) const;
        std::string TextureLocation(int size) const;
        std::string TextureLocationForBuild(int size) const;
        std::string SpriteDataLocation(int size) const;
        std::string SpriteDataLocationForBuild(int size) const;

        // The one for the device, else the next smaller one that there is, else the next larger one.
        std::optional<int> GetAtlasSizeForDevice(bool getJustEmbedded) const;

    private:
        std::string folderOverride;
        std::string materialFolderOverride;

        REFLECT_NESTED_ENUM(Existence, DoesntExist, Embedded, Downloadable);
        REFLECTED(AtlasInfo);
    };

    virtual ~AtlasSettings() = default;

    // Loaded when it is first asked for. None for an empty name; throws when there is no such atlas.
    Ref<UIAtlas> GetAtlas(const std::string& atlasName);

    std::string ResourcesPath = "{0}"; // {0} is the atlas's name
    std::string ReferenceAtlasNameTemplate = "{0}ReferenceAtlas";
    std::string NormalAtlasSuffix = "Atlas{0}px"; // {0} is the size
    std::string MaterialSuffix = "Atlas{0}px";
    std::string AtlasImagesLocation;
    std::string AtlasesLocation;
    std::string MaterialLocation;
    std::vector<AtlasInfo> AtlasesList;
    std::vector<int> AtlasSizes;

    virtual bool ResetReplacementAtlasesBeforeBuild() const { return true; }
    virtual bool UseBytesFilesForTextures() const { return true; }

    int UsedSizeForDevice();
    // Of AtlasSizes; -1 when there is no such size.
    int GetSizeIndex(int size) const;

    // The game has all of its atlases with it, so none has an address.
    virtual std::string GetAtlasBundleUrl(const std::string&, int) const { return {}; }
    virtual std::string GetAtlasMappingUrl(const std::string&, int) const { return {}; }
    virtual std::string GetAtlasMappingUrlWithoutVersion(const std::string&, int) const { return {}; }
    virtual std::string GetAtlasTextureUrl(const std::string&, int) const { return {}; }
    virtual std::string GetAtlasTextureUrlWithoutVersion(const std::string&, int) const { return {}; }

protected:
    // The middle one; -1 when there is none.
    virtual int DetermineUsedSizeForDevice() const;

private:
    std::optional<int> usedSizeForDevice;

    REFLECTED(AtlasSettings);
};

class AtlasSettingsTX final : public AtlasSettings {
public:
    AtlasSettingsTX();

    bool ResetReplacementAtlasesBeforeBuild() const override { return false; }
    bool UseBytesFilesForTextures() const override { return false; }

    REFLECTED(AtlasSettingsTX);
};
