#pragma once

#include "engine/device/StoreData.h"

class StoreDataZU final : public StoreData {
public:
    StoreDataZU();
};
