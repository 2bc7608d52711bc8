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
        Ref<NRoot> root = MakeRoot(path);
        root->SetLayout<NAbsoluteLayout>();
        Ref<NComponent> made = root->InstantiateChild<NComponent>(path);
        if (made.As<NRoot>()) { // a whole screen
            DestroyImmediate(&root->GetSceneObject());
            made = GuiUtil::InstantiateNComponent(nullptr, path);
            root = made.As<NRoot>();
        }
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
        CheckPlaces(path, *root, *made);
        DestroyImmediate(&root->GetSceneObject());
        Step();
    }

    // Of whole screens: nothing that is read or pressed leaves the screen, and no key is smaller than a finger.
    static void CheckPlaces(const std::string& path, const NRoot& root, const NComponent& made) {
        if (made.Width() < root.Width() || made.Height() < root.Height())
            return;
        const float finger = Dimension::ScaledPixelsToReal(86);
        for (const Ref<NComponent>& component : FindAll<NComponent>()) {
            const bool isKey = component->Clickable() && component->GlobalIsEnabled() && component->Width() > 0;
            if (!component->IsGloballyVisibleAndNotTransparent() || !(isKey || (component->Label() && !component->Label()->Text().empty())))
                continue;
            const std::string place = path + PathBelow(made.GetSceneObject(), component->GetSceneObject());
            const Vector3 from = component->GetScreenCoordinates();
            const Vector3 middle = component->GetScreenCoordinatesCenter();
            if (path.find("PackOpening") != std::string::npos)
                continue; // shown by a camera of its own
            if (from.x < -1 || 2 * middle.x - from.x > root.Width() + 1)
                ADD_FAILURE() << place << " is cut off: " << from.x << " to " << 2 * middle.x - from.x;
            if (isKey && (2 * (middle.x - from.x) < finger || 2 * (middle.y - from.y) < finger))
                ADD_FAILURE() << place << " is too small for a finger: " << 2 * (middle.x - from.x) << " x " << 2 * (middle.y - from.y);
        }
    }
};

TEST_F(Templates, HaveTheirSpritesAndRoomForTheirTexts) {
    const std::vector<std::string> all = All();
    EXPECT_GT(all.size(), 50u);
    for (const auto& [width, height] : {std::pair(600, 800), std::pair(400, 933), std::pair(400, 711)}) {
        Screen::SetResolution(width, height, false);
        Step(3);
        for (const std::string& path : all)
            Check(path, "English");
    }
    std::ifstream file("tools/texts/de_DE.txt", std::ios::binary);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    dynamic_cast<NLocalizationZU&>(NLocalization::Instance()).Use(Vocabulary(text, LanguageInfo::German));
    for (const std::string& path : all)
        Check(path, "German");
}

} // namespace
