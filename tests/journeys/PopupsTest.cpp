#include "Journey.h"

#include "engine/debug/Commands.h"
#include "ui/popups/Popup.h"

namespace {

using PopupsJourney = Journey;

// With the samples that developers see. Each opens without an error and leaves the menu as it was.
TEST_F(PopupsJourney, EachOneOpensAndLeaves) {
    areErrorsExpected = true; // the server doesn't know the samples' events
    Start();
    WaitForMenu();
    int count = 0;
    for (const MethodInfo* command : Commands::All()) {
        if (command->name.find("Test") == std::string::npos || !command->declaringType->DerivesFrom(TypeOf<Popup>()) ||
            command->name == "TestEmail")
            continue;
        std::vector<Value> arguments;
        for (const auto parameterType : command->parameterTypes) {
            const std::unique_ptr<void, void (*)(void*)> nothing(parameterType().Operations().create(),
                                                                 parameterType().Operations().destroy);
            arguments.push_back(Value::CopyOf(parameterType(), nothing.get()));
        }
        command->invoke(nullptr, arguments);
        const std::string& name = command->declaringType->SimpleName();
        EXPECT_TRUE(host->StepUntil([] { return !FindAll<Popup>().empty(); }, 3)) << name;
        Rest(2);
        Look("popup_" + name);
        while (!FindAll<Popup>().empty()) {
            const std::vector<Ref<Popup>> open = FindAll<Popup>();
            for (const Ref<Popup>& popup : open)
                if (popup)
                    popup->Close(true);
            const auto areGone = [&open] { return std::none_of(open.begin(), open.end(), [](const auto& one) { return bool(one); }); };
            if (!host->StepUntil(areGone, 10)) {
                ADD_FAILURE() << name << " stays";
                break;
            }
        }
        ++count;
    }
    EXPECT_GT(count, 20);
    Rest();
    Look("popup_none");
}

} // namespace
