#include "tools/gallery/game/GallerySample.h"

#include "engine/debug/Commands.h"

DESCRIBE(GallerySample) {
    type.Base<BehaviourProxy>()
        .PrivateField("command", &GallerySample::command)
        .PrivateField("numbers", &GallerySample::numbers);
}

void GallerySample::HandleStart() {
    std::vector<Value> arguments;
    for (const std::int32_t number : numbers)
        arguments.push_back(Value::Of(number));
    if (const MethodInfo* const sample = Commands::Find(command))
        sample->invoke(nullptr, arguments);
}
