#include "Exhibit.h"

#include "Devices.h"

#include "platform/animation/Animator.h"
#include "platform/assets/AssetStore.h"
#include "platform/assets/DataAsset.h"
#include "platform/assets/Model.h"
#include "platform/render/Camera.h"
#include "platform/render/MeshRenderer.h"
#include "platform/render/SkinnedMeshRenderer.h"
#include "platform/render/SpriteRenderer.h"
#include "platform/text/TextMesh.h"

#include <numbers>
#include <numeric>

namespace {

constexpr float PixelsPerMetre = 100;
// What has no picture of its own.
constexpr Color Plaster{0.75f, 0.75f, 0.75f, 1};

// "assets/models/ball.glb" is what the shell completes to.
std::string AssetPath(const std::string& what) {
    const std::size_t folder = what.find("assets/");
    return folder == what.npos ? what : what.substr(folder + 7);
}

std::string LastPart(const std::string& path) {
    return path.substr(path.rfind('/') + 1);
}

std::string Join(const std::vector<std::string>& names) {
    std::string text;
    for (const std::string& name : names)
        text += (text.empty() ? "" : ", ") + name;
    return text;
}

// How many letters have to be changed, added or left out.
int Distance(const std::string& a, const std::string& b) {
    std::vector<int> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); ++i) {
        int diagonal = std::exchange(row[0], int(i) + 1);
        for (std::size_t j = 0; j < b.size(); ++j)
            diagonal = std::exchange(row[j + 1], std::min({row[j] + 1, row[j + 1] + 1,
                                                           diagonal + (std::tolower(a[i]) != std::tolower(b[j]))}));
    }
    return row.back();
}

// The model that "models/footballer/player" is a part of.
Ref<Model> FindModelAround(const std::string& path) {
    return AssetStore::Get().Load<Model>(path.substr(0, path.rfind('/')));
}

std::string Suggestions(const std::string& path) {
    std::vector<std::string> names;
    if (const Ref<Model> model = FindModelAround(path)) {
        for (const Model::Part& part : model->Parts())
            names.push_back(part.name);
        return "\nIts parts: " + Join(names);
    }
    std::multimap<int, std::string> similar;
    for (const char* extension : {"scene", "template", "glb", "mesh", "png", "jpg", "material", "font", "data"})
        for (const AssetFile& file : AssetStore::Get().Files(extension)) {
            const std::string name = LastPart(file.path);
            const bool isPart = file.path.find(LastPart(path)) != file.path.npos;
            if (const int distance = isPart ? 0 : Distance(name, LastPart(path)); distance <= int(name.size()) / 3)
                similar.emplace(distance, file.path);
        }
    for (const auto& [distance, name] : similar)
        if (names.size() < 8 && std::find(names.begin(), names.end(), name) == names.end())
            names.push_back(name);
    return names.empty() ? "" : "\nThere is " + Join(names);
}

// All textures that a value holds.
void CollectPictures(const Type& type, const void* value, std::vector<Ref<Texture>>& pictures, int depth = 0) {
    void* const object = const_cast<void*>(value);
    switch (type.Kind()) {
    case TypeKind::Reference:
        if (auto* texture = dynamic_cast<Texture*>(type.Reference().get(value)))
            pictures.emplace_back(texture);
        break;
    case TypeKind::Record:
        for (const FieldInfo* field : type.AllFields())
            if (depth < 8)
                CollectPictures(field->type(), field->In(type.Cast(object, *field->declaringType)), pictures, depth + 1);
        break;
    case TypeKind::List:
        for (std::size_t i = 0; i < type.List().size(value); ++i)
            CollectPictures(type.ElementType(), type.List().at(object, i), pictures, depth + 1);
        break;
    case TypeKind::Map:
        type.Map().forEach(
            value,
            [](const void*, const void* element, void* data) {
                const auto& [elementType, all] = *static_cast<std::pair<const Type*, std::vector<Ref<Texture>>*>*>(data);
                CollectPictures(*elementType, element, *all);
            },
            std::make_unique<std::pair<const Type*, std::vector<Ref<Texture>>*>>(&type.ElementType(), &pictures).get());
        break;
    default: break;
    }
}

