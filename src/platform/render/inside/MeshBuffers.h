#pragma once

#include "platform/render/Mesh.h"

// A mesh's copy on the graphics chip: a buffer for each channel, sent again only when that channel changed. For the
// sources of this folder.
class MeshBuffers {
public:
    MeshBuffers() = default;
    ~MeshBuffers();
    MeshBuffers(const MeshBuffers&) = delete;

    void Draw(const Mesh& mesh, int slot);

private:
    void Update(const Mesh& mesh);
    void Send(MeshChannel channel, const void* data, std::size_t size);

    unsigned vertexArray = 0;
    std::array<unsigned, 9> buffers{};
    static constexpr unsigned NeverSent = ~0u;
    std::array<unsigned, 9> versions{};
    int vertexCount = -1;
    int largestIndex = -1;
};
