#include "events/hints/HintRenderers.h"

#include "platform/base/Format.h"
#include "ui/components/NComponentPositioningHelper.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/layout/AutofitUtil.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/render/text/UILabel.h"
#include "ui/screen/PanelDepths.h"
#include "ui/screen/TopLayersManager.h"

namespace Places = NComponentPositioningHelper;
using Strategy = HintController::CloseStrategy;
using Title = std::optional<std::string>;

DESCRIBE(DefaultHintRenderer) { type.Base<HintRendererWithTitle>(); }
DESCRIBE(HintRendererWithCustomAnchorPoint) {
    type.Base<HintRendererWithTitle>().PrivateField("localAnchorPointComponent",
                                                    &HintRendererWithCustomAnchorPoint::localAnchorPointComponent);
}
DESCRIBE(PointHint) {
    type.Base<HintRendererWithTitle>()
        PRIVATE_FIELDS(PointHint, arrow00, arrow01, arrowTip);
}
DESCRIBE(PointDownHint) { type.Base<PointHint>(); }
DESCRIBE(PointLeftHint) { type.Base<HintRendererWithTitle>(); }
DESCRIBE(PointRightHint) { type.Base<HintRendererWithTitle>(); }

template <class T>
static Ref<T> Open(const Title& title, const std::string& description, std::string_view path, const Vector2& anchorPoint) {
    return HintController::Instance()
        .Show(Value::Of(HintRendererWithTitle::MakeData(title, description)), path, anchorPoint)
        .template As<T>();
}

Ref<DefaultHintRenderer> DefaultHintRenderer::Show(const Title& title, const std::string& description, const Vector2& anchorPoint) {
    return Open<DefaultHintRenderer>(title, description, TemplatePath, anchorPoint);
}

// --- With a marker ---

Ref<HintRendererWithCustomAnchorPoint> HintRendererWithCustomAnchorPoint::Show(std::string_view templatePath, const Title& title,
                                                                               const std::string& description,
                                                                               const Vector2& anchorPoint) {
    return Open<HintRendererWithCustomAnchorPoint>(title, description, templatePath, anchorPoint);
}

Vector2 HintRendererWithCustomAnchorPoint::GetHintAnchorPoint() const {
    if (!localAnchorPointComponent)
        return HintRendererWithTitle::GetHintAnchorPoint();
    const Vector3 place = GetTransform().InverseTransformPoint(localAnchorPointComponent->GetTransform().Position());
    return {place.x, -place.y};
}

void HintRendererWithCustomAnchorPoint::OnTitleSet() {
    TitleLabel()->Label()->ProcessTextImmediately();
    if (TitleHolder())
        AutofitUtil::FitToVerticalLayout(TitleHolder());
}

// --- Downwards ---

Ref<PointDownHint> PointDownHint::Show(const Title& title, const std::string& description, const Vector2& anchorPoint,
                                       HorizontalAlignment alignment) {
    const auto hint = Open<PointDownHint>(title, description, TemplatePath, anchorPoint);
    if (hint)
        hint->SetArrowPosition(alignment);
    return hint;
}

Ref<PointDownHint> PointDownHint::Show(const Title& title, const std::string& description, const Vector2& anchorPoint,
                                       Strategy closeStrategy, float duration, HorizontalAlignment alignment) {
    const auto hint = Show(title, description, anchorPoint, alignment);
    if (hint) {
        hint->SetCloseStrategy(closeStrategy);
        hint->CloseAfter(duration);
    }
    return hint;
}

Ref<PointDownHint> PointDownHint::ShowCustom(const Title& title, const std::string& description, const Vector2& anchorPoint) {
    if (!instance) {
        instance = Open<PointDownHint>(title, description, TemplatePath, anchorPoint);
        instance->CanCoexistWithOtherHints = true;
        instance->SetCloseStrategy(Strategy::OnDisablerClicked);
    }
    return instance;
}

void PointDownHint::HideCustom() {
    if (instance)
        HintController::Instance().Close(std::exchange(instance, nullptr));
}

