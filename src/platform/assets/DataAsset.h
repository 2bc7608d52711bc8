#pragma once

#include "platform/base/Object.h"
#include "platform/base/Reflect.h"

// Base of records that are written as files of the asset store: the name of the class, then its fields.
class DataAsset : public Object {
    REFLECTED(DataAsset);
};
