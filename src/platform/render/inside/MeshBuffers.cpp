#include "platform/render/inside/MeshBuffers.h"

#include "platform/render/GraphicsState.h"
#include "platform/render/Screen.h"

#include <epoxy/gl.h>

namespace {

// Channels are numbered as the shaders' inputs; bone weights are two of these.
constexpr unsigned JointsInput = 7;
constexpr unsigned WeightsInput = 8;

void SetInput(unsigned input, int count, GLenum type, bool isShare, std::size_t stride, std::size_t offset = 0) {
    glEnableVertexAttribArray(input);
    glVertexAttribPointer(input, count, type, isShare, int(stride), reinterpret_cast<const void*>(offset));
}

} // namespace

MeshBuffers::~MeshBuffers() {
    GraphicsState::DeleteVertexArray(vertexArray);
    if (Screen::IsOpen())
        glDeleteBuffers(int(buffers.size()), buffers.data());
}

void MeshBuffers::Draw(const Mesh& mesh, int slot) {
    Update(mesh);
    const auto [first, count] = mesh.Slot(slot);
    if (count > 0 && largestIndex < mesh.VertexCount())
        glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(std::size_t(first) * sizeof(int)));
}

void MeshBuffers::Update(const Mesh& mesh) {
    if (!vertexArray)
        glGenVertexArrays(1, &vertexArray);
    GraphicsState::BindVertexArray(vertexArray);
    // A channel's length is judged by that of the positions.
    if (vertexCount != mesh.VertexCount())
        versions.fill(NeverSent);
    vertexCount = mesh.VertexCount();

    const auto update = [&](MeshChannel channel, const auto& values, auto setInputs) {
        const std::size_t index = std::size_t(channel);
        if (versions[index] == mesh.Version(channel))
            return;
        versions[index] = mesh.Version(channel);
        // Channels that are shorter than the positions would be read beyond their end.
        const bool isWhole = !values.empty() && std::ssize(values) >= mesh.VertexCount();
        if (isWhole) {
            Send(channel, values.data(), values.size() * sizeof(values[0]));
            setInputs();
        } else if (buffers[index]) {
            glDisableVertexAttribArray(unsigned(channel));
        }
    };
    const auto floats = [&](MeshChannel channel, const auto& values) {
        constexpr std::size_t Size = sizeof(values[0]);
        update(channel, values, [&] { SetInput(unsigned(channel), int(Size / sizeof(float)), GL_FLOAT, false, Size); });
    };
    floats(MeshChannel::Positions, mesh.Positions());
    floats(MeshChannel::Normals, mesh.Normals());
    floats(MeshChannel::Tangents, mesh.Tangents());
    floats(MeshChannel::UV1, mesh.UV1());
    floats(MeshChannel::UV2, mesh.UV2());
    floats(MeshChannel::UV3, mesh.UV3());
    if (!mesh.FloatColors().empty())
        floats(MeshChannel::Colors, mesh.FloatColors());
    else
        update(MeshChannel::Colors, mesh.ByteColors(),
               [] { SetInput(unsigned(MeshChannel::Colors), 4, GL_UNSIGNED_BYTE, true, sizeof(Color32)); });
    update(MeshChannel::BoneWeights, mesh.BoneWeights(), [] {
        SetInput(JointsInput, 4, GL_UNSIGNED_BYTE, false, sizeof(BoneWeights));
        SetInput(WeightsInput, 4, GL_UNSIGNED_BYTE, true, sizeof(BoneWeights), offsetof(BoneWeights, weights));
    });

    constexpr std::size_t Indices = std::size_t(MeshChannel::Indices);
    if (versions[Indices] != mesh.Version(MeshChannel::Indices)) {
        versions[Indices] = mesh.Version(MeshChannel::Indices);
        const std::vector<int>& indices = mesh.Indices();
        largestIndex = -1;
        for (const int index : indices)
            largestIndex = std::max(largestIndex, index < 0 ? std::numeric_limits<int>::max() : index);
        Send(MeshChannel::Indices, indices.data(), indices.size() * sizeof(int));
    }
}

void MeshBuffers::Send(MeshChannel channel, const void* data, std::size_t size) {
    const GLenum target = channel == MeshChannel::Indices ? GL_ELEMENT_ARRAY_BUFFER : GL_ARRAY_BUFFER;
    unsigned& buffer = buffers[std::size_t(channel)];
    const bool isRewritten = buffer != 0;
    if (!buffer)
        glGenBuffers(1, &buffer);
    glBindBuffer(target, buffer);
    glBufferData(target, GLsizeiptr(size), data, isRewritten ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW);
}
