#pragma once

#include "../../Pictures.h"
#include "platform/render/Camera.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/Screen.h"
#include "platform/scene/Destruction.h"
#include "platform/scene/FrameLoop.h"
#include "platform/scene/SceneObject.h"
#include "platform/scene/Transform.h"

#include <gtest/gtest.h>

// Draws small pictures in memory and looks at them.
class DrawingTest : public testing::Test {
protected:
    static constexpr int Size = 160;

    DrawingTest() { Screen::Open({.width = Size, .height = Size, .headless = true}); }

    // Looks along z from z = -10 and sees two metres in each direction around x = y = 0.
    static Ref<Camera> AddCamera() {
        const Ref<SceneObject> object = SceneObject::Create("Camera");
        object->GetTransform().SetPosition({0, 0, -10});
        const Ref<Camera> camera = object->AddComponent<Camera>();
        camera->SetOrthographic(true);
        camera->SetOrthographicSize(1);
        camera->SetClear(CameraClear::Color);
        camera->SetBackgroundColor(Color::Black);
        return camera;
    }

    static Ref<Mesh> MakeQuad(float halfSize = 1) {
        const Ref<Mesh> mesh = MakeObject<Mesh>();
        const float s = halfSize;
        mesh->SetPositions(std::vector<Vector3>{{-s, -s, 0}, {-s, s, 0}, {s, s, 0}, {s, -s, 0}});
        mesh->SetNormals(std::vector<Vector3>(4, {0, 0, -1}));
        mesh->SetUV1(std::vector<Vector2>{{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        mesh->SetIndices(std::vector<int>{0, 1, 2, 0, 2, 3});
        return mesh;
    }

    static Ref<MeshRenderer> AddMesh(const Ref<Mesh>& mesh, const Ref<Material>& material, const Vector3& place = {}) {
        const Ref<SceneObject> object = SceneObject::Create("Mesh");
        object->GetTransform().SetPosition(place);
        object->AddComponent<MeshFilter>()->SetSharedMesh(mesh);
        const Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
        renderer->SetSharedMaterial(material);
        return renderer;
    }

    static Ref<Material> MakeMaterial(const char* shader) {
        const Ref<Shader> found = Shader::Find(shader);
        EXPECT_TRUE(found) << shader;
        return MakeObject<Material>(found);
    }

    static Image Draw() {
        FrameLoop::RunFrame();
        return Screen::Capture();
    }

    // In the middle of the screen, or away from it by shares of half its size.
    static Color32 PixelAt(const Image& image, float x = 0, float y = 0) {
        return image.At(int((x + 1) * 0.5f * Size), int((y + 1) * 0.5f * Size));
    }
    static void ExpectColor(const Color32& actual, const Color& expected, const std::string& what = {}) {
        const Color32 wanted = ToColor32(expected);
        const int distance = std::abs(actual.r - wanted.r) + std::abs(actual.g - wanted.g) + std::abs(actual.b - wanted.b);
        EXPECT_LE(distance, 6) << what << ": " << int(actual.r) << " " << int(actual.g) << " " << int(actual.b)
                               << " instead of " << int(wanted.r) << " " << int(wanted.g) << " " << int(wanted.b);
    }

    static void ExpectPicture(const Image& actual, const std::string& name) {
        ::ExpectPicture(actual, "tests/platform/render", name, 0.01f);
    }
};
