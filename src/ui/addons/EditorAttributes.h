#pragma once

#include "engine/components/BehaviourExtender.h"
#include "platform/base/Reflect.h"

#include <string>
#include <vector>

// Marks for tools that edit components. The game itself reads none of them.

// On which components an add-on may be put, and under which heading tools list it.
struct CanBeAddedOnAttribute : Attribute {
    using Types = std::vector<const Type*>;

    explicit CanBeAddedOnAttribute(Types types) : componentTypes(std::move(types)) {}
    CanBeAddedOnAttribute(bool supportExtendedComponents, Types types)
        : componentTypes(std::move(types)), supportExtendedComponents(supportExtendedComponents) {}
    CanBeAddedOnAttribute(std::string addonGroup, bool supportExtendedComponents, Types types)
        : componentTypes(std::move(types)), supportExtendedComponents(supportExtendedComponents),
          addonGroup(std::move(addonGroup)) {}
    CanBeAddedOnAttribute(std::string addonGroup, bool canBeAddedMultipleTimes, bool supportExtendedComponents,
                          Types types)
        : componentTypes(std::move(types)), supportExtendedComponents(supportExtendedComponents),
          addonGroup(std::move(addonGroup)), canBeAddedMultipleTimes(canBeAddedMultipleTimes) {}

    const Types& ComponentTypes() const { return componentTypes; }
    bool SupportExtendedComponents() const { return supportExtendedComponents; }
    const std::string& AddonGroupName() const { return addonGroup; }
    bool CanBeAddedMultipleTimes() const { return canBeAddedMultipleTimes; }

private:
    Types componentTypes;
    bool supportExtendedComponents = true; // classes that derive from them, too
    std::string addonGroup = "Other";
    bool canBeAddedMultipleTimes = false;
};

// A list shown as a table, and what its menu offers.
struct TableAttribute : Attribute {};
struct TableMenuItem : Attribute {
    explicit TableMenuItem(std::string name) : Name(std::move(name)) {}

    void Invoke(void* row) const {
        if (Method)
            Method->invoke(row, {});
    }

    std::string Name;
    const MethodInfo* Method = nullptr; // filled in by the tool
};

// Rules for columns of a table, by the names of the fields.
struct CellAttribute : Attribute {
    explicit CellAttribute(std::vector<std::string> fieldNames) : FieldNames(std::move(fieldNames)) {}

    bool AppliesTo(const std::string& fieldName) const {
        return std::find(FieldNames.begin(), FieldNames.end(), fieldName) != FieldNames.end();
    }

    const std::vector<std::string> FieldNames;
};
struct HideColumn : CellAttribute {
    using CellAttribute::CellAttribute;
};
// What a method of the row says.
struct ActiveCellAttribute : CellAttribute {
    using CellAttribute::CellAttribute;

    Value Invoke(void* row) const { return Method ? Method->invoke(row, {}) : Value(); }

    const MethodInfo* Method = nullptr; // filled in by the tool
};
struct CellVisibility : ActiveCellAttribute {
    using ActiveCellAttribute::ActiveCellAttribute;

    bool ShouldShow(void* row) const { return Invoke(row).As<bool>(); }
};
struct ValidateCellAttribute : ActiveCellAttribute {
    using ActiveCellAttribute::ActiveCellAttribute;

    // Empty when there is nothing to say.
    std::string Validate(void* row) const { return Method ? Invoke(row).As<std::string>() : std::string(); }
};

struct CellWidth : Attribute {
    explicit CellWidth(float width) : Width(width) {}

    const float Width;

    struct Big;
    struct Medium;
    struct Small;
    struct Tiny;
};
struct CellWidth::Big : CellWidth {
    Big() : CellWidth(250) {}
};
struct CellWidth::Medium : CellWidth {
    Medium() : CellWidth(120) {}
};
struct CellWidth::Small : CellWidth {
    Small() : CellWidth(80) {}
};
struct CellWidth::Tiny : CellWidth {
    Tiny() : CellWidth(65) {}
};

struct SearchableEnumAttribute : Attribute {};
struct HideInNormalInspectorAttribute : Attribute {};

class BaseResizer {
public:
    virtual ~BaseResizer() = default;
    void Resize(float width, float height) { SizeChanged(width, height); }

protected:
    virtual void SizeChanged(float newWidth, float newHeight) = 0;
};

class EngineScript : public Kavrin::Util::EngineLib::BehaviourExtender {
    REFLECTED(EngineScript);
};
