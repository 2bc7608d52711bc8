#include "../InterfaceTest.h"

#include "../../Pictures.h"
#include "platform/assets/AssetStore.h"
#include "settings/localization/LanguageInfo.h"
#include "settings/localization/NLocalizationZU.h"
#include "ui/render/core/UIDrawCall.h"
#include "ui/render/text/UILabel.h"

#include <fstream>

using Kavrin::Util::Localization::LanguageInfo;

// Whole screens at half the design size.
class ReferenceScreens : public InterfaceTest {
protected:
    ReferenceScreens() : InterfaceTest(Screen::Options{.width = 400, .height = 711, .headless = true}) {}

    Ref<SceneObject> Open(const std::string& name) {
        const Ref<SceneObject> screen = Clone(*AssetStore::Get().Load<SceneObject>("ui/reference/" + name));
        Step(3);
        return screen;
    }
    static std::size_t DrawCalls() { return FindAll<UIDrawCall>().size(); }
};

TEST_F(ReferenceScreens, LookAsDesigned) {
    Open("home");
    ExpectPicture(Screen::Capture(), "tests/ui/render", "home", 0.01f);
    EXPECT_THAT(DrawCalls(), testing::AllOf(testing::Gt(10u), testing::Le(29u)));
    Open("alert");
    ExpectPicture(Screen::Capture(), "tests/ui/render", "alert", 0.01f);
}

TEST_F(ReferenceScreens, SquadLooksAsDesigned) {
    Open("squad");
    ExpectPicture(Screen::Capture(), "tests/ui/render", "squad", 0.01f);
    EXPECT_THAT(DrawCalls(), testing::AllOf(testing::Gt(10u), testing::Le(47u)));
}

TEST_F(ReferenceScreens, ChangeTheirWordsTogetherWithTheLanguage) {
    const Ref<SceneObject> home = Open("home");
    const auto label = [&](const char* path) { return home->GetTransform().Find(path)->GetComponent<UILabel>(); };
    const Ref<UILabel> play = label("Page/Lower/Play/Button/Caption");
    const Ref<UILabel> tab = label("Page/TabBar/Tabs/Squad/Rest/Name");
    EXPECT_EQ(play->Text(), "Play");
    std::ifstream file("tools/texts/de_DE.txt", std::ios::binary);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    dynamic_cast<NLocalizationZU&>(NLocalization::Instance()).Use(Vocabulary(text, LanguageInfo::German));
    EXPECT_EQ(play->Text(), "Spielen");
    EXPECT_EQ(tab->Text(), "Kader");
}

TEST_F(ReferenceScreens, FollowTheScreensSize) {
    const Ref<SceneObject> home = Open("home");
    Screen::SetResolution(800, 1422, false);
    Step(3);
    const Ref<NGroup> slot = home->GetTransform().Find("Page/Lower/Packs/Silver")->GetComponent<NGroup>();
    const Ref<NGroup> button = home->GetTransform().Find("Page/Lower/Packs/Silver/Action")->GetComponent<NGroup>();
    EXPECT_NEAR(slot->Height(), 282, 0.01);
    EXPECT_NEAR(button->Y() + button->Height(), slot->Height(), 0.01);
}
