#include "platform/render/inside/View.h"

#include "platform/render/Graphics.h"
#include "platform/render/Material.h"
#include "platform/render/QualitySettings.h"
#include "platform/render/RenderTexture.h"
#include "platform/render/Screen.h"
#include "platform/render/inside/MeshBuffers.h"
#include "platform/render/inside/ScreenTarget.h"
#include "platform/render/inside/ShaderProgram.h"
#include "platform/scene/Time.h"

#include <epoxy/gl.h>

namespace {

// As in View.glsl.
struct Block {
    Matrix4x4 viewProjection;
    Vector4 eye;    // w: size of a pixel at a distance of one metre
    Vector4 screen; // the lens's scale; then width and height in pixels
    Vector4 quality; // samples for each pixel; for the mip level of pictures on the ground; seconds of game time
};

bool castsShadows = false;
unsigned count = 0;

void Send(const Block& block) {
    static unsigned buffer = 0;
    if (!buffer) {
        glGenBuffers(1, &buffer);
        glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer);
    }
    glBindBuffer(GL_UNIFORM_BUFFER, buffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
}

// Covers everything from (-1, -1) to (1, 1).
const Mesh& FullScreen() {
    static const Mesh& mesh = []() -> Mesh& {
        Mesh& quad = *new Mesh;
        quad.SetPositions(std::vector<Vector3>{{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}});
        quad.SetUV1(std::vector<Vector2>{{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        quad.SetIndices(std::vector<int>{0, 1, 2, 0, 2, 3});
        return quad;
    }();
    return mesh;
}

} // namespace

unsigned View::Count() { return count; }

void View::Begin(RenderTexture* target, const Placement& placement) {
    ++count;
    int width = Screen::Width();
    int height = Screen::Height();
    if (target) {
        width = target->Width();
        height = target->Height();
    }
    GraphicsState::BindFramebuffer(target ? target->Framebuffer() : ScreenTarget::Framebuffer(), width, height);
    static const ShaderProperty ShadowMap("_ShadowMap");
    const ShaderGlobals::Value* map = ShaderGlobals::Find(ShadowMap);
    castsShadows = QualitySettings::Current().shadows != ShadowQuality::Disabled && map && map->texture;
    const float pixel = 2 / (placement.lens.y * float(height));
    Send({placement.viewProjection,
          {placement.eye.x, placement.eye.y, placement.eye.z, pixel},
          {placement.lens.x, placement.lens.y, float(width), float(height)},
          {target ? 1.0f : float(ScreenTarget::Samples()), Screen::DrawsInSoftware() ? -1.0f : 0.0f,
           float(Time::Now()), 0}});
}

void View::Clear(bool color, bool depth, const Color& background) {
    // Only what may be written is cleared.
    GraphicsState::Set({}, 0);
    glClearColor(background.r, background.g, background.b, background.a);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0u) | (depth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u));
}

void View::Draw(const Mesh& mesh, int slot, const Matrix4x4& world, const Material& material,
                std::span<const Matrix4x4> bones, Shader* replacement) {
    Shader* shader = replacement ? replacement : material.GetShader().Get();
    if (!shader)
        return;
    const unsigned keywords = (replacement ? 0 : material.KeywordBits()) | (castsShadows ? shader->ShadowBit() : 0) |
                              (bones.empty() ? 0 : Shader::SkinnedBit);
    ShaderProgram* program = shader->Program(keywords);
    if (!program)
        return;
    static const ShaderProperty StencilReference("HARDWARE_StencilRef");
    const bool usesStencil = shader->State().stencil != StencilMode::Off;
    GraphicsState::Set(shader->State(), usesStencil ? int(material.GetFloat(StencilReference)) : 0);
    program->Use(material);
    program->SetWorld(world);
    if (!bones.empty())
        program->SetBones(bones);
    mesh.Buffers().Draw(mesh, slot);
}

void View::Fill(Texture& picture) {
    static Material& material = *new Material(Shader::Find("Copy"));
    Fill(picture, material);
}

void View::Fill(Texture& picture, Material& material) {
    material.SetMainTexture(Ref<Texture>(&picture));
    Draw(FullScreen(), 0, Matrix4x4::Identity, material);
}

void Graphics::Clear(bool color, bool depth, const Color& background) {
    if (!Screen::IsOpen())
        return;
    View::Begin(RenderTexture::Active().Get(), {});
    View::Clear(color, depth, background);
}

void Graphics::Draw(const Mesh& mesh, const Matrix4x4& placement, const Material& material) {
    if (!Screen::IsOpen())
        return;
    View::Begin(RenderTexture::Active().Get(), {});
    for (int slot = 0; slot < mesh.SlotCount(); ++slot)
        View::Draw(mesh, slot, placement, material);
}

void Graphics::Copy(Texture& source, RenderTexture* target) {
    if (!Screen::IsOpen())
        return;
    View::Begin(target, {});
    View::Fill(source);
}

void Graphics::Copy(Texture& source, RenderTexture* target, Material& material) {
    if (!Screen::IsOpen())
        return;
    View::Begin(target, {});
    View::Fill(source, material);
}
