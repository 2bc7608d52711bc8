#include "squad/cards/StatRenderer.h"

#include "platform/base/Format.h"
#include "settings/localization/NLocalization.h"
#include "squad/cards/Player.h"
#include "squad/cards/ProgressBar.h"
#include "ui/layout/NHorizontalLayout.h"
#include "ui/render/images/UISprite.h"
#include "ui/render/text/UILabel.h"

DESCRIBE(StatRenderer) {
    type.Base<NRendererOf>()
        PRIVATE_FIELDS(StatRenderer, lblAmount, lblUpgradeAmount, lblName, progress, progressBonus, icon);
}

std::vector<Ptr<StatData>> StatData::RowsOf(const Player& player, bool isComparison, bool alignLeft) {
    const std::vector<::Stat>* const next = player.CanUpgrade() ? player.StatsUpgrade() : nullptr;
    std::vector<Ptr<StatData>> rows;
    for (std::size_t i = 0; i < player.Stats().size(); ++i) {
        rows.push_back(MakePtr<StatData>(StatData{
            .Stat = player.Stats()[i], .CanUpgrade = player.CanUpgrade(), .IsComparison = isComparison, .AlignLeft = alignLeft}));
        if (next && i < next->size())
            rows.back()->StatUpgrade = (*next)[i];
    }
    return rows;
}

// Beginners have something to show, too.
static constexpr float WeakestBar = 0.15f;

void StatRenderer::SetProgressBonusFillAmount(float statValue) {
    SetBarFill(progressBonus, Player::GetStatNormalizedValue(statValue), WeakestBar);
}

void StatRenderer::DataChanged(const Ptr<StatData>* item) {
    if (!item || !*item)
        return;
    const StatData& data = **item;
    const std::string number = std::to_string(int(data.Stat.typeId));
    lblAmount->SetText(FormatInvariant("{0}", data.Stat.value));

    const Ref<NComponent> name = lblName->GetComponent<NComponent>();
    name->SetVisibleAndIncludeInLayout(!data.IsComparison);
    icon->GetComponent<NComponent>()->SetVisibleAndIncludeInLayout(!data.IsComparison);
    if (const Ref<NHorizontalLayout> row = name->Parent()->Layout().As<NHorizontalLayout>())
        row->SetHorizontalAlignOfChildren(data.AlignLeft ? NLayout::HorizontalAlignType::Left : NLayout::HorizontalAlignType::Right);
    lblName->SetText(NLocalization::Get("stat_" + number + "_uppercase"));
    icon->SetSpriteName("stat_icon_" + number);

    const Ref<NGroup> gain = lblUpgradeAmount->GetComponent<NComponent>()->Parent();
    gain->SetVisibleAndIncludeInLayout(data.CanUpgrade);
    name->Parent()->ForceResize();
    lblUpgradeAmount->GetComponent<NComponent>()->SetAlpha(1);
    float added = 0;
    if (data.CanUpgrade && data.StatUpgrade) {
        added = data.StatUpgrade->value - data.Stat.value;
        lblUpgradeAmount->SetText(FormatInvariant("+{0}", added));
    }
    gain->ForceResize();

    progress->SetSpriteName(data.IsComparison ? "progress bar blue_mid_larger" : "progress bar blue_larger");
    progressBonus->SetSpriteName(data.IsComparison ? "progress bar gold_mid_larger" : "progress bar gold_larger");
    SetBarFill(progress, Player::GetStatNormalizedValue(data.Stat.value), WeakestBar);
    SetProgressBonusFillAmount(data.Stat.value + added);
}
