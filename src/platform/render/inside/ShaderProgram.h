#pragma once

#include "platform/base/Ref.h"
#include "platform/math/Matrix4x4.h"
#include "platform/render/ShaderProperty.h"

#include <optional>
#include <span>
#include <string>
#include <vector>

class Material;
class Texture;

// A shader as the graphics chip runs it. For the sources of this folder.
class ShaderProgram {
public:
    // Throws FormatException with what the compiler says.
    ShaderProgram(const std::string& vertexText, const std::string& fragmentText);
    ~ShaderProgram();
    ShaderProgram(const ShaderProgram&) = delete;

    // Skips what is as it was.
    void Use(const Material& material);
    void SetWorld(const Matrix4x4& world);
    void SetBones(std::span<const Matrix4x4> bones);

    static constexpr std::size_t MaxBones = 48;

private:
    struct Uniform {
        ShaderProperty property;
        int location;
        unsigned type;
        int textureUnit;
    };

    unsigned program = 0;
    int world = -1;
    int bones = -1;
    int mainTexturePlacement = -1;
    std::vector<Uniform> uniforms;
    unsigned materialVersion = 0;
    unsigned globalsVersion = 0;
    std::optional<Matrix4x4> currentWorld;
};

// Values that hold for all materials.
namespace ShaderGlobals {

struct Value {
    ShaderProperty property;
    Matrix4x4 matrix;
    Ref<Texture> texture;
};
const Value* Find(const ShaderProperty& property);
unsigned Version();

} // namespace ShaderGlobals