Bounds FindBounds() {
    std::optional<Bounds> bounds;
    for (const Ref<Renderer>& renderer : FindAll<Renderer>())
        if (const Bounds own = renderer->GetBounds(); bounds)
            bounds->Encapsulate(own);
        else
            bounds = own;
    return bounds.value_or(Bounds{Vector3::Zero, Vector3::One});
}

Ref<Material> MakeMaterial(const char* shader) {
    return MakeObject<Material>(Shader::Find(shader));
}

Ref<Mesh> MakeBall() {
    constexpr int Rings = 24;
    constexpr int Sides = 48;
    std::vector<Vector3> positions;
    std::vector<Vector2> uv;
    std::vector<int> indices;
    for (int ring = 0; ring <= Rings; ++ring)
        for (int side = 0; side <= Sides; ++side) {
            const float up = std::numbers::pi_v<float> * (float(ring) / Rings - 0.5f);
            const float round = 2 * std::numbers::pi_v<float> * float(side) / Sides;
            positions.push_back({std::cos(up) * std::sin(round), std::sin(up), -std::cos(up) * std::cos(round)});
            uv.push_back({float(side) / Sides * 2, float(ring) / Rings});
            if (const int corner = ring * (Sides + 1) + side; ring < Rings && side < Sides)
                indices.insert(indices.end(), {corner, corner + Sides + 1, corner + Sides + 2, corner, corner + Sides + 2,
                                               corner + 1});
        }
    const Ref<Mesh> mesh = MakeObject<Mesh>();
    mesh->SetPositions(positions);
    mesh->SetNormals(positions);
    mesh->SetUV1(uv);
    mesh->SetIndices(indices);
    return mesh;
}

} // namespace

Exhibit::Exhibit(const Options& options) : options(options), device(Device::Find(options.device)) {
    if (!device && !options.device.empty())
        throw KeyNotFoundException("There is no device " + options.device);
    const std::string path = AssetPath(options.what);
    const std::size_t dot = path.rfind('.');
    const std::string extension = dot == path.npos ? "" : path.substr(dot + 1);
    if (extension.empty() || extension == "scene")
        if (const AssetFile* scene = AssetStore::Get().FindScene(path.substr(0, dot))) {
            sceneName = LastPart(scene->path);
            return;
        }
    // A template comes before the model and the pictures of the same name, unless one of them is meant.
    AssetStore& store = AssetStore::Get();
    if (extension.empty() || extension == "template")
        asset = store.Load<SceneObject>(path);
    if (!asset && (extension == "png" || extension == "jpg"))
        asset = store.Load<Texture>(path);
    if (!asset)
        asset = store.Load<Model>(path);
    if (!asset)
        asset = store.Load<Object>(path);
    if (!asset)
        throw KeyNotFoundException("There is nothing to show at " + path + Suggestions(path));
    if (const Ref<Texture> texture = asset.As<Texture>())
        pictures.push_back(texture);
    else if (asset.As<DataAsset>() && !asset.As<AnimatorController>())
        CollectPictures(RuntimeTypeOf(*asset), dynamic_cast<const void*>(asset.Get()), pictures);
}

Vector2 Exhibit::Size() const {
    if (options.size)
        return *options.size;
    if (device)
        return {float(device->width), float(device->height)};
    if (pictures.size() == 1)
        return {float(Clamp(pictures[0]->Width(), 64, 2048)), float(Clamp(pictures[0]->Height(), 64, 2048))};
    return !sceneName.empty() || asset.As<SceneObject>() ? Vector2{800, 1422} : Vector2{800, 800};
}

