#pragma once

#include "platform/base/Object.h"
#include "platform/base/Reflect.h"
#include "platform/base/Ref.h"
#include "platform/math/Color.h"
#include "platform/render/Shader.h"
#include "platform/render/Texture.h"

#include <vector>

// A shader with the values it draws with.
class Material final : public Object {
    REFLECTED(Material);

public:
    explicit Material(const Ref<Shader>& shader);
    explicit Material(const Material& original);

    const Ref<Shader>& GetShader() const { return shader; }
    void SetShader(const Ref<Shader>& value);

    // Its place in the order of drawing: 2000 solid, 3000 see-through. The shader's own unless it was set.
    int Queue() const;
    void SetQueue(int value) { queue = value; }

    // Whether the shader knows the property.
    bool HasProperty(const ShaderProperty& name) const;
    float GetFloat(const ShaderProperty& name) const { return GetVector(name).x; }
    void SetFloat(const ShaderProperty& name, float value) { SetVector(name, {value, 0, 0, 0}); }
    Vector4 GetVector(const ShaderProperty& name) const;
    void SetVector(const ShaderProperty& name, const Vector4& value);
    Color GetColor(const ShaderProperty& name) const;
    void SetColor(const ShaderProperty& name, const Color& value);
    Ref<Texture> GetTexture(const ShaderProperty& name) const;
    void SetTexture(const ShaderProperty& name, const Ref<Texture>& value);

    Ref<Texture> MainTexture() const { return GetTexture(ShaderProperty::MainTexture); }
    void SetMainTexture(const Ref<Texture>& value) { SetTexture(ShaderProperty::MainTexture, value); }
    Vector2 MainTextureScale() const { return {mainTexturePlacement.x, mainTexturePlacement.y}; }
    Vector2 MainTextureOffset() const { return {mainTexturePlacement.z, mainTexturePlacement.w}; }
    void SetMainTextureScale(const Vector2& value);
    void SetMainTextureOffset(const Vector2& value);

    // Those that the shader doesn't know are kept, for a later shader.
    const std::vector<std::string>& Keywords() const { return keywords; }
    void SetKeywords(std::vector<std::string> value);
    bool IsKeywordEnabled(std::string_view name) const;
    void EnableKeyword(const std::string& name);
    void DisableKeyword(std::string_view name);

    // Shader, values, keywords and queue.
    void CopyPropertiesFrom(const Material& other);

    // The rest is for the sources of this folder.

    struct Value {
        ShaderProperty property;
        Vector4 vector;
        Ref<Texture> texture;
    };
    const Value* Find(const ShaderProperty& name) const;
    const Vector4& MainTexturePlacement() const { return mainTexturePlacement; }
    // Different for every state of every material.
    unsigned Version() const { return version; }
    unsigned KeywordBits() const;

private:
    Value& Write(const ShaderProperty& name);
    void MarkChanged();

    Ref<Shader> shader;
    int queue = -1;
    std::vector<Value> values;
    Vector4 mainTexturePlacement{1, 1, 0, 0};
    std::vector<std::string> keywords;
    unsigned version = 0;
    mutable unsigned keywordBits = 0;
    mutable bool keywordBitsAreCurrent = false;
};
