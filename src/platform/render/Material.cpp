#include "platform/render/Material.h"

Material::Material(const Ref<Shader>& shader) : shader(shader) { MarkChanged(); }

Material::Material(const Material& original) {
    SetName(original.Name());
    CopyPropertiesFrom(original);
}

void Material::SetShader(const Ref<Shader>& value) {
    shader = value;
    keywordBitsAreCurrent = false;
    MarkChanged();
}

int Material::Queue() const { return queue >= 0 || !shader ? queue : shader->Queue(); }

bool Material::HasProperty(const ShaderProperty& name) const { return shader && shader->FindProperty(name); }

Vector4 Material::GetVector(const ShaderProperty& name) const {
    if (const Value* value = Find(name))
        return value->vector;
    const Shader::Property* property = shader ? shader->FindProperty(name) : nullptr;
    return property ? property->value : Vector4{};
}

Color Material::GetColor(const ShaderProperty& name) const {
    const Vector4 value = GetVector(name);
    return {value.x, value.y, value.z, value.w};
}

Ref<Texture> Material::GetTexture(const ShaderProperty& name) const {
    const Value* value = Find(name);
    return value ? value->texture : nullptr;
}

void Material::SetVector(const ShaderProperty& name, const Vector4& value) {
    const Value* current = Find(name);
    if (!current || current->vector.x != value.x || current->vector.y != value.y || current->vector.z != value.z ||
        current->vector.w != value.w)
        Write(name).vector = value;
}

void Material::SetColor(const ShaderProperty& name, const Color& value) {
    SetVector(name, {value.r, value.g, value.b, value.a});
}

void Material::SetTexture(const ShaderProperty& name, const Ref<Texture>& value) {
    const Value* current = Find(name);
    if (!current || !(current->texture == value))
        Write(name).texture = value;
}

void Material::SetMainTextureScale(const Vector2& value) {
    mainTexturePlacement.x = value.x;
    mainTexturePlacement.y = value.y;
    MarkChanged();
}

void Material::SetMainTextureOffset(const Vector2& value) {
    mainTexturePlacement.z = value.x;
    mainTexturePlacement.w = value.y;
    MarkChanged();
}

void Material::SetKeywords(std::vector<std::string> value) {
    keywords = std::move(value);
    keywordBitsAreCurrent = false;
}

bool Material::IsKeywordEnabled(std::string_view name) const {
    return std::find(keywords.begin(), keywords.end(), name) != keywords.end();
}

void Material::EnableKeyword(const std::string& name) {
    if (IsKeywordEnabled(name))
        return;
    keywords.push_back(name);
    keywordBitsAreCurrent = false;
}

void Material::DisableKeyword(std::string_view name) {
    std::erase(keywords, name);
    keywordBitsAreCurrent = false;
}

void Material::CopyPropertiesFrom(const Material& other) {
    shader = other.shader;
    queue = other.queue;
    values = other.values;
    mainTexturePlacement = other.mainTexturePlacement;
    keywords = other.keywords;
    keywordBitsAreCurrent = false;
    MarkChanged();
}

const Material::Value* Material::Find(const ShaderProperty& name) const {
    for (const Value& value : values)
        if (value.property == name)
            return &value;
    return nullptr;
}

unsigned Material::KeywordBits() const {
    if (!keywordBitsAreCurrent && shader) {
        keywordBits = 0;
        const std::vector<std::string>& known = shader->Keywords();
        for (std::size_t i = 0; i < known.size(); ++i)
            if (IsKeywordEnabled(known[i]))
                keywordBits |= 1u << i;
        keywordBitsAreCurrent = true;
    }
    return keywordBits;
}

Material::Value& Material::Write(const ShaderProperty& name) {
    MarkChanged();
    for (Value& value : values)
        if (value.property == name)
            return value;
    return values.emplace_back(name, GetVector(name), nullptr);
}

void Material::MarkChanged() {
    static unsigned last = 0;
    version = ++last;
}
