#pragma once

#include "records/squad/PlayerRecords.h"
#include "ui/components/NRendererOf.h"
#include "ui/popups/Popup.h"

class NBaseList;
class NLabel;

class StatsExplanationRenderer final : public NRendererOf<StatType> {
public:
    // As high as its words need, once it is as wide as it will be.
    void FitToWords();

protected:
    void DataChanged(const StatType* item) override;

private:
    Ref<NLabel> statTitle;
    Ref<NLabel> statDescription;

    REFLECTED(StatsExplanationRenderer);
};

// What a footballer's numbers mean.
class StatsExplanationPopup final : public Popup {
public:
    static Ref<StatsExplanationPopup> Show(const std::vector<StatType>& types, bool hasBonusPointsExplanation);
    static void ShowTest();

protected:
    void OnClose() override;

private:
    void Initialize(const std::vector<StatType>& types, bool hasBonusPointsExplanation);

    Ref<NGroup> contentHolder;
    Ref<NGroup> titleGroup;
    Ref<NBaseList> lstStats;
    Ref<StatsExplanationRenderer> bonusPointsExplanation;

    REFLECTED(StatsExplanationPopup);
};
