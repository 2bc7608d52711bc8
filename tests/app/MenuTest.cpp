#include "engine/startup/AppInitializer.h"
#include "home/support/WebViewController.h"
#include "menu/ApplicationTX.h"
#include "menu/header/Header.h"
#include "menu/header/MenuBackdrop.h"
#include "menu/header/MoneyPopup.h"
#include "menu/navigation/NotificationRenderer.h"
#include "online/models/ResourcesModel.h"
#include "platform/app/EngineHost.h"
#include "platform/device/Folders.h"
#include "platform/input/TouchScript.h"
#include "platform/scene/SceneManager.h"
#include "ui/addons/PanelAddon.h"
#include "ui/components/GuiUtil.h"
#include "ui/popups/AlertPopup.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Screenshot.h"
#include "ui/render/text/UILabel.h"

#include <gtest/gtest.h>

using Kavrin::Torvane::Navigation;
using Tab = BaseScreen::Type;

namespace {

class MenuTest : public testing::Test {
protected:
    MenuTest() {
        Kavrin::Util::AppInitialization::AppInitializer::Start();
        SceneManager::Load("NewMainMenu");
        host.Step(4);
    }

    static Navigation& Tabs() { return *ApplicationTX::Navigation(); }
    static Ref<BaseScreen> Screen(const std::string& name) {
        return SceneObject::Find("/Menu/Page/Screens/" + name)->GetComponent<BaseScreen>();
    }
    void Back() { Play("0 key Escape"); }
    void Play(const std::string& touches) {
        TouchScript key(touches);
        for (int frame = 0; frame < 30; ++frame) {
            key.Feed(frame / 60.0);
            host.Step();
        }
    }

