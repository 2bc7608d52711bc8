/*
 * Chooses the default platform number by asking whether the device is a tablet.
 */
#include "engine/device/StoreData.h"

#include "engine/device/DeviceInfo.h"

StoreData::StoreData() : PlatformId(Kavrin::Util::EngineLib::DeviceInfo::Instance().IsTablet() ? 6 : 1) {}