void Exhibit::Place() {
    if (!sceneName.empty())
        return;
    if (const Ref<SceneObject> original = asset.As<SceneObject>()) {
        if (!PlaceOnPage(*original))
            Clone(*original);
    }
    else if (const Ref<Model> model = asset.As<Model>())
        PlaceModel(*model);
    else if (const Ref<Model> whole = asset.As<Mesh>() ? FindModelAround(options.what) : nullptr)
        PlaceModel(*whole, asset.Get());
    else if (const Ref<Mesh> mesh = asset.As<Mesh>())
        PlaceMesh(*mesh);
    else if (const Ref<Material> material = asset.As<Material>())
        PlaceMaterial(material);
    else if (const Ref<Font> font = asset.As<Font>()) {
        const Ref<TextMesh> text = SceneObject::Create("Text")->AddComponent<TextMesh>();
        text->SetFont(font);
        text->SetText("The quick brown fox\njumps over 13 lazy dogs.\nÀÉÎÕÜ ß ñ ç Å ø 0123456789");
    } else if (!pictures.empty())
        for (const Ref<Texture>& picture : pictures)
            PlacePicture(*picture);
    else
        throw KeyNotFoundException(options.what + " is a " + RuntimeTypeOf(*asset).SimpleName() + " without a picture");
}

void Exhibit::PlaceModel(Model& model, const Object* onlyMesh) {
    const Ref<SceneObject> root = SceneObject::Create(model.Name());
    std::vector<std::string> names;
    for (const SkeletonClip& clip : model.Clips())
        names.push_back(clip.name);
    if (!names.empty())
        facts = "clips: " + Join(names);
    if (!options.state.empty()) {
        const Ref<AnimatorController> controller = MakeObject<AnimatorController>();
        controller->model = Ref<Model>(&model);
        controller->states = {{.name = options.state, .loops = true}};
        root->AddComponent<Animator>()->SetController(controller);
    }
    names.clear();
    for (const Model::Part& part : model.Parts()) {
        if (onlyMesh && part.mesh.get() != onlyMesh)
            continue;
        names.push_back(part.name);
        const Ref<SceneObject> object = SceneObject::Create(part.name, &root->GetTransform());
        Ref<Renderer> renderer;
        if (part.mesh->BoneWeights().empty()) {
            object->GetTransform().SetLocalPosition(part.placement.position);
            object->GetTransform().SetLocalRotation(part.placement.rotation);
            object->GetTransform().SetLocalScale(part.placement.scale);
            object->AddComponent<MeshFilter>()->SetSharedMesh(Ref<Mesh>(part.mesh.get()));
            renderer = object->AddComponent<MeshRenderer>();
        } else {
            const Ref<SkinnedMeshRenderer> skinned = object->AddComponent<SkinnedMeshRenderer>();
            skinned->SetSharedMesh(Ref<Mesh>(part.mesh.get()));
            renderer = skinned;
        }
        for (std::size_t slot = 0; slot < part.materials.size(); ++slot) {
            const Ref<Material> material = MakeMaterial("World/Lit");
            if (const Ref<Texture> texture = model.FindTexture(part.materials[slot]))
                material->SetMainTexture(texture);
            else
                material->SetColor("_Color", Plaster);
            renderer->SetSharedMaterial(material, int(slot));
        }
    }
    facts = "parts: " + Join(names) + (facts.empty() ? "" : "; ") + facts;
}

void Exhibit::PlaceMesh(Mesh& mesh) {
    const Ref<SceneObject> object = SceneObject::Create(mesh.Name());
    object->AddComponent<MeshFilter>()->SetSharedMesh(Ref<Mesh>(&mesh));
    const Ref<MeshRenderer> renderer = object->AddComponent<MeshRenderer>();
    const Ref<Material> material = MakeMaterial("World/Lit");
    material->SetColor("_Color", Plaster);
    for (int slot = 0; slot < mesh.SlotCount(); ++slot)
        renderer->SetSharedMaterial(material, slot);
}

