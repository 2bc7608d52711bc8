/*
 * Builds the objects of a parsed file in two passes. The first Step makes the objects and
 * components and notes a Part for the fields of each; every later Step fills one Part through
 * ValueReader. So a field can refer to an object that is written further down. Mistakes are
 * gathered in one text while the work goes on, and TakeRoots either throws them together or hands
 * over the roots. Until then the reader owns the roots.
 */
#include "platform/assets/TreeReader.h"

#include "platform/assets/AssetStore.h"
#include "platform/base/Reflect.h"
#include "platform/scene/ComponentClass.h"
#include "platform/scene/Layers.h"
#include "platform/scene/TreeCopy.h"

#include <algorithm>
#include <unordered_map>

namespace {

const SyntaxField* FindField(const SyntaxObject& syntax, std::string_view name) {
    const auto found = std::find_if(syntax.fields.begin(), syntax.fields.end(),
                                    [name](const SyntaxField& field) { return field.name == name; });
    return found == syntax.fields.end() ? nullptr : &*found;
}

// By simple name when only one class has it, else by full name.
const Type& FindComponentType(const std::string& name) {
    // Built at the first call and never deleted. Classes registered after that aren't found.
    static const auto& types = *[] {
        auto* result = new std::unordered_map<std::string, const Type*>;
        for (const Type* type : TypeRegistry::All()) {
            if (!type->DerivesFrom(TypeOf<Component>()) || type->IsAbstract())
                continue;
            const auto [known, isNew] = result->emplace(type->SimpleName(), type);
            // The second class with the same simple name blanks the entry. Nullptr thus means
            // ambiguous, and the lookup below asks for the full name.
            if (!isNew)
                known->second = nullptr;
            result->emplace(type->FullName(), type);
        }
        return result;
    }();
    const auto found = types.find(name);
    if (found == types.end())
        throw FormatException("there is no component " + name);
    if (!found->second)
        throw FormatException("several components are called " + name + "; write the full name");
    return *found->second;
}

std::string PathOf(const SceneObject& object) {
    const Transform* parent = object.GetTransform().Parent();
    return (parent ? PathOf(parent->GetSceneObject()) + "/" : "") + object.Name();
}

// Whether the end of the object's path is this one.
bool HasPath(const SceneObject& object, std::string_view path) {
    // Compares from the last name upwards. "Panel/Title" fits Menu/Panel/Title: first Title, then
    // Panel against the parent. A path with more names than the object has ancestors fails at the
    // missing parent.
    const std::size_t slash = path.rfind('/');
    if (object.Name() != path.substr(slash == std::string_view::npos ? 0 : slash + 1))
        return false;
    const Transform* parent = object.GetTransform().Parent();
    return slash == std::string_view::npos || (parent && HasPath(parent->GetSceneObject(), path.substr(0, slash)));
}

// Objects on the default layer lie on their parent's.
void TakeOverLayer(SceneObject& object) {
    // The parent is settled before its children, so one layer set at the top runs down through
    // several levels of default objects.
    if (const Transform* parent = object.GetTransform().Parent(); parent && object.Layer() == 0)
        object.SetLayer(parent->GetSceneObject().Layer());
    for (const Transform* child : object.GetTransform().Children())
        TakeOverLayer(child->GetSceneObject());
}

void CollectWithPath(SceneObject& object, std::string_view path, std::vector<SceneObject*>& found) {
    if (HasPath(object, path))
        found.push_back(&object);
    for (const Transform* child : object.GetTransform().Children())
        CollectWithPath(child->GetSceneObject(), path, found);
}

} // namespace

TreeReader::TreeReader(const AssetFile& file) : file(file) {
    try {
        // The parts point into this tree, so it must not change once Step has begun.
        syntax = ParseSyntax(file.ReadText());
    } catch (const FormatException& exception) {
        // The message already starts with the line, which gives "file:12: ...". The tree stays
        // empty then: Step makes nothing and TakeRoots throws.
        errors = file.file.string() + ":" + exception.Message();
    }
}

TreeReader::~TreeReader() {
    // Only roots that were never handed over are left here, for instance after errors.
    for (SceneObject* root : roots)
        Destruction::EndTree(*root);
}

