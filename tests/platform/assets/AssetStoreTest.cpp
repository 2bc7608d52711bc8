#include "TestWidget.h"

#include "platform/assets/AssetStore.h"
#include "platform/assets/TextAsset.h"
#include "platform/base/Log.h"
#include "platform/device/Folders.h"
#include "platform/scene/Layers.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

using testing::ElementsAre;

namespace {

class AssetStoreTest : public testing::Test {
protected:
    AssetStoreTest() {
        AssetStore::SetFolder("tests/platform/assets/files");
        Layers::SetName(5, "UI");
    }
    ~AssetStoreTest() override {
        for (const LogCollector::Line& line : log.Lines())
            if (testing::Test::HasFailure())
                std::cerr << line.text << '\n';
    }

    template <class T>
    Ref<T> Load(std::string_view path) {
        return AssetStore::Get().Load<T>(path);
    }
    static SceneObject& At(const SceneObject& root, std::string_view path) {
        return root.GetTransform().Find(path)->GetSceneObject();
    }

    LogCollector log;
};

TEST_F(AssetStoreTest, FindsByTypeAndPathWhateverTheCase) {
    EXPECT_TRUE(Load<SceneObject>("ui/BUTTON"));
    EXPECT_EQ(Load<Widget>("ui/button")->GetSceneObject().Name(), "Button");
    EXPECT_TRUE(Load<Marker>("ui/button"));
    EXPECT_FALSE(Load<PriceList>("ui/button"));
    EXPECT_EQ(Load<TextAsset>("ui/Notes")->Text(), "some text\n");
    EXPECT_FALSE(Load<SceneObject>("ui/notes"));
    for (const char* path : {"", "ui", "ui/missing", "../assets/files/ui/Button", "/etc/passwd", "ui/../ui/button"})
        EXPECT_FALSE(Load<Object>(path)) << path;
    EXPECT_TRUE(log.Lines().empty());
}

TEST_F(AssetStoreTest, ATemplateHoldsWhatItsFileSays) {
    const Ref<SceneObject> button = Load<SceneObject>("ui/button");
    EXPECT_EQ(button->Layer(), 5);
    const Ref<Widget> widget = button->GetComponent<Widget>();
    EXPECT_EQ(widget->size, Vector2(200, 60));
    EXPECT_EQ(int(button->GetComponent<Marker>()->kind), 3);

    const SceneObject& label = At(*button, "Label");
    EXPECT_EQ(label.Layer(), 5);
    EXPECT_EQ(label.GetTransform().LocalPosition(), Vector3(0, -5, 0));
    EXPECT_EQ(widget->label, label.GetComponent<Widget>());
    EXPECT_EQ(widget->label->size, Vector2(10, 20));
    EXPECT_EQ(ToColor32(widget->label->color), (Color32{0xFF, 0x80, 0, 0xFF}));

    const SceneObject& icon = At(*button, "Icon");
    EXPECT_FALSE(icon.IsActive());
    EXPECT_EQ(icon.GetTransform().LocalScale(), Vector3::One * 2);
    EXPECT_EQ(icon.GetComponent<Widget>()->owner, button);
    EXPECT_TRUE(Widget::events.empty());
}

TEST_F(AssetStoreTest, ATemplateCanBePlacedInAnotherAndChangedThere) {
    const Ref<SceneObject> menu = Clone(*Load<SceneObject>("ui/menu"));
    const SceneObject& play = At(*menu, "Play");
    const Ref<Widget> widget = play.GetComponent<Widget>();
    EXPECT_EQ(play.GetComponents<Widget>().size(), 1u);
    EXPECT_EQ(play.Layer(), 5);
    EXPECT_EQ(widget->size, Vector2(300, 60));
    EXPECT_EQ(widget->label->textWhenWaking, "Play\nnow");
    EXPECT_EQ(widget->label, At(*menu, "Play/Label").GetComponent<Widget>());
    EXPECT_EQ(play.GetTransform().ChildCount(), 3);
    EXPECT_EQ(Load<SceneObject>("ui/button")->GetComponent<Widget>()->label->text, "Press");

    const SceneObject& quit = At(*menu, "Quit game");
    const Ref<Widget> other = quit.GetComponent<Widget>();
    EXPECT_EQ(quit.GetTransform().Forward(), Vector3::Right);
    EXPECT_EQ(other->text, "(set by property)");
    EXPECT_EQ(other->prefab, Load<Widget>("ui/button"));
    EXPECT_EQ(other->style.margin, 4);
    EXPECT_EQ(other->style.padding, 2);
    EXPECT_THAT(other->style.colors, ElementsAre(Color32{255, 255, 255, 255}, Color32{0, 0, 0, 255}));
    EXPECT_EQ(other->counts, (std::map<std::string, int>{{"one", 1}, {"two", 2}}));
    EXPECT_THAT(menu->GetComponent<Widget>()->targets,
                ElementsAre(Ref<Transform>(&At(*menu, "Play/Label").GetTransform()), Ref<Transform>(&quit.GetTransform())));
}

TEST_F(AssetStoreTest, APlacedTemplateLiesOnTheLayerOfItsNewParent) {
    Layers::SetName(6, "Other");
    const Ref<SceneObject> page = Load<SceneObject>("ui/page");
    for (const auto& [path, layer] : std::vector<std::pair<const char*, int>>{
             {"Plain", 6}, {"Plain/Below", 6}, {"Plain/Apart/Below it", 5}, {"On its own", 5}, {"On its own/Below", 5}})
        EXPECT_EQ(At(*page, path).Layer(), layer) << path;
    EXPECT_EQ(At(*Load<SceneObject>("ui/plain"), "Below").Layer(), 0);
}

TEST_F(AssetStoreTest, TheNameOfABaseChangesWhatATemplateBrought) {
    Layers::SetName(6, "Other");
    const SceneObject& special = At(*Load<SceneObject>("ui/page"), "Special");
    EXPECT_EQ(special.GetComponents<Widget>().size(), 1u);
    EXPECT_EQ(special.GetComponent<SpecialWidget>()->text, "new");
}

TEST_F(AssetStoreTest, EveryFaultIsNamedWithItsPlace) {
    EXPECT_FALSE(Load<SceneObject>("ui/broken"));
    for (const char* error : {
             "ui/Broken.template:1: Broken: Widget.size: a Vector2 has 2 values, not 3",
             "ui/Broken.template:1: Broken: Widget.colour: there is no such field; there are Enabled, Text, color, counts,",
             "ui/Broken.template:2: Broken/Child: there is no component Widgt",
             "ui/Broken.template:3: Broken/Other: Widget.label: there is no object \"Nobody\"",
             "ui/Broken.template:3: Broken/Other: Widget.prefab: there is no asset \"ui/missing\"",
             "ui/Broken.template:4: Broken/Other: no template brought an object \"Gone\" along here",
             "ui/Broken.template:5: Broken/Last: layer: there is no layer \"Nowhere\"",
             "ui/Broken.template:5: Broken/Last: Widget.color: \"#12\" is no colour",
             "ui/Broken.template:5: Broken/Last: Widget.style: margin: \"wide\" is no whole number",
             "Widget has one: write it behind that name",
         })
        EXPECT_TRUE(log.Contains(error)) << error;

    EXPECT_FALSE(Load<SceneObject>("ui/careless"));
    EXPECT_TRUE(log.Contains("ui/Careless.template:2: Careless/Child: Widget.Text: too short"));

    EXPECT_FALSE(Load<SceneObject>("ui/unclosed"));
    EXPECT_TRUE(log.Contains("ui/Unclosed.template:2: a text isn't closed"));
    EXPECT_FALSE(Load<SceneObject>("ui/endless"));
    EXPECT_TRUE(log.Contains("ui/Endless.template:2: Endless: Again: the template \"ui/endless\" is missing"));
}

TEST_F(AssetStoreTest, DataRecordsAreFilesToo) {
    const Ref<PriceList> prices = Load<PriceList>("data/prices");
    EXPECT_THAT(prices->names, ElementsAre("small", "large"));
    EXPECT_EQ(prices->prices["large"], 4);
    EXPECT_EQ(prices->button, Load<Widget>("ui/button"));
    EXPECT_EQ(Load<DataAsset>("data/prices"), prices);
    EXPECT_EQ(prices->Name(), "Prices");

    EXPECT_FALSE(Load<PriceList>("data/wrong"));
    EXPECT_TRUE(log.Contains("data/Wrong.data:1: PriceList.names: a list is expected"));
    EXPECT_TRUE(log.Contains("PriceList.rebate: there is no such field"));
}

TEST_F(AssetStoreTest, AnUnloadedAssetIsMadeAnew) {
    const Ref<SceneObject> button = Load<SceneObject>("ui/button");
    EXPECT_THROW(Destroy(button), InvalidOperationException);
    AssetStore::Get().Unload(*button);
    EXPECT_FALSE(button);
    EXPECT_TRUE(Load<SceneObject>("ui/button"));
}

TEST_F(AssetStoreTest, ReloadsASavedFileUnlessItIsBroken) {
    const ScratchFolders folders;
    const std::filesystem::path& folder = Folders::Get().temporary;
    const auto save = [&](const char* text) { std::ofstream(folder / "Prices.data") << text; };

    save("PriceList names=[small]");
    AssetStore store(folder);
    const Ref<PriceList> first = store.Load<PriceList>("prices");
    save("PriceList names=[small");
    EXPECT_FALSE(store.Reload(*first));
    EXPECT_THAT(store.Load<PriceList>("prices")->names, ElementsAre("small"));
    save("PriceList names=[large]");
    EXPECT_TRUE(store.Reload(*first));
    EXPECT_FALSE(first);
    EXPECT_THAT(store.Load<PriceList>("prices")->names, ElementsAre("large"));
}

TEST(AssetStore, TakesOverWhatWasSavedAndWhatRefersToIt) {
    const ScratchFolders folders;
    const std::filesystem::path& folder = Folders::Get().temporary;
    const auto save = [&folder](const char* name, const char* text) { std::ofstream(folder / name) << text; };
    save("Row.template", "- Row\n  Widget text=old");
    save("List.template", "- List\n  - First template=Row\n");
    save("Other.template", "- Other\n");
    AssetStore::SetFolder(folder);
    AssetStore& store = AssetStore::Get();
    const auto firstRow = [&store] {
        return store.Load<SceneObject>("list")->GetTransform().Find("First")->GetComponent<Widget>()->text;
    };
    const Ref<SceneObject> other = store.Load<SceneObject>("other");
    EXPECT_EQ(firstRow(), "old");
    EXPECT_FALSE(store.Refresh());
    EXPECT_FALSE(store.Refresh());

    save("Row.template", "- Row\n  Widget text=new");
    EXPECT_TRUE(store.Refresh());
    EXPECT_EQ(firstRow(), "new");
    save("Row.template", "- Row\n  Widget txt=newer");
    EXPECT_FALSE(store.Refresh());
    EXPECT_EQ(firstRow(), "new");

    // One that is missing at first, and what an editor leaves behind.
    save("List.template", "- List\n  - First template=Added\n");
    EXPECT_FALSE(store.Refresh());
    save("Added.template", "- Added\n  Widget text=added");
    save("List.template~", "- List\n");
    EXPECT_TRUE(store.Refresh());
    EXPECT_EQ(firstRow(), "added");
    EXPECT_FALSE(store.Refresh());
    EXPECT_TRUE(other);
}

} // namespace
