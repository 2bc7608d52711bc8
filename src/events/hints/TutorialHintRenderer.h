#pragma once

#include "events/hints/HintWithDescription.h"

// What a tutorial says, and a line below it. Only code closes them.
class TutorialHintRenderer final : public HintWithDescription {
public:
    static constexpr const char* TemplatePath = "UITemplates/Common/Hints/TutorialHintRenderer";

    static Ref<TutorialHintRenderer> Show(const std::string& description, const Vector2& anchorPoint, bool pausedBattle);
    // In the upper part of the screen.
    static Ref<TutorialHintRenderer> Show(const std::string& description, bool tutorialBattle);
    static void Hide(bool noFadeOut);
    static Ref<TutorialHintRenderer> ShowSubtitle(const std::string& description, const Vector2& anchorPoint);
    static Ref<TutorialHintRenderer> ShowSubtitle(const std::string& description);
    static void HideSubtitle();
    static void HideBoth();

protected:
    // Fades out first, when it may.
    void Dispose() override;
    void ResizeComponent() override;

private:
    static Ref<TutorialHintRenderer> Open(const std::string& description, const Vector2& anchorPoint);

    bool noFadeOut = false;

    inline static Ref<TutorialHintRenderer> instance;
    inline static Ref<TutorialHintRenderer> instanceSubtitle;

    REFLECTED(TutorialHintRenderer);
};