void Exhibit::PlaceMaterial(const Ref<Material>& material) {
    facts = "shader: " + material->GetShader()->Name() + ", queue " + std::to_string(material->Queue());
    const Ref<Mesh> ball = MakeBall();
    PlaceMesh(*ball);
    FindAny<MeshRenderer>()->SetSharedMaterial(material);
}

// Side by side, one pixel as large as a pixel of the picture when there is room.
void Exhibit::PlacePicture(Texture& texture) {
    const float width = float(texture.Width()) / PixelsPerMetre;
    const Ref<SceneObject> object = SceneObject::Create(texture.Name());
    object->GetTransform().SetPosition({nextPictureX + width / 2, 0, 0});
    nextPictureX += width + 0.1f;
    const Ref<SpriteRenderer> renderer = object->AddComponent<SpriteRenderer>();
    renderer->SetSharedMaterial(MakeMaterial("Effects/Picture"));
    renderer->SetSprite(Ref<Texture>(&texture));
    facts += (facts.empty() ? "" : ", ") + texture.Name() + " " + std::to_string(texture.Width()) + "x" +
             std::to_string(texture.Height());
}

void Exhibit::Start() {
    if (!options.state.empty()) {
        const std::vector<Ref<Animator>> animators = FindAll<Animator>();
        if (animators.empty())
            throw KeyNotFoundException("Nothing here has an animator that could play " + options.state);
        for (const Ref<Animator>& animator : animators)
            animator->Play(options.state, 0);
    }
    if (options.eye || options.turn || Camera::All().empty())
        AddCamera();
}

void Exhibit::Aim() {
    if (camera && !options.eye)
        LookAtEverything();
}

void Exhibit::AddCamera() {
    const Ref<SceneObject> object = SceneObject::Create("Camera of the tool");
    camera = object->AddComponent<Camera>();
    camera->SetDepth(1000);
    camera->SetClear(CameraClear::Color);
    camera->SetBackgroundColor(options.background.value_or(Color{0.32f, 0.36f, 0.42f, 1}));
    camera->SetFieldOfView(40);
    camera->SetNearClipPlane(0.05f);
    camera->SetFarClipPlane(5000);
    if (!options.eye)
        return LookAtEverything();
    object->GetTransform().SetPosition(*options.eye);
    object->GetTransform().LookAt(options.target.value_or(FindBounds().center));
}

void Exhibit::LookAtEverything() {
    const Bounds bounds = FindBounds();
    // Effects begin with nothing.
    const Vector3 extents = Length(bounds.extents) > 0.01f ? bounds.extents : Vector3::One;
    const Vector2 size = Size();
    const float aspect = size.x / size.y;
    const bool isFlat = extents.z <= 0.01f * std::max(extents.x, extents.y);
    const Vector2 turn = options.turn.value_or(isFlat ? Vector2() : Vector2{30, 15});
    Transform& transform = camera->GetTransform();
    transform.SetEulerAngles({turn.y, turn.x, 0});
    camera->SetOrthographic(isFlat && !options.turn);
    if (camera->IsOrthographic()) {
        const float margin = pictures.empty() ? 1.05f : 1;
        camera->SetOrthographicSize(std::max(extents.y, extents.x / aspect) * margin);
        transform.SetPosition(bounds.center - Vector3::Forward * 10);
        return;
    }
    // Far enough for every corner of the box.
    const float slope = std::tan(camera->FieldOfView() / 2 * std::numbers::pi_v<float> / 180) * 0.95f;
    float distance = 0;
    for (int corner = 0; corner < 8; ++corner) {
        const Vector3 place{extents.x * (corner & 1 ? 1.0f : -1.0f), extents.y * (corner & 2 ? 1.0f : -1.0f),
                            extents.z * (corner & 4 ? 1.0f : -1.0f)};
        const float wide = std::abs(Dot(place, transform.Right())) / aspect;
        const float high = std::abs(Dot(place, transform.Up()));
        distance = std::max(distance, std::max(wide, high) / slope - Dot(place, transform.Forward()));
    }
    transform.SetPosition(bounds.center - transform.Forward() * distance);
}
