#pragma once

#include "platform/base/Object.h"
#include "platform/base/Reflect.h"
#include "platform/base/Ref.h"
#include "platform/math/Matrix4x4.h"
#include "platform/render/GraphicsState.h"
#include "platform/render/ShaderProperty.h"

#include <memory>
#include <vector>

class Material;
class ShaderProgram;
class Texture;

// How surfaces are drawn: two small programs for the graphics chip, and the state that they need. One file each below
// assets/shaders; docs/drawing.md tells how one is written.
class Shader final : public Object {
    REFLECTED(Shader);

public:
    // By its path below assets/shaders, without the extension: "Kavrin/GUI/Unified". None when there is no such file.
    static Ref<Shader> Find(const std::string& name);

    // Throws FormatException when the text is no shader.
    Shader(std::string name, const std::string& text);
    ~Shader() override;

    struct Property {
        ShaderProperty name;
        bool isTexture = false;
        Vector4 value; // at the start
    };
    const std::vector<Property>& Properties() const { return properties; }
    const Property* FindProperty(const ShaderProperty& name) const;

    int Queue() const { return queue; }
    const DrawState& State() const { return state; }
    const std::vector<std::string>& Keywords() const { return keywords; }
    // Empty when it has no such tag.
    const std::string& Tag(const std::string& name) const;
    // It chooses its places on the screen itself: nobody can tell from outside whether it would be seen.
    bool PlacesItself() const { return placesItself; }
    // It draws the same thing otherwise as time goes by.
    bool Moves() const { return moves; }

    // For all materials that don't set the property themselves.
    static void SetGlobalTexture(const ShaderProperty& name, const Ref<Texture>& texture);
    static void SetGlobalMatrix(const ShaderProperty& name, const Matrix4x4& matrix);

    // The program for a set of keywords, one bit for each of Keywords(); nullptr when it has a fault, which is logged.
    static constexpr unsigned SkinnedBit = 1u << 31;
    // That of "RECEIVES_SHADOWS", which is switched on by itself while shadows are cast; 0 when it has none.
    unsigned ShadowBit() const { return shadowBit; }
    ShaderProgram* Program(unsigned keywordBits);

private:
    void ReadLine(const std::string& line);

    std::vector<Property> properties;
    std::vector<std::string> keywords;
    std::vector<std::pair<std::string, std::string>> tags;
    int queue = 2000;
    DrawState state;
    bool placesItself = false;
    unsigned shadowBit = 0;
    std::string vertexText;
    std::string fragmentText;
    std::vector<std::pair<unsigned, std::unique_ptr<ShaderProgram>>> programs;
    bool moves = false;
};
