#pragma once

#include <functional>
#include <string>

// Where one asset comes from: a bundle, or the resources of the build when it names none.
class AssetSource {
public:
    AssetSource() = default;
    explicit AssetSource(std::string path, std::string bundleName = {})
        : bundleName(std::move(bundleName)), path(std::move(path)) {}

    const std::string& BundleName() const { return bundleName; }
    const std::string& Path() const { return path; }

    bool LoadFromResources() const;
    // False when nothing was found.
    bool IsValid() const;

    std::string ToString() const { return (LoadFromResources() ? "Resources" : bundleName) + "::" + path; }
    std::size_t GetHashCode() const;
    friend bool operator==(const AssetSource& left, const AssetSource& right);

private:
    std::string bundleName;
    std::string path;
};

template <>
struct std::hash<AssetSource> {
    std::size_t operator()(const AssetSource& source) const noexcept { return source.GetHashCode(); }
};

// Two texts, the path first, each behind its length in groups of 7 bits.
struct AssetSourceSerializationSupport {
    static void WriteAssetSource(std::ostream& writer, const AssetSource& source);
    // Throws IOException when it isn't whole.
    static AssetSource ReadAssetSource(std::istream& reader);
};
