#include "DrawingTest.h"

class DrawOrderTest : public DrawingTest {
protected:
    struct Layer {
        Color color;
        float z = 0;
        std::optional<int> order;
        int queue = 3000;
    };

    // Interface quads ignore depth; the others hang in space.
    static void Add(const Layer& layer, bool isInterface) {
        const Ref<Material> material = MakeMaterial(isInterface ? "Kavrin/GUI/Unified" : "Effects/Picture");
        material->SetQueue(layer.queue);
        const Ref<Mesh> mesh = MakeQuad();
        mesh->SetColors(std::vector<Color>(4, layer.color));
        AddMesh(mesh, material, {0, 0, layer.z})->SetSortingOrder(layer.order);
    }
};

TEST_F(DrawOrderTest, LastInOneOrderIsOnTop) {
    struct Case {
        const char* what;
        std::vector<Layer> interface;
        std::vector<Layer> space;
    };
    const Color top = Color::Green;
    const Color below = Color::Red;
    const std::vector<Case> cases = {
        {"a renderer's order counts, whatever the depth", {{top, 5, 3151}, {below, -5, 3150}}, {}},
        {"orders use the whole range of numbers", {{top, 0, 35000}, {below, 0, 32000}, {below, 0, -40000}}, {}},
        {"queues and orders are one scale", {{top, 0, 3200}, {below, 0, {}, 3199}}, {}},
        {"an order beats the material's queue", {{below, 0, 3000, 9000}, {top, 0, 3001, 1}}, {}},
        {"equals keep the order in which they appeared", {{below, -1, 3000}, {top, 1, 3000}}, {}},
        {"things in space lie between panels", {{below, 0, 3150}}, {{top, 0, 3160}}},
        {"see-through things in space go from far to near", {}, {{top, -3}, {below, 3}, {below, 1}}},
        {"but only among equals", {}, {{below, -3, 3000}, {top, -2, 3001}}},
    };
    AddCamera();
    for (const Case& test : cases) {
        for (const Layer& layer : test.interface)
            Add(layer, true);
        for (const Layer& layer : test.space)
            Add(layer, false);
        ExpectColor(PixelAt(Draw()), top, test.what);
        for (const Ref<MeshRenderer>& renderer : FindAll<MeshRenderer>())
            Destroy(&renderer->GetSceneObject());
        FrameLoop::RunFrame();
    }
}

TEST_F(DrawOrderTest, CamerasDrawByDepthAndOnlyTheirLayers) {
    const Ref<Camera> upper = AddCamera();
    upper->SetDepth(5);
    upper->SetClear(CameraClear::Depth);
    upper->SetCullingMask(1u << 7);
    const Ref<Camera> lower = AddCamera();
    lower->SetBackgroundColor(Color::Blue);
    lower->SetCullingMask(1u << 3);

    const auto add = [](int layer, const Color& color, float halfSize) {
        const Ref<Mesh> mesh = MakeQuad(halfSize);
        mesh->SetColors(std::vector<Color>(4, color));
        AddMesh(mesh, MakeMaterial("Effects/Picture"))->GetSceneObject().SetLayer(layer);
    };
    add(7, Color::Green, 0.3f);
    add(3, Color::Red, 0.6f);
    add(4, Color::White, 1);

    const Image image = Draw();
    ExpectColor(PixelAt(image), Color::Green, "the upper camera's layer");
    ExpectColor(PixelAt(image, 0.45f), Color::Red, "the lower camera's layer");
    ExpectColor(PixelAt(image, 0.8f), Color::Blue, "the lower camera's background");
}
