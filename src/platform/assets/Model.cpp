#include "platform/assets/Model.h"

#include "platform/base/Exception.h"
#include "platform/base/Text.h"

#include <tiny_gltf.h>

#include <cstring>
#include <filesystem>

// The files are right-handed: x is negated, and with it what turns, and the order of each triangle. Their texture
// coordinates grow downwards.
namespace {

Vector3 ToPlace(const Vector4& v) { return {-v.x, v.y, v.z}; }
Quaternion ToRotation(const Vector4& v) { return {v.x, -v.y, -v.z, v.w}; }
Vector3 ToScale(const Vector4& v) { return {v.x, v.y, v.z}; }

Matrix4x4 Mirrored(Matrix4x4 matrix) {
    for (int i = 1; i < 4; ++i) {
        matrix(0, i) = -matrix(0, i);
        matrix(i, 0) = -matrix(i, 0);
    }
    return matrix;
}

JointPose PlacementOf(const tinygltf::Node& node) {
    const auto vector = [](const std::vector<double>& values, Vector4 missing) {
        for (std::size_t i = 0; i < std::min<std::size_t>(values.size(), 4); ++i)
            missing[int(i)] = float(values[i]);
        return missing;
    };
    return {ToPlace(vector(node.translation, {0, 0, 0, 0})), ToRotation(vector(node.rotation, {0, 0, 0, 1})),
            ToScale(vector(node.scale, {1, 1, 1, 0}))};
}

template <class T>
T& At(std::vector<T>& list, int index) {
    if (index < 0 || index >= std::ssize(list))
        throw IOException("it refers to something that isn't there");
    return list[std::size_t(index)];
}

} // namespace

class ModelReader {
public:
    ModelReader(const AssetFile& source, Model& model) : model(model), source(source) {
        tinygltf::TinyGLTF loader;
        // Pictures are read by ReadPictures.
        loader.SetImageLoader(
            [](tinygltf::Image* image, const int, std::string*, std::string*, int, int, const unsigned char* bytes,
               int size, void*) {
                image->image.assign(bytes, bytes + size);
                return true;
            },
            nullptr);
        std::string error;
        std::string warning;
        const std::vector<std::uint8_t> bytes = source.ReadBytes();
        const std::string folder = source.pack ? "" : source.file.parent_path().string();
        if (!loader.LoadBinaryFromMemory(&file, &error, &warning, bytes.data(), unsigned(bytes.size()), folder))
            throw IOException(error);
    }

    void Read() {
        ReadSkeleton();
        for (const tinygltf::Node& node : file.nodes)
            if (node.mesh >= 0)
                ReadPart(node);
        ReadPictures();
        for (const tinygltf::Animation& animation : file.animations)
            ReadClip(animation);
    }

private:
    struct Values {
        const unsigned char* data;
        std::size_t count;
        std::size_t stride;
        int componentType;
        int componentCount;
        bool isShare;
    };

    // Refuses what would be read from beyond the file.
    Values Open(int accessorIndex) {
        const tinygltf::Accessor& accessor = At(file.accessors, accessorIndex);
        const tinygltf::BufferView& view = At(file.bufferViews, accessor.bufferView);
        const std::vector<unsigned char>& buffer = At(file.buffers, view.buffer).data;
        const int stride = accessor.ByteStride(view);
        const int components = tinygltf::GetNumComponentsInType(unsigned(accessor.type));
        const int componentSize = tinygltf::GetComponentSizeInBytes(unsigned(accessor.componentType));
        if (stride <= 0 || components <= 0 || componentSize <= 0)
            throw IOException("it holds numbers of an unknown kind");
        if (view.byteOffset > buffer.size() || view.byteLength > buffer.size() - view.byteOffset ||
            accessor.byteOffset > view.byteLength || accessor.count > view.byteLength)
            throw IOException("it ends too early");
        const std::size_t last = accessor.count == 0 ? 0 : (accessor.count - 1) * std::size_t(stride);
        const std::size_t end = accessor.byteOffset + last + std::size_t(components * componentSize);
        if (end > view.byteLength)
            throw IOException("it ends too early");
        return {buffer.data() + view.byteOffset + accessor.byteOffset, accessor.count, std::size_t(stride), accessor.componentType, components,
                accessor.normalized};
    }

    static float Number(const Values& values, std::size_t index, int component) {
        const unsigned char* item = values.data + index * values.stride;
        switch (values.componentType) {
            case TINYGLTF_COMPONENT_TYPE_FLOAT: {
                float number;
                std::memcpy(&number, item + component * 4, 4);
                return number;
            }
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE: return float(item[component]) / (values.isShare ? 255.0f : 1.0f);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT: {
                std::uint16_t number;
                std::memcpy(&number, item + component * 2, 2);
                return float(number) / (values.isShare ? 65535.0f : 1.0f);
            }
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT: {
                std::uint32_t number;
                std::memcpy(&number, item + component * 4, 4);
                return float(number);
            }
            default: throw IOException("it holds numbers of an unknown kind");
        }
    }

