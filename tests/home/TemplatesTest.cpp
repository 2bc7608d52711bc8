#include "../ui/InterfaceTest.h"

#include "platform/render/Screen.h"
#include "settings/localization/NLocalizationZU.h"
#include "settings/localization/Vocabulary.h"
#include "ui/layout/NAbsoluteLayout.h"
#include "ui/render/atlas/UIAtlas.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

#include <filesystem>
#include <fstream>

namespace {

namespace fs = std::filesystem;
using namespace Kavrin::Util::Localization;

std::string PathBelow(const SceneObject& top, const SceneObject& object) {
    std::string path;
    for (const Transform* place = &object.GetTransform(); place && &place->GetSceneObject() != &top; place = place->Parent())
        path = "/" + place->GetSceneObject().Name() + path;
    return path;
}

// Every template of the interface, as its file has it: each sprite is in its atlas, and each text has room.
class Templates : public InterfaceTest {
protected:
    Templates() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {}

    static std::vector<std::string> All() {
        std::vector<std::string> paths;
        for (const char* const folder : {"ui", "UITemplates", "Popups", "home", "login", "squad", "store", "pvp", "events"})
            if (fs::exists(fs::path("assets") / folder))
                for (const fs::directory_entry& entry : fs::recursive_directory_iterator(fs::path("assets") / folder))
                    if (entry.path().extension() == ".template" && entry.path().string().find("gallery") == std::string::npos)
                        paths.push_back(fs::relative(entry.path(), "assets").replace_extension().string());
        std::sort(paths.begin(), paths.end());
        return paths;
    }

    void Check(const std::string& path, const std::string& language) {
        const Ref<NRoot> root = MakeRoot(path);
        root->SetLayout<NAbsoluteLayout>();
        const Ref<NComponent> made = root->InstantiateChild<NComponent>(path);
        if (!made) {
            DestroyImmediate(&root->GetSceneObject()); // no part of the interface
            return;
        }
        made->SetVisibleAndEnabled(true);
        root->ForceResize();
        Step(2);
        for (const Ref<UISprite>& sprite : FindAll<UISprite>())
            if (!sprite->SpriteName().empty() && !sprite->GetSpriteData())
                ADD_FAILURE() << path << PathBelow(made->GetSceneObject(), sprite->GetSceneObject()) << ": no sprite " << sprite->SpriteName();
        for (const Ref<UILabel>& label : FindAll<UILabel>())
            // Parts of others get their width there.
            if (!label->Text().empty() && label->Width() > 20 && label->LastTextDidNotFit())
                ADD_FAILURE() << path << PathBelow(made->GetSceneObject(), label->GetSceneObject()) << ": no room for \"" << label->Text() << "\" in "
                              << language;
        DestroyImmediate(&root->GetSceneObject());
        Step();
    }
};

TEST_F(Templates, HaveTheirSpritesAndRoomForTheirTexts) {
    for (const std::string& path : All())
        Check(path, "English");
    std::ifstream file("tools/texts/de_DE.txt", std::ios::binary);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    dynamic_cast<NLocalizationZU&>(NLocalization::Instance()).Use(Vocabulary(text, LanguageInfo::German));
    for (const std::string& path : All())
        Check(path, "German");
}

} // namespace
