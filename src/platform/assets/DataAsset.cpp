#include "platform/assets/DataAsset.h"

#include "platform/assets/AssetKind.h"
#include "platform/assets/ValueReader.h"

namespace {

const Type& FindRecordType(const std::string& name) {
    const Type* type = TypeRegistry::FindSimple(name);
    if (!type)
        type = TypeRegistry::Find(name);
    if (!type || !type->DerivesFrom(TypeOf<DataAsset>()) || type->IsAbstract())
        throw FormatException("there is no data record " + name);
    return *type;
}

std::unique_ptr<Object> LoadDataAsset(const AssetFile& file) {
    const auto place = [&file](int line) { return file.file.string() + ":" + std::to_string(line) + ": "; };
    SyntaxObject syntax;
    try {
        syntax = ParseSyntax(file.ReadText());
    } catch (const FormatException& exception) {
        throw AssetFormatException(file.file.string() + ":" + exception.Message());
    }
    if (syntax.components.size() != 1 || !syntax.children.empty() || !syntax.fields.empty())
        throw AssetFormatException(place(1) + "a data file holds the name of one record and its fields");

    const SyntaxComponent& record = syntax.components.front();
    std::unique_ptr<DataAsset> asset;
    std::string errors;
    try {
        const Type& type = FindRecordType(record.type);
        void* const object = type.Operations().create();
        asset.reset(static_cast<DataAsset*>(type.Cast(object, TypeOf<DataAsset>())));
        for (const SyntaxField& field : record.fields) {
            try {
                ValueReader().SetMember(type, object, field);
            } catch (const Exception& exception) {
                errors += (errors.empty() ? "" : "\n") + place(field.line) + record.type + "." + field.name + ": " +
                          exception.Message();
            }
        }
    } catch (const FormatException& exception) {
        errors = place(record.line) + exception.Message();
    }
    if (!errors.empty())
        throw AssetFormatException(errors);
    return asset;
}

} // namespace

DESCRIBE(DataAsset) {
    type.Mark<AssetKind>("data", &LoadDataAsset);
}
