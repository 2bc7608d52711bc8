#include "records/store/PromotionInfo.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "records/store/ReportedOffer.h"

bool PromotionInfo::HasExpired() const {
    return Kavrin::Util::BaseLib::TimeUtils::ToEpochTimestamp(Kavrin::Util::BaseLib::NTime::UtcNow()) >= EndTime;
}

std::set<std::string> PromotionInfo::AllImageUrls() const {
    const OfferImages& images = ClientConfig.images;
    std::set<std::string> urls{images.backgroundUrl, images.badgeUrl, images.notificationBackgroundUrl, images.ribbonUrl};
    urls.erase("");
    return urls;
}

PromotionInfo::operator ReportedOffer() const { return {DealId, CampaignId, StartTime, EndTime, OfferIndex, OfferId}; }
