#include "core/injection/InjectionMapper.h"

#include "core/injection/InjectionAttributes.h"

namespace Kavrin::Util::InjectionMapping {

namespace {

InjectionMapper::AppInitializer appInitializer{};

} // namespace

void InjectionMapper::SetAppInitializer(AppInitializer value) { appInitializer = value; }

InjectionMapper& InjectionMapper::Instance() {
    static InjectionMapper& instance = *new InjectionMapper;
    return instance;
}

void InjectionMapper::EnsureInitialized() {
    if (Instance().initialized)
        return;
    const bool isTooEarly = appInitializer.isInProgress && appInitializer.isInProgress();
    if (!isTooEarly && appInitializer.initialize)
        appInitializer.initialize();
    Instance().initialized = true;
    if (isTooEarly)
        throw InvalidOperationException(
            "InjectionMapper is used before it is initialized! Make sure that you don't read anything from "
            "InjectionMapper in any ExecuteOnAppInitialization method with smaller order than of "
            "InjectingFinishedAttribute (" +
            std::to_string(InjectingFinishedAttribute::OrderValue) + ").");
}

const Type& InjectionMapper::GetSubstitution(const Type& type) {
    if (!HasSubstitution(type))
        throw InvalidOperationException("Substitution type for type " + type.FullName() + " doesn't exist.");
    return *Instance().allSubstitutionTypes[&type];
}

bool InjectionMapper::HasSubstitution(const Type& type) {
    EnsureInitialized();
    return Instance().allSubstitutionTypes.contains(&type);
}

void InjectionMapper::ThrowNoInstantiator(const std::string& type, const std::vector<std::string>& parameters) {
    std::string list;
    for (const std::string& parameter : parameters)
        list += (list.empty() ? "" : ", ") + parameter;
    const std::string with = parameters.empty()       ? "without parameters"
                             : parameters.size() == 1 ? "with parameter (" + list + ")"
                                                      : "with parameters (" + list + ")";
    throw InvalidOperationException("Instantiator for type " + type + " " + with + " doesn't exist.");
}

} // namespace Kavrin::Util::InjectionMapping