void PointDownHint::SetArrowPosition(HorizontalAlignment alignment) {
    const float place = 0.1f + 0.4f * float(alignment);
    const auto setWidth = [](const Ref<NComponent>& part, float width) {
        part->LayoutSettings().As<NRelativeSettings>()->Width.SetRelative(width);
    };
    setWidth(arrow00, place);
    setWidth(arrow01, 1 - place);
    arrowTip->Parent()->ForceResize();
    ReAnchor();
}

Vector2 PointDownHint::GetHintAnchorPoint() const {
    return Places::ToRootSpace(*arrowTip, NComponentPosition::TopLeft) - Places::ToRootSpace(*this, NComponentPosition::TopLeft);
}

// --- To the sides ---

Ref<PointLeftHint> PointLeftHint::Show(const Title& title, const std::string& description, const Vector2& anchorPoint) {
    return Open<PointLeftHint>(title, description, TemplatePath, anchorPoint);
}

Ref<PointLeftHint> PointLeftHint::Show(const Title& title, const std::string& description, const Vector2& anchorPoint,
                                       Strategy closeStrategy, float duration) {
    const auto hint = Show(title, description, anchorPoint);
    if (hint) {
        hint->SetCloseStrategy(closeStrategy);
        hint->CloseAfter(duration);
    }
    return hint;
}

Vector2 PointLeftHint::GetHintAnchorPoint() const { return Places::GetAnchorPoint(*this, NComponentPosition::CenterLeft); }

void PointLeftHint::OnClose() {
    // It stays until it can't be seen any more.
    if (!FadeAnimator::FadeOut(this, 0.4f, 0, Bind(this, [this] { HintRendererWithTitle::OnClose(); })))
        HintRendererWithTitle::OnClose();
}

Ref<PointRightHint> PointRightHint::Show(const Title& title, const std::string& description, const Vector2& anchorPoint) {
    return Open<PointRightHint>(title, description, TemplatePath, anchorPoint);
}

Ref<PointRightHint> PointRightHint::ShowNoTitle(const std::string& description, const NComponent& anchorComponent, float duration) {
    const auto hint = Open<PointRightHint>(std::nullopt, description, TemplatePathNoTitle,
                                           Places::ToRootSpace(anchorComponent, NComponentPosition::CenterLeft));
    if (hint) {
        hint->SetCloseStrategy(Strategy::AnyClick);
        hint->CloseAfter(duration);
    }
    return hint;
}

Vector2 PointRightHint::GetHintAnchorPoint() const { return Places::GetAnchorPoint(*this, NComponentPosition::CenterRight); }

// --- In a match ---

Ref<HintRendererWithCustomAnchorPoint> TutorialBattlesHints::Show(HintType type, const Title& title, const std::string& description,
                                                                  const Vector2& anchorPoint) {
    const auto hint =
        HintRendererWithCustomAnchorPoint::Show(TemplatePath + ToInvariantText(type), title, description, anchorPoint);
    if (hint)
        hint->SetCloseStrategy(Strategy::Custom);
    return hint;
}

Ref<HintRendererWithCustomAnchorPoint> TutorialBattlesHints::Show(const std::string& description) {
    return Show(description, MessageAnchorPoint());
}

Ref<HintRendererWithCustomAnchorPoint> TutorialBattlesHints::Show(const std::string& description, const Vector2& anchorPoint) {
    return Show(HintType::BattleMessageHint, std::nullopt, description, anchorPoint);
}

static Vector2 MiddleOfScreen() {
    return Places::GetAnchorPoint(*TopLayersManager::GetLayerHolder(PanelDepthsZu::Instance()->TutorialBackground),
                                  NComponentPosition::Center);
}

Vector2 TutorialBattlesHints::MessageAnchorPoint() {
    const Vector2 middle = MiddleOfScreen();
    return {middle.x, 0.35f * middle.y};
}

Vector2 TutorialBattlesHints::MessageAnchorPointRight() {
    const Vector2 middle = MiddleOfScreen();
    return {1.3f * middle.x, 0.65f * middle.y};
}
