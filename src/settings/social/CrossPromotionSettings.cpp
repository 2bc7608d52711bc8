#include "settings/social/CrossPromotionSettings.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "engine/preferences/PreferenceVariables.h"

namespace {

using Kavrin::Util::BaseLib::NTime;
using Kavrin::Util::BaseLib::TimeUtils;

Kavrin::Util::EngineLib::IPreferenceVariable<std::int64_t>& LastSeen() {
    return Kavrin::Util::EngineLib::PreferenceVariables::GetLong("cross_promo_clicked_timestamp4");
}

} // namespace

void CrossPromotion::MarkAsSeen() const {
    LastSeen().SetValue(NTime::UtcNow().EpochMilliseconds());
}

bool CrossPromotion::IsSeen() const {
    return NTime::UtcNow().EpochMilliseconds() - LastSeen().Value() <= TimeUtils::MilisecondsInDay;
}

Ptr<CrossPromotion> CrossPromotionSettings::GetCrossPromotionForLocation(const std::string& location) const {
    for (const Ptr<CrossPromotion>& promotion : CrossPromotions)
        if (promotion && !promotion->Location.empty() &&
            (promotion->Location == location || promotion->Location == WorldWideCountryCode))
            return promotion;
    return nullptr;
}
