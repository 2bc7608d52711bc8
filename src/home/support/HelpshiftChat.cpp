#include "home/support/HelpshiftChat.h"

#include "settings/localization/DateTimeLocalizationExtensions.h"
#include "ui/controls/NLabel.h"
#include "ui/effects/FadeAnimator.h"
#include "ui/layout/NLayoutSettings.h"
#include "ui/lists/NList.h"

using ChatData = HelpshiftModel::HelpshiftChatData;

// --- The list ---

DESCRIBE(HelpshiftChatMessagesList) { type.Base<NScrollableList>(); }

void HelpshiftChatMessagesList::OnStart() {
    NScrollableList::OnStart();
    SafeSubscribe(&NLocalization::Instance(), NLocalization::LanguageChanged, Bind<&HelpshiftChatMessagesList::MeasureAnew>(this));
}

void HelpshiftChatMessagesList::WidthChanged() {
    rendererSizes.clear();
    NScrollableList::WidthChanged();
}

void HelpshiftChatMessagesList::MeasureAnew() {
    rendererSizes.clear();
    UpdateList();
}

Ref<HelpshiftChatRenderer> HelpshiftChatMessagesList::MeasuringRenderer() const {
    if (!DummyRenderer && RendererTemplate()) {
        auto* const self = const_cast<HelpshiftChatMessagesList*>(this);
        DummyRenderer = self->InstantiateRenderer(Ref<NGroup>(self), RendererTemplate()).As<HelpshiftChatRenderer>();
        if (DummyRenderer)
            DummyRenderer->SetVisibleEnabledAndIncludeInLayout(false);
    }
    return DummyRenderer;
}

float HelpshiftChatMessagesList::GetPrimaryRendererSize(const Value& item) const {
    const Ref<HelpshiftChatRenderer> measuring = MeasuringRenderer();
    if (!measuring || item.IsNone())
        return NScrollableList::GetPrimaryRendererSize(item);
    const auto& data = item.As<ChatData>();
    if (data.IsRatingMessage)
        return measuring->RatingHeight();
    const auto [known, isNew] = rendererSizes.emplace(data.Message, 0.0f);
    if (isNew)
        known->second = measuring->HeightOf(data.Message);
    return known->second;
}

// --- A row ---

DESCRIBE(HelpshiftChatRenderer) {
    using Self = HelpshiftChatRenderer;
    type.Base<NRendererOf<ChatData>>()
        PRIVATE_FIELDS(Self, textColorLeft, textColorRight, messageText, messageGroup, arrowLeft, arrowkRight,
                       timeLabel, minLabelWidth, ratingRendererWidth, ratingRendererHeight, ratingRendererTemplate);
}

float HelpshiftChatRenderer::HeightOf(const std::string& text) {
    messageText->Label()->SetText(text);
    messageText->Label()->ProcessTextImmediately();
    return messageText->Height() + messageGroup->ContentPaddingTop() + messageGroup->ContentPaddingBottom();
}

static void PinTo(const Ref<NComponent>& component, bool right) {
    const Ref<NLayoutSettings> place = component->LayoutSettings();
    (right ? place->LeftOffset : place->RightOffset).SetInactive();
    (right ? place->RightOffset : place->LeftOffset).SetAbsolute(0);
}

void HelpshiftChatRenderer::DataChanged(const ChatData* item) {
    if (!item)
        return;
    const bool isReply = item->IsReplyMessage;
    PinTo(messageGroup, isReply);
    PinTo(messageText, isReply);
    messageText->Label()->SetColor(isReply ? textColorRight : textColorLeft);
    messageText->Label()->SetPivot(isReply ? Pivot::TopRight : Pivot::TopLeft);
    HeightOf(item->Message);
    const float padding = messageGroup->ContentPaddingLeft() + messageGroup->ContentPaddingRight();
    messageGroup->SetWidth(item->IsRatingMessage ? ratingRendererWidth.ActualValue()
                                                 : std::max(minLabelWidth.ActualValue(), messageText->Width() + padding));
    arrowLeft->SetVisible(!isReply);
    arrowkRight->SetVisible(isReply && !item->IsRatingMessage);
    messageText->SetVisible(!item->IsRatingMessage);
    ShowTime(*item);
    if (item->IsRatingMessage)
        SetupRatingRenderer();
    else if (ratingRenderer)
        ratingRenderer->SetVisibleAndEnabled(false);
    ForceResize();
}

