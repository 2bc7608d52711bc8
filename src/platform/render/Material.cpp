#include "platform/render/Material.h"

#include "platform/assets/AssetKind.h"
#include "platform/assets/ValueReader.h"

namespace {

// shader="World/Kit" queue=2000 keywords=[A B], then the properties of the shader.
std::unique_ptr<Object> LoadMaterial(const AssetFile& file) {
    const auto read = [](const SyntaxField& field, auto value) {
        ValueReader().Read(TypeOf<decltype(value)>(), &value, field.value);
        return value;
    };
    auto material = std::make_unique<Material>(nullptr);
    int line = 1;
    try {
        for (const SyntaxField& field : ParseSyntax(file.ReadText()).fields) {
            line = field.line;
            const Ref<Shader>& shader = material->GetShader();
            const Shader::Property* property = shader ? shader->FindProperty(field.name) : nullptr;
            if (field.name == "shader")
                material->SetShader(Shader::Find(read(field, std::string())));
            else if (field.name == "queue")
                material->SetQueue(read(field, 0));
            else if (field.name == "keywords")
                material->SetKeywords(read(field, std::vector<std::string>()));
            else if (!property)
                throw FormatException("there is no \"" + field.name + "\"; the shader comes first");
            else if (property->isTexture)
                material->SetTexture(field.name, read(field, Ref<Texture>()));
            else if (field.value.text.starts_with('#'))
                material->SetColor(field.name, read(field, Color()));
            else if (field.value.kind == SyntaxValue::Kind::Tuple)
                material->SetVector(field.name, read(field, Vector4()));
            else
                material->SetFloat(field.name, read(field, 0.0f));
        }
        if (!material->GetShader())
            throw FormatException("there is no such shader");
    } catch (const FormatException& error) {
        throw AssetFormatException(file.file.string() + ":" + std::to_string(line) + ": " + error.Message());
    }
    return material;
}

} // namespace

DESCRIBE(Material) { type.Mark<AssetKind>("material", &LoadMaterial); }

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
    MarkChanged();
}

bool Material::IsKeywordEnabled(std::string_view name) const {
    return std::find(keywords.begin(), keywords.end(), name) != keywords.end();
}

void Material::EnableKeyword(const std::string& name) {
    if (IsKeywordEnabled(name))
        return;
    keywords.push_back(name);
    keywordBitsAreCurrent = false;
    MarkChanged();
}

void Material::DisableKeyword(std::string_view name) {
    std::erase(keywords, name);
    keywordBitsAreCurrent = false;
    MarkChanged();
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