    ScratchFolders folders;
    EngineHost host{EngineHost::Options{}};
};

TEST_F(MenuTest, TheWayBackLeadsOverWhereThePlayerWas) {
    EXPECT_EQ(Tabs().SelectedIndex(), int(Tab::Home));
    EXPECT_FALSE(Screen("Squad")->Visible());

    Tabs().Open(Tab::Shop, {{"FocusOnList", Value::Of(std::string("Gems"))}});
    host.Step(30);
    EXPECT_FALSE(Screen("Home")->Visible());
    EXPECT_TRUE(Screen("Shop")->Visible());
    EXPECT_NEAR(Screen("Shop")->Alpha(), 1, 0.001);

    for (const char* const link : {"shop", "play", "play", "play/duel"})
        Tabs().AddBreadcrumb(link);
    EXPECT_EQ(Tabs().Breadcrumbs, (std::vector<std::string>{"shop", "play", "play/duel"}));
    Back();
    EXPECT_EQ(Tabs().SelectedIndex(), int(Tab::Home));
    Back();
    EXPECT_EQ(Tabs().SelectedIndex(), int(Tab::Shop));
    Back();
    EXPECT_EQ(Tabs().SelectedIndex(), int(Tab::Home));
    EXPECT_TRUE(Tabs().Breadcrumbs.empty());
    Tabs().AddBreadcrumb("squad");
    Tabs().AddBreadcrumb("home");
    EXPECT_TRUE(Tabs().Breadcrumbs.empty());
}

TEST_F(MenuTest, TheHeaderTakesItsStatesBackInTheirOrder) {
    Header& header = *Header::Instance();
    const auto find = [&](const std::string& path) {
        return SceneObject::Find("/Header/Page/Bar/" + path)->GetComponent<NComponent>();
    };
    const Ref<NComponent> coins = find("Money/Coins");
    const Ref<NComponent> settings = find("Money/Settings");
    header.SetState(false, true, true, false, 40, false);
    EXPECT_TRUE(coins->Visible());
    EXPECT_FALSE(coins->Enabled());
    EXPECT_FALSE(settings->Visible());
    header.SetState(false, true, true, true, 0, false);
    EXPECT_FALSE(coins->Visible());

    header.RestoreState();
    EXPECT_TRUE(coins->Visible());
    EXPECT_FALSE(coins->Enabled());
    EXPECT_EQ(header.GetPanelAddon()->Depth(), 40);
    header.RestoreState();
    EXPECT_TRUE(coins->Enabled());
    EXPECT_TRUE(settings->VisibleAndEnabled());
    EXPECT_EQ(header.GetPanelAddon()->Depth(), 1);
    EXPECT_THROW(header.RestoreState(), InvalidOperationException);

    // Popups leave in any order.
    PopupBackdrop lowest = MenuBackdrop::Blurred();
    PopupBackdrop middle = Header::Change([](Header& shown) { shown.ShowMoneyAlone(40); });
    PopupBackdrop highest = MenuBackdrop::Blurred();
    lowest.Release();
    EXPECT_FALSE(header.Visible());
    highest.Release();
    EXPECT_TRUE(header.VisibleAndEnabled());
    EXPECT_EQ(header.GetPanelAddon()->Depth(), 40);
    middle.Release();
    EXPECT_TRUE(settings->VisibleAndEnabled());
    EXPECT_EQ(header.GetPanelAddon()->Depth(), 1);

    ResourcesModel::Instance().UpdateCurrencies(Currencies{.coins = 1000, .gems = 999});
    EXPECT_EQ(find("Money/Coins/Amount")->Label()->Text(), "1,000");
    EXPECT_EQ(find("Money/Gems/Amount")->Label()->Text(), "999");
}

namespace {

struct MoneyPopupOpener : MoneyPopup {
    using MoneyPopup::Open;
};

} // namespace

TEST_F(MenuTest, APopupThatCantBeFilledLeavesASharpMenuThatAnswers) {
    const std::string path = "UITemplates/Popups/AlertPopup";
    const auto fail = [](const AlertPopup&) { throw Exception("Nothing to show"); };
    const std::function<void()> kinds[] = {
        [&] { MoneyPopupOpener::Open<AlertPopup>(path, fail); },
        [&] { fail(*GuiUtil::InstantiatePopup<AlertPopup>(path, MenuBackdrop::Blurred())); },
        [&] { fail(*GuiUtil::InstantiatePopup<AlertPopup>(path, MenuBackdrop::WithoutHeader())); },
    };
    for (const auto& show : kinds) {
        EXPECT_ANY_THROW(show());
        host.Step(20); // what opens takes no touch for a moment
        EXPECT_TRUE(Screenshot::AllScreenshots().empty());
        EXPECT_TRUE(Screen("Home")->GlobalVisible());
        Play("0 tap /Header/Page/Bar/Money/Settings");
        EXPECT_TRUE(PopupManager::Instance().PopupsAreActive());
        Back();
        EXPECT_FALSE(PopupManager::Instance().PopupsAreActive());
    }
}

TEST_F(MenuTest, BadgesCountWhatIsNew) {
    const Ref<NotificationRenderer> badge =
        GuiUtil::InstantiateNComponent(Screen("Home"), std::string_view("UITemplates/Torvane/Notifications/Notification"))
            .As<NotificationRenderer>();
    const auto count = [&] { return badge->GetTransform().Find("Count")->GetComponent<UILabel>()->Text(); };
    const auto news = MakePtr<NotificationData>(3, NotificationType::Normal, false);
    news->MarkNotificationsAsSeen();
    badge->SetData(news);
    EXPECT_FALSE(badge->Visible());
    news->SetTotalAmount(5);
    badge->Refresh();
    EXPECT_TRUE(badge->Visible());
    EXPECT_EQ(count(), "2");
    news->SetType(NotificationType::Exclamation);
    badge->Refresh();
    EXPECT_EQ(count(), "!");
    badge->SetData(NotificationData::Empty());
    EXPECT_FALSE(badge->Visible());
}

TEST_F(MenuTest, PagesOfTheWebGetTheLanguage) {
    EXPECT_EQ(WebViewController::WithLanguage("https://a.b/faq"), "https://a.b/faq?language_code=en_DF");
    EXPECT_EQ(WebViewController::WithLanguage("https://a.b/?x=1"), "https://a.b/?x=1&language_code=en_DF");
    EXPECT_EQ(WebViewController::WithLanguage("https://a.b/#x"), "https://a.b/#x&language_code=en_DF");
}

} // namespace
