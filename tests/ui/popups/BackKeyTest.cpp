#include "../controls/ControlTest.h"

#include "core/injection/InjectionMapper.h"
#include "platform/scene/FrameLoop.h"
#include "ui/controls/ButtonZu.h"
#include "ui/controls/NTextField.h"
#include "ui/controls/pickers/NDropDownMenu.h"
#include "ui/navigation/BackButtonNavigationTX.h"
#include "ui/popups/AlertPopup.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/SpinnerPopup.h"
#include "ui/render/images/UISprite.h"

using Kavrin::Util::InjectionMapping::InjectionMapper;

// What the back key means to whom, from the top down.
class BackKey : public ControlTest {
protected:
    BackKey() {
        InjectionMapper::RegisterInstantiator<BackButtonNavigation>([] { return MakePtr<BackButtonNavigationTX>(); });
        for (const Ref<NGroup>& component : {tabBar, hud})
            BackButtonNavigation::Instance().Register(component, Bind(this, [this](const Ref<NComponent>& asked) {
                                                          told += asked->Name() + " ";
                                                      }));
        BackButtonNavigationTX::WantsTheKey() = [this](const NComponent& component) {
            return component.Name() != "TabBar" || hasBreadcrumbs;
        };
        hud->SetVisibleAndEnabled(false);
        Step(2);
    }
    // The key, as often in one frame.
    std::string Press(int times = 1) {
        std::string touches;
        for (int i = 0; i < times; ++i)
            touches += "0 key Escape; ";
        Play(touches, 0.5);
        return std::exchange(told, {});
    }
    static std::string Top() {
        const Ref<NComponent> top = PopupManager::Instance().TopPopup();
        return top ? top->Name() : "";
    }

    Ref<NGroup> tabBar = Add<NGroup>(page, "TabBar", 0, 1300, 800, 100);
    Ref<NGroup> hud = Add<NGroup>(page, "Hud", 0, 0, 800, 100);
    bool hasBreadcrumbs = false;
    std::string told;
};

TEST_F(BackKey, GoesToWhatLiesOnTop) {
    // At the menu's start, and in a duel: whether to leave. Staying is the answer that shines; the key gives it, too.
    EXPECT_EQ(Press(), "");
    const Ref<AlertPopup> question = PopupManager::Instance().TopPopupAddon().As<AlertPopup>();
    ASSERT_TRUE(question);
    EXPECT_EQ(question->CancelButton()->Background()->Sprite()->SpriteName(), ButtonZu::YellowSpriteName);
    EXPECT_EQ(question->ConfirmButton()->Background()->Sprite()->SpriteName(), ButtonZu::BlueSpriteName);
    EXPECT_EQ(Press(), "");
    EXPECT_EQ(Top(), "");
    EXPECT_EQ(Press(2), "") << "opened and closed again";
    EXPECT_EQ(Top(), "");

    hasBreadcrumbs = true;
    EXPECT_EQ(Press(2), "TabBar TabBar ");
    hasBreadcrumbs = false;
    hud->SetVisibleAndEnabled(true);
    EXPECT_EQ(Press(), "Hud ");

    const Ref<NDropDownMenu> menu = Place<NDropDownMenu>("ui/drop_down", 100, 300);
    menu->SetDataProvider(std::vector<std::string>{"caption_settings_sound", "caption_settings_language"});
    Play("0 tap Header", 0.5);
    ASSERT_TRUE(menu->DroppedDown());
    EXPECT_EQ(Press(), "");
    EXPECT_FALSE(menu->DroppedDown());

    // A popup, a spinner above it, and a keyboard.
    std::string answers;
    const auto answer = Bind(this, [&answers](PopupButtonType button) { answers += std::to_string(int(button)); });
    AlertPopup::Show(AlertPopupInfo::OkPopup, answer);
    AlertPopup::Show(AlertPopupInfo::SavePopup, answer);
    SpinnerPopup::Show();
    Step(30);
    EXPECT_EQ(Press(2), "");
    EXPECT_EQ(answers, "");
    SpinnerPopup::Hide();
    Step(30);
    const Ref<NTextField> field = Place<NTextField>("ui/text_field", 100, 600);
    field->SetInFocus(true);
    EXPECT_EQ(Press(), "");
    EXPECT_EQ(answers, "");
    EXPECT_FALSE(field->InFocus());
    EXPECT_EQ(Press(2), "");
    EXPECT_EQ(answers, "01") << "closed, then confirmed";
    EXPECT_EQ(Top(), "");
    EXPECT_EQ(Press(), "Hud ");
    EXPECT_FALSE(FrameLoop::IsQuitRequested());
}
