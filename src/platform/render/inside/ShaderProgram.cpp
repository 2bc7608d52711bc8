#include "platform/render/inside/ShaderProgram.h"

#include "platform/base/Exception.h"
#include "platform/render/GraphicsState.h"
#include "platform/render/Material.h"
#include "platform/render/inside/MeshBuffers.h"

#include <epoxy/gl.h>

namespace {

std::vector<ShaderGlobals::Value>& Globals() {
    static auto& values = *new std::vector<ShaderGlobals::Value>;
    return values;
}
unsigned globalsVersion = 1;

ShaderGlobals::Value& Write(const ShaderProperty& property) {
    ++globalsVersion;
    for (ShaderGlobals::Value& value : Globals())
        if (value.property == property)
            return value;
    return Globals().emplace_back(property, Matrix4x4::Identity, nullptr);
}

unsigned Compile(GLenum kind, const std::string& text) {
    const unsigned shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int isFine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isFine);
    if (isFine)
        return shader;
    char log[2000] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    glDeleteShader(shader);
    throw FormatException(std::string(kind == GL_VERTEX_SHADER ? "vertex: " : "fragment: ") + log);
}

} // namespace

// A change makes every program take over all its values again.
void Shader::SetGlobalTexture(const ShaderProperty& name, const Ref<Texture>& texture) {
    const ShaderGlobals::Value* current = ShaderGlobals::Find(name);
    if (!current || !(current->texture == texture))
        Write(name).texture = texture;
}

void Shader::SetGlobalMatrix(const ShaderProperty& name, const Matrix4x4& matrix) {
    const ShaderGlobals::Value* current = ShaderGlobals::Find(name);
    if (!current || !(current->matrix == matrix))
        Write(name).matrix = matrix;
}

unsigned ShaderGlobals::Version() { return globalsVersion; }

const ShaderGlobals::Value* ShaderGlobals::Find(const ShaderProperty& property) {
    for (const Value& value : Globals())
        if (value.property == property)
            return &value;
    return nullptr;
}

ShaderProgram::ShaderProgram(const std::string& vertexText, const std::string& fragmentText) {
    const unsigned vertex = Compile(GL_VERTEX_SHADER, vertexText);
    const unsigned fragment = Compile(GL_FRAGMENT_SHADER, fragmentText);
    program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int isFine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isFine);
    if (!isFine) {
        char log[2000] = "";
        glGetProgramInfoLog(program, sizeof log, nullptr, log);
        GraphicsState::DeleteProgram(program);
        throw FormatException(log);
    }

    if (const unsigned view = glGetUniformBlockIndex(program, "View"); view != GL_INVALID_INDEX)
        glUniformBlockBinding(program, view, 0);
    GraphicsState::UseProgram(program);
    int count = 0;
    glGetProgramiv(program, GL_ACTIVE_UNIFORMS, &count);
    int textureUnit = 0;
    for (int i = 0; i < count; ++i) {
        char name[100];
        int size = 0;
        GLenum type = 0;
        glGetActiveUniform(program, unsigned(i), sizeof name, nullptr, &size, &type, name);
        const int location = glGetUniformLocation(program, name);
        if (location < 0)
            continue; // part of a block
        const std::string_view text = name;
        if (text == "world")
            world = location;
        else if (text.starts_with("bones"))
            bones = location;
        else if (text == "_MainTexPlacement")
            mainTexturePlacement = location;
        else
            uniforms.push_back({text, location, type, type == GL_SAMPLER_2D ? textureUnit++ : -1});
        if (type == GL_SAMPLER_2D)
            glUniform1i(location, textureUnit - 1);
    }
}

ShaderProgram::~ShaderProgram() { GraphicsState::DeleteProgram(program); }

void ShaderProgram::Use(const Material& material) {
    GraphicsState::UseProgram(program);
    const bool isCurrent = material.Version() == materialVersion && ShaderGlobals::Version() == globalsVersion;
    materialVersion = material.Version();
    globalsVersion = ShaderGlobals::Version();

    for (const Uniform& uniform : uniforms) {
        if (isCurrent && uniform.textureUnit < 0)
            continue;
        const Material::Value* own = material.Find(uniform.property);
        const ShaderGlobals::Value* global = own ? nullptr : ShaderGlobals::Find(uniform.property);
        if (uniform.textureUnit >= 0) {
            Texture* texture = own ? own->texture.Get() : global ? global->texture.Get() : nullptr;
            GraphicsState::BindTexture(uniform.textureUnit, (texture ? *texture : Texture::White()).Handle());
            continue;
        }
        const Vector4 value = material.GetVector(uniform.property);
        switch (uniform.type) {
            case GL_FLOAT: glUniform1f(uniform.location, value.x); break;
            case GL_FLOAT_VEC2: glUniform2f(uniform.location, value.x, value.y); break;
            case GL_FLOAT_VEC3: glUniform3f(uniform.location, value.x, value.y, value.z); break;
            case GL_FLOAT_VEC4: glUniform4f(uniform.location, value.x, value.y, value.z, value.w); break;
            case GL_FLOAT_MAT4:
                glUniformMatrix4fv(uniform.location, 1, GL_FALSE, (global ? global->matrix : Matrix4x4::Identity).Data());
                break;
            default: break;
        }
    }
    if (!isCurrent && mainTexturePlacement >= 0) {
        const Vector4& placement = material.MainTexturePlacement();
        glUniform4f(mainTexturePlacement, placement.x, placement.y, placement.z, placement.w);
    }
}

void ShaderProgram::SetWorld(const Matrix4x4& value) {
    if (world < 0 || value == currentWorld)
        return;
    glUniformMatrix4fv(world, 1, GL_FALSE, value.Data());
    currentWorld = value;
}

// Three rows of each matrix are enough, and leave room for more bones.
void ShaderProgram::SetBones(std::span<const Matrix4x4> matrices) {
    if (bones < 0)
        return;
    std::array<Vector4, MaxBones * 3> rows;
    const std::size_t count = std::min(matrices.size(), MaxBones);
    for (std::size_t i = 0; i < count; ++i)
        for (int row = 0; row < 3; ++row)
            rows[i * 3 + std::size_t(row)] = matrices[i].Row(row);
    glUniform4fv(bones, int(count * 3), &rows[0].x);
}
