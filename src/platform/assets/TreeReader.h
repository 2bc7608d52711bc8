#pragma once

#include "platform/assets/AssetKind.h"
#include "platform/assets/Syntax.h"
#include "platform/assets/ValueReader.h"

class Component;
struct ComponentClass;
class SceneObject;
class Transform;

// Makes the objects of a scene or a template, not awake yet. Wherever a file is wrong, an error names file, line,
// object and field.
class TreeReader final : private ValueReader {
public:
    explicit TreeReader(const AssetFile& file);
    ~TreeReader() override;

    // Makes the objects first and then fills one of them in each step. False when nothing is left.
    bool Step();
    float Progress() const;
    // Throws AssetFormatException with all that is wrong.
    std::vector<SceneObject*> TakeRoots();

    static std::unique_ptr<Object> LoadTemplate(const AssetFile& file);

private:
    struct Part {
        SceneObject* object;
        Component* component; // nullptr for what the object itself says
        const std::vector<SyntaxField>* fields;
    };

    void MakeObject(const SyntaxObject& syntax, Transform* parent);
    Component* FindFromTemplate(const SceneObject& object, const ComponentClass& componentClass) const;
    void MakeComponent(const SyntaxComponent& syntax, SceneObject& object);
    void Fill(const Part& part);
    void FillObject(SceneObject& object, const SyntaxField& field);
    Object& FindObject(const std::string& name) const override;
    void NoteError(int line, const SceneObject* object, const std::string& what);

    AssetFile file;
    SyntaxObject syntax;
    bool isMade = false;
    std::vector<SceneObject*> roots;
    std::vector<Part> parts;
    std::size_t filled = 0;
    const SceneObject* current = nullptr;
    std::string errors;
};
