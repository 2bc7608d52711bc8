#include "platform/render/Shader.h"

#include "platform/assets/AssetStore.h"
#include "platform/base/Exception.h"
#include "platform/base/Log.h"
#include "platform/render/Material.h"
#include "platform/render/inside/ShaderProgram.h"

#include <sstream>

namespace {

template <class T>
using Names = std::pair<std::string_view, T>;

template <class T, std::size_t Count>
T Choose(const std::string& value, const Names<T> (&choices)[Count]) {
    for (const auto& [name, choice] : choices)
        if (name == value)
            return choice;
    throw FormatException("unknown value \"" + value + "\"");
}

constexpr std::string_view Folder = "shaders/";

std::string ReadShared(std::string_view name) {
    for (const AssetFile& file : AssetStore::Get().Files("glsl"))
        if (file.path.substr(Folder.size()) + ".glsl" == name)
            return file.ReadText();
    throw FormatException("there is no " + std::string(name));
}

// Texts that shaders share are put in where a line says #include "Name.glsl".
std::string WithIncludes(const std::string& text) {
    std::string result;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        constexpr std::string_view Include = "#include \"";
        if (line.starts_with(Include))
            result += WithIncludes(ReadShared(line.substr(Include.size(), line.rfind('"') - Include.size())));
        else
            result += line + "\n";
    }
    return result;
}

} // namespace

DESCRIBE(Shader) {
    type.Mark<AssetKind>("shader", [](const AssetFile& file) -> std::unique_ptr<Object> {
        return std::make_unique<Shader>(file.path.substr(Folder.size()), file.ReadText());
    });
}

Ref<Shader> Shader::Find(const std::string& name) {
    return AssetStore::Get().Load<Shader>(std::string(Folder) + name);
}

Shader::Shader(std::string name, const std::string& text) {
    SetName(std::move(name));
    std::istringstream lines(text);
    std::string* part = nullptr;
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (line == "[vertex]")
            part = &vertexText;
        else if (line == "[fragment]")
            part = &fragmentText;
        else if (part)
            *part += line + "\n";
        else
            try {
                ReadLine(line);
            } catch (const FormatException& error) {
                throw FormatException("Shader " + Name() + ", line " + std::to_string(number) + ": " + error.Message());
            }
    }
    if (vertexText.empty() || fragmentText.empty())
        throw FormatException("Shader " + Name() + " needs [vertex] and [fragment]");
}

Shader::~Shader() = default;

void Shader::ReadLine(const std::string& line) {
    std::istringstream words(line);
    std::string kind;
    std::string value;
    if (!(words >> kind) || kind.starts_with("//"))
        return;
    const auto next = [&] {
        if (!(words >> value))
            throw FormatException("\"" + kind + "\" needs a value");
        return value;
    };

    if (kind == "queue") {
        queue = std::stoi(next());
    } else if (kind == "blend") {
        state.blend = Choose<BlendMode>(next(), {{"none", BlendMode::None},
                                                 {"alpha", BlendMode::Alpha},
                                                 {"premultiplied", BlendMode::Premultiplied},
                                                 {"add", BlendMode::Add},
                                                 {"multiply", BlendMode::Multiply}});
    } else if (kind == "cull") {
        state.cull =
            Choose<CullMode>(next(), {{"none", CullMode::None}, {"back", CullMode::Back}, {"front", CullMode::Front}});
    } else if (kind == "depth") {
        const auto [test, write] = Choose<std::pair<bool, bool>>(
            next(), {{"write", {true, true}}, {"test", {true, false}}, {"off", {false, false}}});
        state.depthTest = test;
        state.depthWrite = write;
    } else if (kind == "stencil") {
        state.stencil = Choose<StencilMode>(next(), {{"test", StencilMode::Test}, {"write", StencilMode::Write}});
    } else if (kind == "invisible") {
        state.colorWrite = false;
    } else if (kind == "coverage") {
        state.alphaToCoverage = true;
    } else if (kind == "places-itself") {
        placesItself = true;
    } else if (kind == "moves") {
        moves = true;
    } else if (kind == "keyword") {
        keywords.push_back(next());
        if (keywords.back() == "RECEIVES_SHADOWS")
            shadowBit = 1u << (keywords.size() - 1);
    } else if (kind == "tag") {
        std::string name = next();
        tags.emplace_back(std::move(name), next());
    } else if (kind == "texture") {
        properties.push_back({next(), true, {}});
    } else if (kind == "value") {
        Property& property = properties.emplace_back(next());
        for (int i = 0; words >> value && i < 4; ++i)
            property.value[i] = std::stof(value);
    } else {
        throw FormatException("unknown word \"" + kind + "\"");
    }
}

const Shader::Property* Shader::FindProperty(const ShaderProperty& name) const {
    for (const Property& property : properties)
        if (property.name == name)
            return &property;
    return nullptr;
}

const std::string& Shader::Tag(const std::string& name) const {
    static const std::string none;
    for (const auto& [tag, value] : tags)
        if (tag == name)
            return value;
    return none;
}

ShaderProgram* Shader::Program(unsigned keywordBits) {
    for (const auto& [bits, program] : programs)
        if (bits == keywordBits)
            return program.get();

    std::string start = "#version 300 es\n";
    for (std::size_t i = 0; i < keywords.size(); ++i)
        if (keywordBits >> i & 1)
            start += "#define " + keywords[i] + "\n";
    if (keywordBits & SkinnedBit)
        start += "#define SKINNED\n";
    auto& [bits, program] = programs.emplace_back(keywordBits, nullptr);
    try {
        program = std::make_unique<ShaderProgram>(start + WithIncludes(vertexText),
                                                  start + "precision mediump float;\n" + WithIncludes(fragmentText));
    } catch (const Exception& error) {
        EngineLog::Error("Shader " + Name() + ": " + error.Message(), this);
    }
    return program.get();
}
