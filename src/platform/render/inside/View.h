#pragma once

#include "platform/math/Color.h"
#include "platform/math/Matrix4x4.h"

#include <span>

class Material;
class Mesh;
class RenderTexture;
class Shader;
class Texture;

// One look at things: where it goes, from where, and the drawing of single meshes in it. For the sources of this folder.
namespace View {

struct Placement {
    Matrix4x4 viewProjection;
    Vector3 eye;
    Vector2 lens{1, 1}; // the projection's scale across and up
};

// nullptr is the screen.
void Begin(RenderTexture* target, const Placement& placement);
// How often that was called.
unsigned Count();
void Clear(bool color, bool depth, const Color& background);
void Draw(const Mesh& mesh, int slot, const Matrix4x4& world, const Material& material,
          std::span<const Matrix4x4> bones = {}, Shader* replacement = nullptr);
// A picture over all of what is drawn into, as it is or by another material.
void Fill(Texture& picture);
void Fill(Texture& picture, Material& material);

} // namespace View
