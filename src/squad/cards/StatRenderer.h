#pragma once

#include "records/squad/PlayerRecords.h"
#include "ui/components/NRendererOf.h"

class Player;
class UILabel;
class UISprite;

struct StatData {
    ::Stat Stat;
    std::optional<::Stat> StatUpgrade; // at the next level
    bool CanUpgrade = false;
    bool IsComparison = false; // two cards stand side by side, with the names between them
    bool AlignLeft = false;

    // All of a footballer's, with what his next level adds if he can rise.
    static std::vector<Ptr<StatData>> RowsOf(const Player& player, bool isComparison = false, bool alignLeft = false);
};

// One of a footballer's strengths: its bar, and behind that in gold what the next level adds.
class StatRenderer final : public NRendererOf<Ptr<StatData>> {
public:
    using StatData = ::StatData;

    void SetProgressBonusFillAmount(float statValue);

protected:
    void DataChanged(const Ptr<StatData>* item) override;

private:
    Ref<UILabel> lblAmount;
    Ref<UILabel> lblUpgradeAmount;
    Ref<UILabel> lblName;
    Ref<UISprite> progress;
    Ref<UISprite> progressBonus;
    Ref<UISprite> icon;

    REFLECTED(StatRenderer);
};
