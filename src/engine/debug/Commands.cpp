/*
 * Finds static methods marked as commands through reflection, for listing, lookup by name and
 * argument suggestions. Nothing is cached: each lookup walks the registered types again.
 */
#include "engine/debug/Commands.h"

#include <algorithm>
#include <tuple>

std::vector<const MethodInfo*> Commands::All() {
    std::vector<const MethodInfo*> commands;
    for (const Type* type : TypeRegistry::All())
        for (const MethodInfo& method : type->Methods())
            if (method.isStatic && method.FindAttribute<ExecutableCommandAttribute>())
                commands.push_back(&method);
    // Sorted by type name, then method name, so the list doesn't depend on the order of
    // registration.
    std::sort(commands.begin(), commands.end(), [](const MethodInfo* left, const MethodInfo* right) {
        return std::tie(left->declaringType->SimpleName(), left->name) <
               std::tie(right->declaringType->SimpleName(), right->name);
    });
    return commands;
}

// Expects the exact "Type.method" form, case included. Of overloads with the same name only one
// can be found.
const MethodInfo* Commands::Find(std::string_view name) {
    for (const MethodInfo* command : All())
        if (command->declaringType->SimpleName() + "." + command->name == name)
            return command;
    return nullptr;
}

std::vector<std::string> Commands::SuggestionsFor(const MethodInfo& command, int argument) {
    for (const auto& attribute : command.attributes) {
        const auto* suggestion = dynamic_cast<const CommandSuggestionAttribute*>(attribute.get());
        if (suggestion && suggestion->Argument == argument && suggestion->SuggestionInfo)
            return suggestion->SuggestionInfo->invoke(nullptr, {}).As<std::vector<std::string>>();
    }
    return {};
}
