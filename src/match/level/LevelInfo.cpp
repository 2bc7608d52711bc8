#include "records/match/LevelInfo.h"

#include "match/level/TXRandom.h"

bool Zones::IsZoneTypeOnLeftSide(ZoneType zone) {
    return zone == ZoneType::CentralLeft || zone == ZoneType::Left45 || zone == ZoneType::CornerLeft;
}

float LevelInfo::GetRandomDistance() const { return TXRandom::GetSeededRandom(distance.minValue, distance.maxValue); }

ZoneType LevelInfo::GetRandomZone() const {
    return zones.value.at(std::size_t(TXRandom::GetSeededRandom(0, int(zones.value.size()))));
}
