#pragma once

#include "net/catalogue/CurrencyType.h"
#include "platform/animation/Animator.h"
#include "ui/components/NGroup.h"

class LabelStyle;
class UISprite;

// The game's button. Its colours and those of its words come from the sprite of its face, which is all that a screen has to
// name; switched off it is grey, pressed it shrinks and lights up. It keeps its colours while something covers it.
class ButtonZu : public NGroup {
public:
    static constexpr const char* BlueSpriteName = "ui_btn_blue_regular";
    static constexpr const char* YellowSpriteName = "ui_btn_yellow_regular";
    static constexpr const char* YellowSpriteDisabled = "ui_btn_yellow_disabled";
    static constexpr const char* GraySpriteName = "ui_btn_gray_reg";
    static constexpr const char* GreenSpriteName = "ui_btn_green_reg";
    static constexpr const char* GreenSpriteDisabled = "ui_btn_yellow_disabled";
    static constexpr const char* DummySpriteName = "ui_btn_dummy";

    // Of the words on a face with this sprite. None where the sprite names no colour.
    static Ref<LabelStyle> StyleOfWordsOn(std::string_view face);

    void SetBlue(bool isActive);
    void SetYellow(bool isActive);
    void SetGray();
    void SetGreen();
    // Without words.
    void SetDummy();
    void CheckEnabled();

    // For a moment, to draw the eye to it.
    void GlowIfEnabled(float delay, Kavrin::Communication::CurrencyType currency);
    void Glow(float delay, Kavrin::Communication::CurrencyType currency);

    virtual void OnUIStateChanged(EventArgs* args);

protected:
    void OnAwake() override;
    void OnStart() override;
    void OnGlobalEnabledChanged() override;

private:
    void ReadFace();
    void UseSkin(const char* shown, const char* disabled, const char* enabled = nullptr);
    void PaintWords(const Color& color, const Color& effect, const char* style);
    void UseOwnSprite();
    void ShowPressed(bool isPressed);
    void GrayIconsOut(bool value);
    void OnStateEvent(EventArgs& args) { OnUIStateChanged(&args); }

    Ref<Animator> buttonGlowAnimator;
    Ref<Animator> currencyGlow;
    bool UseUiStateOverlay = false;
    std::string enabledSpriteName;
    std::string disabledSpriteName;
    Ref<UISprite> sprite;

    bool isGray = false;
    bool isShrunk = false;
    Vector2 shrunkPlace; // a layout may have moved it since

    REFLECTED(ButtonZu);
};
