#pragma once

#include "platform/math/Bounds.h"
#include "platform/math/Matrix4x4.h"

#include <cstdint>
#include <span>
#include <vector>

class Material;
class Mesh;
class Renderer;
class Shader;

// Everything that one camera draws, in one order. Keeps its memory from frame to frame.
class DrawList {
public:
    // The renderers that are switched on and shown.
    static void Register(Renderer& renderer);
    static void Unregister(Renderer& renderer);

    struct Sight {
        Matrix4x4 viewProjection;
        Vector3 eye;
        unsigned layers = ~0u;
        // Draws only what has the same tag as this shader, with it in place of its own.
        Shader* replacement = nullptr;
        const char* tag = nullptr;
    };
    void Draw(const Sight& sight);
    // Adds what decides how that would look, without drawing it. False when it looks otherwise each time.
    bool Describe(const Sight& sight, std::vector<std::uint32_t>& picture);

    // For renderers that are asked what they draw.

    // Whether a part of the box may be on the screen.
    bool Sees(const Bounds& bounds, const Matrix4x4& world) const;
    // A shader with the tag "Meshes Plain" draws everything: where there is a simpler mesh, it will do.
    bool TakesPlainMeshes() const { return takesPlainMeshes; }
    // What is handed over must stay as it is until everything is drawn.
    void Add(const Renderer& renderer, const Mesh& mesh, int slot, const Material* material, const Matrix4x4& world,
             std::span<const Matrix4x4> bones = {});

private:
    struct Item {
        const Mesh* mesh;
        int slot;
        const Material* material;
        const Matrix4x4* world;
        std::span<const Matrix4x4> bones;
        // See-through things in space are drawn from far to near.
        bool isSortedByDistance;
        float squaredDistance;
    };

    void Collect(bool tells); // whether what will be drawn is told so
    void Sort();

    Sight sight;
    bool takesPlainMeshes = false;
    std::vector<Item> items;
    // The order in the upper half, the item's index in the lower one.
    std::vector<std::uint64_t> order;
    std::vector<std::uint64_t> byDistance;
};