bool TreeReader::Step() {
    if (!isMade) {
        isMade = true;
        if (!syntax.components.empty())
            NoteError(syntax.components.front().line, nullptr, "a scene begins with an object: - Name");
        for (const SyntaxObject& child : syntax.children)
            MakeObject(child, nullptr);
    } else if (filled < parts.size()) {
        // Filling adds no parts, so the reference into the vector stays valid meanwhile.
        Fill(parts[filled++]);
    }
    return filled < parts.size();
}

float TreeReader::Progress() const {
    // A file without parts is complete as soon as it is made; this also avoids dividing by zero.
    return !isMade ? 0 : parts.empty() ? 1 : float(filled) / float(parts.size());
}

std::vector<SceneObject*> TreeReader::TakeRoots() {
    // Call this when Step has returned false. If it throws, the roots stay with the reader and its
    // destructor ends them.
    if (!errors.empty())
        throw AssetFormatException(errors);
    // Not earlier, because the layers written in the file are only known once all parts are
    // filled.
    for (SceneObject* root : roots)
        TakeOverLayer(*root);
    return std::exchange(roots, {});
}

std::unique_ptr<Object> TreeReader::LoadTemplate(const AssetFile& file) {
    TreeReader reader(file);
    while (reader.Step()) {
    }
    // Counted only without other errors, since a failed root would be reported twice. The noted
    // error makes TakeRoots throw, so front() is reached with exactly one root.
    if (reader.errors.empty() && reader.roots.size() != 1)
        reader.NoteError(1, nullptr, "a template has one object at its root, not " + std::to_string(reader.roots.size()));
    return std::unique_ptr<Object>(reader.TakeRoots().front());
}

// When this gives up on an object, its components and children are left out as well, and its
// siblings still follow.
void TreeReader::MakeObject(const SyntaxObject& syntax, Transform* parent) {
    SceneObject* object = nullptr;
    if (syntax.isPartOfTemplate) {
        // Nothing can be changed at the root of a file, as only a parent can have brought objects
        // along.
        const Ref<Transform> found = parent ? parent->Find(syntax.name) : nullptr;
        if (!found)
            return NoteError(syntax.line, parent ? &parent->GetSceneObject() : nullptr,
                             "no template brought an object \"" + syntax.name + "\" along here");
        object = &found->GetSceneObject();
    } else {
        // Read now and not in Fill: the copy must be there before the components and children
        // below can change what it brought along.
        if (const SyntaxField* field = FindField(syntax, "template")) {
            const Ref<SceneObject> original = AssetStore::Get().Load<SceneObject>(field->value.text);
            if (!original)
                return NoteError(field->line, parent ? &parent->GetSceneObject() : nullptr,
                                 syntax.name + ": the template \"" + field->value.text + "\" is missing or broken");
            object = &TreeCopy::Copy(*original);
            object->SetName(syntax.name);
        } else {
            object = new SceneObject(syntax.name); // its parent or its scene owns it
        }
        if (parent)
            object->GetTransform().SetParent(parent, false);
        else
            roots.push_back(object);
    }
    // The object's own fields come before those of its components, and both before those of its
    // children.
    parts.push_back({object, nullptr, &syntax.fields});
    for (const SyntaxComponent& component : syntax.components)
        MakeComponent(component, *object);
    for (const SyntaxObject& child : syntax.children)
        MakeObject(child, &object->GetTransform());
}

// One that came with a placed template is changed, and not made again. The name of a base class will do.
Component* TreeReader::FindFromTemplate(const SceneObject& object, const ComponentClass& componentClass) const {
    Component* found = nullptr;
    for (const auto& existing : object.components) {
        const Type* type = existing->componentClass->type;
        // Components that have a part were named earlier in the file. Skipping them keeps two
        // entries from landing on the same component.
        if (!type || !type->DerivesFrom(*componentClass.type) ||
            std::any_of(parts.begin(), parts.end(), [&existing](const Part& part) { return part.component == existing.get(); }))
            continue;
        // The exact class takes precedence over a derived one found before it.
        if (!found || existing->componentClass == &componentClass)
            found = existing.get();
    }
    return found;
}

// Fields count for the component right before them.
static std::string OwnerOfField(const SceneObject& object, const std::string& field) {
    for (const Ref<Component>& component : object.GetComponents<Component>())
        if (const Type& type = RuntimeTypeOf(*component); type.FindField(field))
            return "; " + type.SimpleName() + " has one: write it behind that name";
    return {};
}