// Only where minutes pass before the next message.
void HelpshiftChatRenderer::ShowTime(const ChatData& item) {
    using namespace DateTimeLocalizationExtensions;
    const bool isLast = !List() || Index() + 1 >= List()->Count();
    const DateTime next = isLast ? DateTime::Now() : (*List()->DataProvider())[std::size_t(Index() + 1)].As<ChatData>().Time;
    timeLabel->Label()->SetText(ToLocalizedDateString(item.Time) + " " + ToLocalizedTimeString(item.Time));
    timeLabel->Label()->SetPivot(item.IsReplyMessage ? Pivot::Right : Pivot::Left);
    timeLabel->SetAlpha(1);
    timeLabel->SetVisible((next - item.Time).Minutes() > 0);
}

void HelpshiftChatRenderer::SetupRatingRenderer() {
    if (!ratingRenderer)
        ratingRenderer = messageGroup->InstantiateChild<HelpshiftRatingRenderer>(ratingRendererTemplate);
    ratingRenderer->SetThankYouLabel(timeLabel);
    ratingRenderer->SetData(Data());
    ratingRenderer->SetVisibleAndEnabled(true);
}

// --- The stars ---

DESCRIBE(HelpshiftRatingRenderer) {
    type.Base<NRendererOf<ChatData>>().PrivateField("starList", &HelpshiftRatingRenderer::starList);
}

void HelpshiftRatingRenderer::OnStart() {
    NRendererOf::OnStart();
    SafeSubscribe(starList, NBaseList::ItemRendererClicked, Bind<&HelpshiftRatingRenderer::OnStarClick>(this));
}

void HelpshiftRatingRenderer::SetThankYouLabel(const Ref<NLabel>& label) {
    thankYouLabel = label;
    label->SetVisible(true);
    label->SetAlpha(0);
    label->Label()->SetText(NLocalization::Get("helpshift_rating_thankyou_label"));
}

void HelpshiftRatingRenderer::DataChanged(const ChatData* item) {
    if (!item)
        return;
    messageId = item->MessageID;
    SetRating(HelpshiftModel::Instance().RatingForMessage(messageId));
}

void HelpshiftRatingRenderer::OnStarClick(EventArgs& args) {
    const int rating = dynamic_cast<const NBaseList::ItemRendererClickedEventArgs&>(args).Index + 1;
    HelpshiftModel::Instance().SetRatingForMessage(messageId, rating);
    SetRating(rating);
}

void HelpshiftRatingRenderer::SetRating(int rating) {
    constexpr int Stars = 5;
    auto starRatings = MakePtr<ListItems>();
    for (int i = 0; i < Stars; ++i)
        starRatings->push_back(Value::Of(i < rating));
    starList->SetDataProvider(starRatings);
    if (rating == 0 || !thankYouLabel)
        return;
    const auto fadeIn = Bind([label = thankYouLabel] { FadeAnimator::FadeIn(label, 1); });
    if (thankYouLabel->Alpha() > 0)
        FadeAnimator::FadeOut(thankYouLabel, 0.2f, 0, fadeIn);
    else
        fadeIn();
}

DESCRIBE(HelpshiftRatingStar) { type.Base<NRendererOf<bool>>().PrivateField("star", &HelpshiftRatingStar::star); }

void HelpshiftRatingStar::DataChanged(const bool* isOn) { star->SetVisible(isOn && *isOn); }
