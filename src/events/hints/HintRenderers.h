#pragma once

#include "events/hints/HintWithDescription.h"

// The hints. Each opens at an anchor: a point of the screen, in pixels from its upper left corner.

enum class HorizontalAlignment { Left = 0, Center = 1, Right = 2 };

// In the middle of its anchor.
class DefaultHintRenderer final : public HintRendererWithTitle {
public:
    static constexpr const char* TemplatePath = "UITemplates/Common/Hints/DefaultHintRenderer";

    static Ref<DefaultHintRenderer> Show(const std::optional<std::string>& title, const std::string& description,
                                         const Vector2& anchorPoint);

    REFLECTED(DefaultHintRenderer);
};

// A marker in the template lands on the anchor.
class HintRendererWithCustomAnchorPoint final : public HintRendererWithTitle {
public:
    static Ref<HintRendererWithCustomAnchorPoint> Show(std::string_view templatePath, const std::optional<std::string>& title,
                                                       const std::string& description, const Vector2& anchorPoint);
    Vector2 GetHintAnchorPoint() const override;

protected:
    void OnTitleSet() override;

private:
    Ref<NComponent> localAnchorPointComponent;

    REFLECTED(HintRendererWithCustomAnchorPoint);
};

// With an arrow along one of its edges.
class PointHint : public HintRendererWithTitle {
protected:
    // What lies left and right of the arrow.
    Ref<NComponent> arrow00;
    Ref<NComponent> arrow01;
    Ref<NComponent> arrowTip;

    REFLECTED(PointHint);
};

class PointDownHint final : public PointHint {
public:
    static constexpr const char* TemplatePath = "UITemplates/Common/Hints/PointDownHint";

    static Ref<PointDownHint> Show(const std::optional<std::string>& title, const std::string& description,
                                   const Vector2& anchorPoint, HorizontalAlignment alignment = HorizontalAlignment::Center);
    // Without a duration it stays until it is closed.
    static Ref<PointDownHint> Show(const std::optional<std::string>& title, const std::string& description,
                                   const Vector2& anchorPoint, HintController::CloseStrategy closeStrategy, float duration,
                                   HorizontalAlignment alignment = HorizontalAlignment::Center);
    static void Hide() { HintController::Instance().CloseAll(false); }
    // One that stays beside others. While it is open, later calls change nothing.
    static Ref<PointDownHint> ShowCustom(const std::optional<std::string>& title, const std::string& description,
                                         const Vector2& anchorPoint);
    static void HideCustom();

    void SetArrowPosition(HorizontalAlignment alignment);
    Vector2 GetHintAnchorPoint() const override;

private:
    inline static Ref<PointDownHint> instance; // the custom one

    REFLECTED(PointDownHint);
};

class PointLeftHint final : public HintRendererWithTitle {
public:
    static constexpr const char* TemplatePath = "UITemplates/Common/Hints/PointLeftHint";

    static Ref<PointLeftHint> Show(const std::optional<std::string>& title, const std::string& description,
                                   const Vector2& anchorPoint);
    static Ref<PointLeftHint> Show(const std::optional<std::string>& title, const std::string& description,
                                   const Vector2& anchorPoint, HintController::CloseStrategy closeStrategy, float duration);
    Vector2 GetHintAnchorPoint() const override;

protected:
    void OnClose() override;

    REFLECTED(PointLeftHint);
};

class PointRightHint final : public HintRendererWithTitle {
public:
    static constexpr const char* TemplatePath = "UITemplates/Common/Hints/PointRightHint";
    static constexpr const char* TemplatePathNoTitle = "UITemplates/Common/Hints/PointRightHintNoTitle";

    static Ref<PointRightHint> Show(const std::optional<std::string>& title, const std::string& description,
                                    const Vector2& anchorPoint);
    // To the left of a component, until the next tap.
    static Ref<PointRightHint> ShowNoTitle(const std::string& description, const NComponent& anchorComponent, float duration);
    Vector2 GetHintAnchorPoint() const override;

    REFLECTED(PointRightHint);
};

// What a match may say.
struct TutorialBattlesHints {
    static constexpr const char* TemplatePath = "UITemplates/Common/Hints/BattleHints/";

    enum class HintType {
        BattleHintDefault = 0,
        BattleHintSelectUnitWithArrow = 1,
        BattleHintTitleWithArrow = 2,
        BattleHintSelectTwoUnits = 3,
        BattleHintDefaultWithArrowDown = 4,
        BattleHintWithRightArrow = 5,
        BattleMessageHint = 6,
        BattleHintWithArrowRightEdge = 7,
        BattleHintWithArrowLeftEdge = 8,
    };

    static Ref<HintRendererWithCustomAnchorPoint> Show(HintType type, const std::optional<std::string>& title,
                                                       const std::string& description, const Vector2& anchorPoint);
    // A message.
    static Ref<HintRendererWithCustomAnchorPoint> Show(const std::string& description);
    static Ref<HintRendererWithCustomAnchorPoint> Show(const std::string& description, const Vector2& anchorPoint);
    static Vector2 MessageAnchorPoint();
    static Vector2 MessageAnchorPointRight();

    REFLECT_NESTED_ENUM(HintType, BattleHintDefault, BattleHintSelectUnitWithArrow, BattleHintTitleWithArrow,
                        BattleHintSelectTwoUnits, BattleHintDefaultWithArrowDown, BattleHintWithRightArrow, BattleMessageHint,
                        BattleHintWithArrowRightEdge, BattleHintWithArrowLeftEdge);
};