    template <class Convert>
    auto ReadAll(int accessor, Convert convert) {
        const Values values = Open(accessor);
        std::vector<decltype(convert(Vector4{}))> result(values.count);
        for (std::size_t i = 0; i < values.count; ++i) {
            Vector4 vector{};
            for (int k = 0; k < std::min(values.componentCount, 4); ++k)
                vector[k] = Number(values, i, k);
            result[i] = convert(vector);
        }
        return result;
    }

    // Joints in an order in which parents come first.
    void ReadSkeleton() {
        jointOfNode.assign(file.nodes.size(), -1);
        if (file.skins.empty())
            return;
        const tinygltf::Skin& skin = file.skins[0];
        const Values matrices = Open(skin.inverseBindMatrices);
        if (matrices.count < skin.joints.size() || matrices.componentCount != 16)
            throw IOException("its skeleton is incomplete");

        std::vector<int> parents(file.nodes.size(), -1);
        for (std::size_t i = 0; i < file.nodes.size(); ++i)
            for (const int child : file.nodes[i].children)
                At(parents, child) = int(i);
        const auto add = [&](auto&& self, int node) -> int {
            if (node < 0)
                return -1;
            const auto place = std::find(skin.joints.begin(), skin.joints.end(), node);
            if (place == skin.joints.end())
                return -1;
            if (int known = At(jointOfNode, node); known >= 0)
                return known;
            Joint joint{file.nodes[std::size_t(node)].name, self(self, parents[std::size_t(node)]),
                        PlacementOf(file.nodes[std::size_t(node)]), {}};
            for (int i = 0; i < 16; ++i)
                joint.inverseBind.values[i] = Number(matrices, std::size_t(place - skin.joints.begin()), i);
            joint.inverseBind = Mirrored(joint.inverseBind);
            model.skeleton.joints.push_back(std::move(joint));
            return jointOfNode[std::size_t(node)] = int(model.skeleton.joints.size()) - 1;
        };
        for (const int node : skin.joints)
            jointOfSkin.push_back(add(add, node));
    }

    void ReadPart(const tinygltf::Node& node) {
        std::vector<Vector3> positions;
        std::vector<Vector3> normals;
        std::vector<Vector2> uv1;
        std::vector<Vector2> uv2;
        std::vector<BoneWeights> boneWeights;
        std::vector<int> indices;
        std::vector<MeshSlot> slots;
        Model::Part part{node.name, PlacementOf(node), std::make_unique<Mesh>(), {}};

        for (const tinygltf::Primitive& primitive : At(file.meshes, node.mesh).primitives) {
            const int firstVertex = int(positions.size());
            const auto append = [&](const char* name, auto& target, auto convert) {
                const auto found = primitive.attributes.find(name);
                if (found == primitive.attributes.end())
                    return;
                const auto values = ReadAll(found->second, convert);
                target.resize(std::size_t(firstVertex));
                target.insert(target.end(), values.begin(), values.end());
            };
            const auto toUV = [](const Vector4& v) { return Vector2{v.x, 1 - v.y}; };
            append("POSITION", positions, ToPlace);
            append("NORMAL", normals, ToPlace);
            append("TEXCOORD_0", uv1, toUV);
            append("TEXCOORD_1", uv2, toUV);
            if (primitive.attributes.contains("JOINTS_0") && primitive.attributes.contains("WEIGHTS_0")) {
                boneWeights.resize(std::size_t(firstVertex));
                AppendBoneWeights(primitive, boneWeights);
            }

            const int firstIndex = int(indices.size());
            for (const int index : ReadAll(primitive.indices, [](const Vector4& v) { return int(v.x); }))
                indices.push_back(firstVertex + index);
            for (std::size_t i = std::size_t(firstIndex); i + 2 < indices.size(); i += 3)
                std::swap(indices[i + 1], indices[i + 2]);
            slots.push_back({firstIndex, int(indices.size()) - firstIndex});
            part.materials.push_back(primitive.material < 0 ? "" : At(file.materials, primitive.material).name);
        }

        part.mesh->SetName(node.name);
        part.mesh->SetPositions(positions);
        part.mesh->SetNormals(normals);
        part.mesh->SetUV1(uv1);
        part.mesh->SetUV2(uv2);
        part.mesh->SetBoneWeights(boneWeights);
        part.mesh->SetIndices(indices);
        part.mesh->SetSlots(slots);
        model.parts.push_back(std::move(part));
    }

