#pragma once

#include "platform/base/Reflect.h"

// Operations of the running game that developers may call by name. They are marked where their class is described:
//
//     type COMMANDS(QualityController, SetFps, SetVsync);
//
// Nothing listens for such calls: whoever wants to makes them through Commands.

enum class CommandScriptOptimization { ProjectDefault = 0, None = 1, GenerateEfficientCall = 2 };

struct ExecutableCommandAttribute : Attribute {
    ExecutableCommandAttribute() = default;
    explicit ExecutableCommandAttribute(bool classMember) : ClassMember(classMember) {}
    ExecutableCommandAttribute(std::string prefix, bool classMember)
        : Prefix(std::move(prefix)), ClassMember(classMember) {}

    std::string Prefix;
    const Type* CustomCommand = nullptr;
    bool ClassMember = false;
    CommandScriptOptimization optimization = CommandScriptOptimization::ProjectDefault;

    inline static CommandScriptOptimization ProjectDefaultOptimization =
        CommandScriptOptimization::GenerateEfficientCall;
    CommandScriptOptimization FinalOptimization() const {
        return optimization == CommandScriptOptimization::ProjectDefault ? ProjectDefaultOptimization : optimization;
    }
};

// What a developer may choose from for one of a command's arguments: the provider's GetSuggestions.
struct CommandSuggestionAttribute : Attribute {
    CommandSuggestionAttribute(int argument, const Type& provider)
        : Argument(argument), SuggestionInfo(provider.FindMethod("GetSuggestions")) {}

    int Argument;
    const MethodInfo* SuggestionInfo;
};

enum class ExposeAccessor { Nothing = 0, Public = 1, Inheritable = 1, All = 1 };

// On a class: scripts may use its members, but for those that say otherwise.
struct ExecutableAttribute : Attribute {
    explicit ExecutableAttribute(ExposeAccessor accessors) : accessors(accessors) {}

    ExposeAccessor accessors;
};
struct NonExecutableAttribute : Attribute {};
struct ScriptableFunctionAttribute : Attribute {};
struct ScriptingInitAttribute : Attribute {};

#define REFLECT_COMMAND(Class, name) .template Method<&Class::name>(#name).template Mark<ExecutableCommandAttribute>()
#define REFLECT_MEMBER_COMMAND(Class, name) \
    .template Method<&Class::name>(#name).template Mark<ExecutableCommandAttribute>(true)
#define COMMANDS(Class, ...) FOR_EACH(REFLECT_COMMAND, Class, __VA_ARGS__)
// Those that scripts see as members of the class.
#define MEMBER_COMMANDS(Class, ...) FOR_EACH(REFLECT_MEMBER_COMMAND, Class, __VA_ARGS__)

namespace Commands {

// By class, then by name.
std::vector<const MethodInfo*> All();
// "QualityController.SetFps"; nullptr when there is none.
const MethodInfo* Find(std::string_view name);
// Empty for an argument without any.
std::vector<std::string> SuggestionsFor(const MethodInfo& command, int argument);

} // namespace Commands
