#include "platform/assets/AssetStore.h"
#include "platform/assets/TreeReader.h"
#include "platform/base/Log.h"

#include <gtest/gtest.h>

namespace {

// Everything that the game ships can be loaded; the log says what is wrong with a file.
TEST(Assets, AreWithoutFaults) {
    AssetStore& store = AssetStore::Get();
    LogCollector log;
    for (const AssetFile& file : store.Files("scene")) {
        try {
            TreeReader reader(file);
            while (reader.Step()) {
            }
            for (SceneObject* root : reader.TakeRoots())
                Destruction::EndTree(*root);
        } catch (const AssetFormatException& exception) {
            ADD_FAILURE() << exception.Message();
        }
    }
    const auto acceptNone = [](Object&) { return false; };
    for (const char* extension : {"template", "data", "material", "font"})
        for (const AssetFile& file : store.Files(extension))
            store.Visit(file.path, TypeOf<Object>(), acceptNone);
    for (const LogCollector::Line& line : log.Lines())
        EXPECT_LT(line.level, LogLevel::Error) << line.text;
}

} // namespace