    void AppendBoneWeights(const tinygltf::Primitive& primitive, std::vector<BoneWeights>& target) {
        const auto same = [](const Vector4& v) { return v; };
        const std::vector<Vector4> joints = ReadAll(primitive.attributes.at("JOINTS_0"), same);
        const std::vector<Vector4> weights = ReadAll(primitive.attributes.at("WEIGHTS_0"), same);
        for (std::size_t i = 0; i < std::min(joints.size(), weights.size()); ++i) {
            BoneWeights& vertex = target.emplace_back();
            // The first takes what rounding leaves.
            int rest = 255;
            for (int k = 3; k >= 0; --k) {
                vertex.joints[std::size_t(k)] = std::uint8_t(At(jointOfSkin, int(joints[i][k])));
                const int share = k == 0 ? rest : Clamp(RoundToInt(weights[i][k] * 255), 0, rest);
                vertex.weights[std::size_t(k)] = std::uint8_t(share);
                rest -= share;
            }
        }
    }

    void ReadPictures() {
        for (const tinygltf::Material& material : file.materials) {
            const int index = material.pbrMetallicRoughness.baseColorTexture.index;
            if (index < 0)
                continue;
            const tinygltf::Texture& texture = At(file.textures, index);
            const tinygltf::Image& picture = At(file.images, texture.source);
            TextureOptions options;
            if (texture.sampler >= 0 && At(file.samplers, texture.sampler).wrapS == TINYGLTF_TEXTURE_WRAP_REPEAT)
                options.wrap = TextureWrap::Repeat;
            // Pictures of their own stand beside the model.
            PictureDecoding decoding(picture.uri.empty()
                                         ? picture.image
                                         : source.Beside(std::filesystem::path(picture.uri).filename()).ReadBytes());
            model.pictures.push_back(
                {material.name, std::make_unique<Texture>(std::move(decoding), options.For(source, material.name))});
            model.pictures.back().texture->SetName(material.name);
        }
    }

    void ReadClip(const tinygltf::Animation& animation) {
        SkeletonClip& clip = model.clips.emplace_back();
        clip.name = animation.name;
        for (const tinygltf::AnimationChannel& channel : animation.channels) {
            const int joint = At(jointOfNode, channel.target_node);
            if (joint < 0)
                continue;
            const auto known = std::find_if(clip.tracks.begin(), clip.tracks.end(),
                                            [joint](const JointTrack& track) { return track.joint == joint; });
            JointTrack& track = known != clip.tracks.end() ? *known : clip.tracks.emplace_back(joint);

            const tinygltf::AnimationSampler& sampler = animation.samplers.at(std::size_t(channel.sampler));
            std::vector<float> times = ReadAll(sampler.input, [](const Vector4& v) { return v.x; });
            if (!times.empty())
                clip.length = std::max(clip.length, times.back());
            if (channel.target_path == "translation") {
                track.positions = ReadAll(sampler.output, ToPlace);
                track.positionTimes = std::move(times);
            } else if (channel.target_path == "rotation") {
                track.rotations = ReadAll(sampler.output, ToRotation);
                track.rotationTimes = std::move(times);
            } else if (channel.target_path == "scale") {
                track.scales = ReadAll(sampler.output, ToScale);
                track.scaleTimes = std::move(times);
            }
        }
    }

    Model& model;
    const AssetFile& source;
    tinygltf::Model file;
    std::vector<int> jointOfNode;
    std::vector<int> jointOfSkin;
};

std::unique_ptr<Model> Model::Load(const AssetFile& file) {
    auto model = std::make_unique<Model>();
    model->SetName(file.file.stem());
    try {
        ModelReader(file, *model).Read();
    } catch (const Exception& error) {
        throw IOException("The model " + file.file.string() + " can't be read: " + error.Message());
    }
    return model;
}

DESCRIBE(Model) {
    type.Base<IAssetParts>().Mark<AssetKind>(
        "glb", [](const AssetFile& file) -> std::unique_ptr<Object> { return Model::Load(file); });
}

bool Model::VisitParts(std::string_view name, const std::function<bool(Object&)>& accept) {
    for (const Part& part : parts)
        if (EqualsIgnoreCase(part.name, name) && accept(*part.mesh))
            return true;
    for (const Picture& picture : pictures)
        if (EqualsIgnoreCase(picture.material, name) && accept(*picture.texture))
            return true;
    return false;
}

const Model::Part* Model::FindPart(std::string_view name) const {
    const auto found = std::find_if(parts.begin(), parts.end(), [name](const Part& part) { return part.name == name; });
    return found == parts.end() ? nullptr : &*found;
}

const SkeletonClip* Model::FindClip(std::string_view name) const {
    const auto found =
        std::find_if(clips.begin(), clips.end(), [name](const SkeletonClip& clip) { return clip.name == name; });
    return found == clips.end() ? nullptr : &*found;
}

Ref<Texture> Model::FindTexture(std::string_view material) const {
    for (const Picture& picture : pictures)
        if (picture.material == material)
            return Ref<Texture>(picture.texture.get());
    return nullptr;
}
