#pragma once

#include "Options.h"

#include "platform/base/Ref.h"
#include "platform/scene/SceneObject.h"

class Camera;
struct Device;
class Material;
class Mesh;
class Model;
class Texture;

// Puts what is to be shown into the scene, and a camera before it when it brings none.
class Exhibit {
public:
    // Throws KeyNotFoundException, with what might have been meant.
    explicit Exhibit(const Options& options);

    const std::string& SceneName() const { return sceneName; } // empty for anything but scenes
    Vector2 Size() const;
    // None but on a device.
    const Device* GetDevice() const { return device; }
    // What there is to know about it beside its picture.
    const std::string& Facts() const { return facts; }

    // After the scene is there.
    void Place();
    // After its components have started: plays the state, and adds the camera.
    void Start();
    // Before each picture: what moves is followed.
    void Aim();

private:
    // All of its parts, or the one with the mesh.
    void PlaceModel(Model& model, const Object* onlyMesh = nullptr);
    void PlacePicture(Texture& texture);
    void PlaceMaterial(const Ref<Material>& material);
    void PlaceMesh(Mesh& mesh);
    void AddCamera();
    void LookAtEverything();

    const Options& options;
    const Device* device = nullptr;
    std::string sceneName;
    std::string facts;
    Ref<Object> asset;
    std::vector<Ref<Texture>> pictures;
    float nextPictureX = 0;
    Ref<Camera> camera; // the tool's own
};
