#pragma once

#include "home/support/HelpshiftModel.h"
#include "ui/components/NRendererOf.h"
#include "ui/lists/NScrollableList.h"

class NList;

// The rows of the support chat, each as high as its text.
class HelpshiftChatMessagesList final : public NScrollableList {
public:
    float GetPrimaryRendererSize(const Value& item) const override;

protected:
    void OnStart() override;
    void WidthChanged() override;

private:
    Ref<class HelpshiftChatRenderer> MeasuringRenderer() const;
    void MeasureAnew();

    mutable Ref<HelpshiftChatRenderer> DummyRenderer;
    mutable std::map<std::string, float> rendererSizes; // by their texts

    REFLECTED(HelpshiftChatMessagesList);
};

// What the player wrote stands on the left, the desk's answers on the right.
class HelpshiftChatRenderer final : public NRendererOf<HelpshiftModel::HelpshiftChatData> {
public:
    float HeightOf(const std::string& text);
    float RatingHeight() const { return ratingRendererHeight.ActualValue(); }

protected:
    void DataChanged(const HelpshiftModel::HelpshiftChatData* item) override;

private:
    void ShowTime(const HelpshiftModel::HelpshiftChatData& item);
    void SetupRatingRenderer();

    Color textColorLeft;
    Color textColorRight;
    Ref<NLabel> messageText;
    Ref<NGroup> messageGroup;
    // The bubble's faces.
    Ref<NComponent> arrowLeft;
    Ref<NComponent> arrowkRight;
    Ref<NLabel> timeLabel;
    Dimension minLabelWidth{350, 0};
    Dimension ratingRendererWidth;
    Dimension ratingRendererHeight;
    Ref<class HelpshiftRatingRenderer> ratingRendererTemplate;
    Ref<HelpshiftRatingRenderer> ratingRenderer;

    REFLECTED(HelpshiftChatRenderer);
};

// Five stars for an answer.
class HelpshiftRatingRenderer final : public NRendererOf<HelpshiftModel::HelpshiftChatData> {
public:
    // Comes when he has chosen.
    void SetThankYouLabel(const Ref<NLabel>& label);

protected:
    void OnStart() override;
    void DataChanged(const HelpshiftModel::HelpshiftChatData* item) override;

private:
    void OnStarClick(EventArgs& args);
    void SetRating(int rating);

    Ref<NList> starList;
    Ref<NLabel> thankYouLabel;
    std::string messageId;

    REFLECTED(HelpshiftRatingRenderer);
};

class HelpshiftRatingStar final : public NRendererOf<bool> {
protected:
    void DataChanged(const bool* isOn) override;

private:
    Ref<NComponent> star;

    REFLECTED(HelpshiftRatingStar);
};
