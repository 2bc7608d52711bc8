#pragma once

#include "platform/animation/Skeleton.h"
#include "platform/assets/AssetKind.h"
#include "platform/render/Mesh.h"
#include "platform/render/Texture.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

// What a model file holds, in the game's axes: left-handed, y up, metres; texture coordinates grow upwards.
class Model final : public Object, public IAssetParts {
    REFLECTED(Model);

public:
    struct Part {
        std::string name;
        JointPose placement;
        std::unique_ptr<Mesh> mesh;
        // One for each slot of the mesh.
        std::vector<std::string> materials;
    };
    struct Picture {
        std::string material;
        std::unique_ptr<Texture> texture;
    };

    // A binary glTF file. Throws IOException when it is none or broken.
    static std::unique_ptr<Model> Load(const AssetFile& file);
    static std::unique_ptr<Model> Load(const std::string& path) { return Load(AssetFile{.path = "", .file = path, .pack = nullptr}); }

    const std::vector<Part>& Parts() const { return parts; }
    // Without joints when nothing in it bends.
    const Skeleton& GetSkeleton() const { return skeleton; }
    const std::vector<SkeletonClip>& Clips() const { return clips; }

    // Nullptr or none when missing.
    const Part* FindPart(std::string_view name) const;
    const SkeletonClip* FindClip(std::string_view name) const;
    Ref<Texture> FindTexture(std::string_view material) const;
    // Meshes by the part's name, textures by their material's.
    bool VisitParts(std::string_view name, const std::function<bool(Object&)>& accept) override;

private:
    friend class ModelReader;

    std::vector<Part> parts;
    std::vector<Picture> pictures;
    Skeleton skeleton;
    std::vector<SkeletonClip> clips;
};
