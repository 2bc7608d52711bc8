#pragma once

#include <string>
#include <string_view>

// The name of a material's property, kept as a number. Comparing and looking up cost nothing; making one from a text
// does, so code that runs every frame keeps it.
class ShaderProperty {
public:
    ShaderProperty(std::string_view name);
    ShaderProperty(const char* name) : ShaderProperty(std::string_view(name)) {}
    ShaderProperty(const std::string& name) : ShaderProperty(std::string_view(name)) {}

    const std::string& Name() const;
    bool operator==(const ShaderProperty&) const = default;

    static const ShaderProperty MainTexture; // "_MainTex"

private:
    constexpr explicit ShaderProperty(int id) : id(id) {}

    int id;
};

inline constexpr ShaderProperty ShaderProperty::MainTexture{0};