void TreeReader::MakeComponent(const SyntaxComponent& syntax, SceneObject& object) {
    // A component that fails costs only itself; the object and its other components are still
    // made.
    try {
        const ComponentClass& componentClass = ComponentClass::Of(FindComponentType(syntax.type));
        Component* component = FindFromTemplate(object, componentClass);
        if (!component) {
            std::unique_ptr<Component> created = componentClass.Create();
            component = created.get();
            component->madeByFile = true;
            object.Insert(std::move(created), componentClass);
        }
        parts.push_back({&object, component, &syntax.fields});
    } catch (const std::exception& exception) {
        NoteError(syntax.line, &object, exception.what());
    }
}

void TreeReader::Fill(const Part& part) {
    // FindObject starts its search here, so this has to be set before any field is read.
    current = part.object;
    for (const SyntaxField& field : *part.fields) {
        // Caught field by field, so one pass reports all the bad fields of a part.
        try {
            // The cast to void* gives the address of the whole object, which is what its runtime
            // type expects, and not that of the Component inside it.
            if (part.component)
                SetMember(*part.component->componentClass->type, dynamic_cast<void*>(part.component), field);
            else
                FillObject(*part.object, field);
        } catch (const std::exception& exception) {
            // Together with NoteError this reads "file:12: Menu/Title: Image.size: ...". The hint
            // about another component is added only when this one has no such field.
            const std::string owner = part.component ? part.component->componentClass->type->SimpleName() + "." : "";
            const bool isMisplaced = part.component && !part.component->componentClass->type->FindField(field.name);
            NoteError(field.line, part.object, owner + field.name + ": " + exception.what() +
                                                   (isMisplaced ? OwnerOfField(*part.object, field.name) : ""));
        }
    }
}

void TreeReader::FillObject(SceneObject& object, const SyntaxField& field) {
    Transform& transform = object.GetTransform();
    // Starts from a copy of the present value, so parts that aren't written stay: position={x=3}
    // turns (1 2 5) into (3 2 5). The setter runs only if reading succeeded.
    const auto read = [this, &field](auto value) {
        Read(TypeOf<decltype(value)>(), &value, field.value);
        return value;
    };
    if (field.name == "position") {
        transform.SetLocalPosition(read(transform.LocalPosition()));
    } else if (field.name == "rotation") {
        transform.SetLocalRotation(read(transform.LocalRotation()));
    } else if (field.name == "scale") {
        // A single number scales all axes alike: scale=2 gives (2 2 2).
        transform.SetLocalScale(field.value.kind == SyntaxValue::Kind::Word ? Vector3::One * read(1.0f)
                                                                           : read(transform.LocalScale()));
    } else if (field.name == "active") {
        object.SetActive(read(true));
    } else if (field.name == "tag") {
        object.SetTag(read(std::string()));
    } else if (field.name == "layer") {
        const int layer = Layers::Find(field.value.text);
        if (layer < 0)
            throw FormatException("there is no layer \"" + field.value.text + '"');
        object.SetLayer(layer);
    } else if (field.name != "template") {
        // A template field passes silently, as MakeObject has already used it.
        throw FormatException("an object has active, layer, tag, position, rotation, scale and template; the fields of "
                              "a component follow behind its name");
    }
}

// The nearest one: below the object itself first, then below what is above it.
Object& TreeReader::FindObject(const std::string& name) const {
    if (name == ".")
        return const_cast<SceneObject&>(*current);
    std::vector<SceneObject*> found;
    // Climbs one level at a time and stops at the first with a match. From Menu/Panel/Button,
    // "Title" is looked for below Button, then below Panel, then below Menu. Two matches on the
    // same level are an error instead of a guess.
    for (Transform* above = &current->GetTransform(); above && found.empty(); above = above->Parent())
        CollectWithPath(above->GetSceneObject(), name, found);
    // The other roots count only when the object's own tree has no match.
    if (found.empty())
        for (SceneObject* root : roots)
            CollectWithPath(*root, name, found);
    if (found.empty())
        throw FormatException("there is no object \"" + name + '"');
    if (found.size() > 1)
        throw FormatException("both " + PathOf(*found[0]) + " and " + PathOf(*found[1]) + " are \"" + name +
                              "\"; write more of the path");
    return *found.front();
}

// One line for each error. Without an object the path is left out.
void TreeReader::NoteError(int line, const SceneObject* object, const std::string& what) {
    errors += (errors.empty() ? "" : "\n") + file.file.string() + ":" + std::to_string(line) + ": " +
              (object ? PathOf(*object) + ": " : "") + what;
}
