#pragma once

#include "platform/math/Color.h"
#include "platform/math/Matrix4x4.h"

#include <span>

class Material;
class Mesh;
class RenderTexture;
class Shader;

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
// All of what is drawn into.
void Fill(const Material& material);

} // namespace View
