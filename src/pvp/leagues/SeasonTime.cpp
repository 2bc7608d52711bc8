#include "pvp/leagues/SeasonTime.h"

#include "core/time/NTime.h"
#include "core/time/TimeUtils.h"
#include "settings/localization/NLocalization.h"
#include "settings/localization/TimeUtilsZu.h"

using namespace Kavrin::Util::BaseLib;

std::string SeasonTime::Text(const Leaderboard& week) {
    const std::int64_t left = week.expiresAt - TimeUtils::ToEpochTimestamp(NTime::UtcNow());
    if (!week.seasonActive || left <= 0)
        return NLocalization::Get("leaderboard_labelWaitingForSeason");
    return "{tw} " + NLocalization::Get("caption_league_season_ends") + " " +
           TimeUtilsZu::GetRemainingTimeWithSpaces(TimeSpan::FromMilliseconds(double(left)));
}
