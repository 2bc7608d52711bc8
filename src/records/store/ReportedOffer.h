#pragma once

#include <cstdint>

// What analytics is told of an offer for real money.
struct ReportedOffer {
    int dealId = 0;
    int campaignId = 0;
    std::int64_t startTime = 0; // milliseconds since 1970
    std::int64_t endTime = 0;
    int offerIndex = 0;
    int offerId = 0;
};
