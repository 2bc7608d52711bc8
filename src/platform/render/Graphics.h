#pragma once

#include "platform/math/Color.h"
#include "platform/math/Matrix4x4.h"

#include <span>

class Material;
class Mesh;
class RenderTexture;
class Texture;

// Drawing at once, without cameras, into the active render texture, or the screen when there is none.
namespace Graphics {

void Clear(bool color, bool depth, const Color& background);

// Places from (-1, -1), the lower left corner, to (1, 1).
void Draw(const Mesh& mesh, const Matrix4x4& placement, const Material& material);

// Stretched over the whole target, smoothly. With a material, that draws it, with the source as its "_MainTex".
void Copy(Texture& source, RenderTexture* target);
void Copy(Texture& source, RenderTexture* target, Material& material);

} // namespace Graphics
